import { BrandContext } from './enums/brands';
import { RobotColorType } from './enums/robots';

/** What the performance colour of a robot is computed from and written to. */
interface RatedRobot {
  ActiveDurationTotal: number;
  WaitingDurationTotal: number;
  RealAlarmsCount: number;
  Color: RobotColorType;
  hexColor: string;
}

/** The application's colours and the rules that choose among them. Everything is static. */
export class ColorService {
  /** By `RobotStatus`, with a few further keys. */
  static readonly STATUS = {
    Work: '#058664',
    Border: '#99DBCA',
    BorderDiscovery: '#92eef0',
    BorderCheck: '#ffe57d',
    LeaveStation: '#66A897',
    GoStation: '#66A897',
    GoChargeStation: '#66A897',
    GoUnloadStation: '#66A897',
    Unloading: '#66A897',
    Charge: '#2F75F4',
    WaitStation: '#95B9D9',
    Idle: '#B4B4B4',
    Warning: '#FFAD33',
    Alarm: '#EF3232',
    Alarm_state: '#FF2E2E',
    OffAfterAlarm: '#B55858',
    Offline: '#424242',
    Off: '#2A2A2A',
    Online: '#06A77D',
    NoData: '#151515',
    OutOfScope: '#15151522',
    Empty: '#BBBBBB',
    Unknown: '#BCBCBC',
    Green: '#06A77D',
    Orange: '#FFAD33',
    Red: '#EF3232',
    Gray: '#CCCCCC',
  } as const;

  static readonly ERROR = '#f44336';
  static readonly INFO = '#2196f3';
  static readonly SUCCESS = '#4caf50';
  static readonly WARNING = '#c99700';

  static getPrimaryColor(context: BrandContext): string {
    switch (context) {
      case BrandContext.quelmar:
        return '#00471a';
      case BrandContext.tivaro:
        return '#9c261c';
      case BrandContext.morvane:
        return '#083601';
      default:
        return '#000000';
    }
  }

  /** The two ends of the scale that a list of zones is coloured from. */
  static getGpsDefinedZoneScale(): [string, string] {
    return ['#CE6C6C', '#FFFD82'];
  }

  static getGpsNogoZoneScale(): [string, string] {
    return ['#E082FF', '#82FFE8'];
  }

  /** Adds `amount` to each channel of a six-digit colour, or takes it away. */
  static adjustBrightness(color: string, amount: number, lighter = false): string {
    const hash = color.startsWith('#') ? '#' : '';
    const digits = color.slice(hash.length);
    const channels = [0, 2, 4].map((at) => {
      const channel = parseInt(digits.slice(at, at + 2), 16) + (lighter ? amount : -amount);
      return Math.round(Math.min(255, Math.max(0, channel)))
        .toString(16)
        .padStart(2, '0');
    });
    return hash + channels.join('');
  }

  /** How well a robot has worked: both durations in the unit of the cloud's cycle statistics. */
  static getBehaviorColor(active: number, waiting: number, alarms: number): string {
    const { Off, Red, Orange, Green } = ColorService.STATUS;
    if (active === 0 && waiting === 0) return Off;
    if (alarms >= 8 || active + waiting <= 30) return Red;
    if (alarms >= 2 || waiting + 3 * active <= 120) return Orange;
    return Green;
  }

  static ComputeRobotColor(robot: RatedRobot): void {
    robot.hexColor = ColorService.getBehaviorColor(
      robot.ActiveDurationTotal,
      robot.WaitingDurationTotal,
      robot.RealAlarmsCount,
    );
    robot.Color = behaviours.get(robot.hexColor) ?? RobotColorType.Black;
  }
}

const behaviours = new Map<string, RobotColorType>([
  [ColorService.STATUS.Green, RobotColorType.Green],
  [ColorService.STATUS.Orange, RobotColorType.Orange],
  [ColorService.STATUS.Red, RobotColorType.Red],
]);
