import { ColorService } from '../colors';
import { RobotStatus } from '../enums/robots';

export class CyclesStatus {
  /** The colour of every status, in the order in which charts list them. */
  static readonly Colors = Object.values(RobotStatus).map((Status) => ({
    Status,
    Color: ColorService.STATUS[Status],
  }));
}
