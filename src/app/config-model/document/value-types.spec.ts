/*
 * A table of key, received value and expected value shows that the key decides how a value reads,
 * and that under keys without a rule a text becomes a number if it converts to a finite one.
 */
import { valueUnderKey } from './value-types';

describe('value types', () => {
  // '0420' stays a text because its number, 420, would lose a digit.
  it.each([
    ['RobotName', 123, '123'],
    ['RobotName', null, ''],
    ['ReleaseBranch', 4.6, '4.6'],
    ['Name', null, null],
    ['Name', 7, '7'],
    ['UseTrackBorder', ' False ', false],
    ['UseTrackBorder', 'yes', true],
    ['CoilInvertedPhase', 0, false],
    ['ActivationCode', '', 0],
    ['ActivationCode', '4471', 4471],
    ['ActivationCode', '0420', '0420'],
    ['SerialOfSomething', '12345678901234567890', '12345678901234567890'],
    ['CuttingHeight', ' 2.5e1 ', 25],
    ['Culture', 'en', 'en'],
    ['MaxNumShortCycles', 'NaN', 'NaN'],
    ['MaxNumShortCycles', 'Infinity', 'Infinity'],
    ['Enable', 'true', 'true'],
    ['UserParameters', { a: 1 }, { a: 1 }],
  ])('reads %s of %j as %j', (key, received, value) => {
    expect(valueUnderKey(received, key)).toEqual(value);
  });
});
