/*
 * Checks which speeds DriveGate lets through. Time is handed in as plain milliseconds, so the
 * tests need no clock: asks() takes the wheel at 0 and asks for a speed at a chosen moment, and
 * the later tests go on with the gate that it returns.
 */
import { DriveGate, type Driver, PATIENCE } from './drive-gate';

const fine = {
  isReady: true,
  EnableUIControls: true,
  AwaitingUserAction: false,
  isConnected: true,
  isInReach: true,
};

/**
 * Nobody is given as null, because undefined would bring back the default 'stick'. The default
 * moment, 1999, is the last one at which a robot without an answer still counts as there.
 */
const asks = (surroundings = fine, driver: Driver | null = 'stick', after = PATIENCE - 1) => {
  const gate = new DriveGate(surroundings);
  if (driver) gate.take(driver, 0);
  return { drives: gate.lets(0.1, 0, after), turns: gate.lets(0, -0.02, after), gate };
};

describe('what may reach the wheels', () => {
  it.each<[string, boolean, ReturnType<typeof asks>]>([
    ['a finger on the stick', true, asks()],
    ['a finger on the presence button', true, asks(fine, 'presence')],
    ['nobody', false, asks(fine, null)],
    ['a robot that is not ready', false, asks({ ...fine, isReady: false })],
    ['controls that are switched off', false, asks({ ...fine, EnableUIControls: false })],
    ['an open question', false, asks({ ...fine, AwaitingUserAction: true })],
    ['no link', false, asks({ ...fine, isConnected: false })],
    ['something above the controls', false, asks({ ...fine, isInReach: false })],
    ['a robot that does not answer', false, asks(fine, 'stick', PATIENCE)],
    ['the manoeuvre', true, asks({ ...fine, EnableUIControls: false }, 'manoeuvre')],
    ['the manoeuvre, not ready', false, asks({ ...fine, isReady: false }, 'manoeuvre')],
    ['the manoeuvre, unanswered', false, asks(fine, 'manoeuvre', PATIENCE)],
  ])('%s: %s', (_, expected, { drives, turns, gate }) => {
    // Moving and turning are asked for separately, since either alone has to be held back.
    expect([drives, turns]).toEqual([expected, expected]);
    // A stop passes in every case, even without a driver and long after the last answer.
    expect(gate.lets(0, 0, 1e9)).toBe(true);
  });

  it('wants a new touch after each loss, and an answer after silence', () => {
    const { gate } = asks();
    gate.letGo();
    gate.hearAnswer(10);
    expect(gate.lets(0.1, 0, 10)).toBe(false);
    gate.take('stick', 20);
    // The answer at 10 lets the touch at 20 start the count anew, so silence begins at 2020. The
    // touch at 3000 has no answer before it and changes nothing.
    expect(gate.lets(0.1, 0, 20 + PATIENCE)).toBe(false);
    gate.take('stick', 3000);
    expect(gate.lets(0.1, 0, 3000)).toBe(false);
    gate.hearAnswer(3100);
    expect(gate.lets(0.1, 0, 3100)).toBe(true);
  });

  it('misses an answer also during short touches', () => {
    const { gate } = asks();
    gate.letGo();
    // The touch at 1900 does not restart the count, which still runs from 0 and ends at 2000.
    gate.take('stick', PATIENCE - 100);
    expect(gate.lets(0.1, 0, PATIENCE - 50)).toBe(true);
    expect(gate.lets(0.1, 0, PATIENCE)).toBe(false);
  });

  it('knows when a later touch has taken the wheel', () => {
    const { gate } = asks(fine, null);
    const goesOn = gate.take('manoeuvre', 0);
    expect(goesOn()).toBe(true);
    gate.take('stick', 10);
    expect(goesOn()).toBe(false);
  });
});
