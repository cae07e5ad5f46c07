/*
 * Plays each list of finger steps through a new WeekTouch and compares the phases and minutes that
 * come out. Steps that follow answers with null drop out, so an expected list can be shorter than
 * its steps.
 */
import type { TouchPoint } from '@app/platform';
import type { AreaDay } from './area-day';
import { WeekTouch } from './week-touch';

const columns = ['Monday', 'Tuesday', 'Wednesday', 'Thursday'] as unknown as AreaDay[];
/**
 * Four columns of 100 each: x 120 falls in column 1, whose left edge is 40 + 100 = 140. With this
 * height, y reads directly as minutes.
 */
const box = { left: 40, top: 0, width: 400, height: 1440 } as DOMRect;

type Step = [phase: TouchPoint['phase'], x: number, y: number, fingers?: number];

it.each<[string, Step[], string[]]>([
  [
    'a tap',
    [
      ['down', 120, 480],
      ['move', 125, 484],
      ['up', 125, 484],
    ],
    ['down 480', 'tap 484'],
  ],
  [
    'a drag that leaves its day',
    [
      ['down', 120, 480],
      ['move', 120, 490],
      ['move', 310, 480],
      ['up', 310, 600],
    ],
    ['down 480', 'move 490', 'move 480', 'up 600'],
  ],
  [
    'no pinch',
    [
      ['down', 120, 480],
      ['fingers', 120, 480, 2],
      ['move', 120, 600],
      ['up', 120, 600],
    ],
    ['down 480', 'cancel 480'],
  ],
  [
    'a drag with a palm that comes down later',
    [
      ['down', 120, 480],
      ['move', 120, 600],
      ['fingers', 120, 600, 2],
      ['up', 120, 660],
    ],
    ['down 480', 'move 600', 'up 660'],
  ],
  [
    'no finger beside a palm that rests',
    [
      ['down', 120, 480, 2],
      ['move', 120, 600],
      ['up', 0, 0],
    ],
    [],
  ],
])('follows %s', (_, steps, expected) => {
  const finger = new WeekTouch();
  const touches = steps.flatMap(([phase, x, y, fingers = 1]) => {
    const touch = finger.follow({ phase, x, y, fingers, mouse: false }, columns, box);
    return touch ?? [];
  });
  expect(touches.map(({ phase, time }) => `${phase} ${time}`)).toEqual(expected);
  // The drag that ends at x 310 is over Thursday by then, but keeps the day where it was put down.
  for (const { day, column } of touches) expect([day, column.left]).toEqual(['Tuesday', 140]);
});
