/*
 * Checks the rating of a robot from its durations and alarms, and the arithmetic that lightens or
 * darkens a colour.
 */
import { ColorService } from './colors';
import { RobotColorType } from './enums/robots';
import { FleetRobotItem } from './fleet/fleet-robot-item';

describe('ColorService', () => {
  // The rows sit on the limits: 20 + 10 = 30 is still red, and 3 * 40 = 120 still orange, while
  // one more unit of waiting gives 121 and green. No activity at all is black even with 10 alarms,
  // because that test comes first.
  it.each([
    { active: 0, waiting: 0, alarms: 10, color: 'Black', hex: '#2A2A2A' },
    { active: 20, waiting: 10, alarms: 0, color: 'Red', hex: '#EF3232' },
    { active: 100, waiting: 100, alarms: 8, color: 'Red', hex: '#EF3232' },
    { active: 31, waiting: 0, alarms: 1, color: 'Orange', hex: '#FFAD33' },
    { active: 40, waiting: 0, alarms: 0, color: 'Orange', hex: '#FFAD33' },
    { active: 100, waiting: 100, alarms: 2, color: 'Orange', hex: '#FFAD33' },
    { active: 40, waiting: 1, alarms: 1, color: 'Green', hex: '#06A77D' },
  ])(
    'rates $active active, $waiting waiting, $alarms alarms as $color',
    ({ active, waiting, alarms, color, hex }) => {
      const robot = Object.assign(new FleetRobotItem(), {
        ActiveDurationTotal: active,
        WaitingDurationTotal: waiting,
        RealAlarmsCount: alarms,
      });
      ColorService.ComputeRobotColor(robot);
      expect([RobotColorType[robot.Color], robot.hexColor]).toEqual([color, hex]);
    },
  );

  // Channels stop at 0 and 255: 1a is 26, and 26 - 30 becomes 00; AD is 173, and 173 + 100 becomes
  // ff.
  it.each([
    ['#00471a', 30, false, '#002900'],
    ['#00471a', 30, true, '#1e6538'],
    ['FFAD33', 100, true, 'ffff97'],
  ])('changes %s by %i (lighter: %s) to %s', (color, amount, lighter, result) => {
    expect(ColorService.adjustBrightness(color, amount, lighter)).toBe(result);
  });
});
