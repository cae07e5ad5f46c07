/*
 * Holds one short message with its severity, and tells the colour that goes with each severity.
 */
import { ColorService } from '../colors';
import { Severity } from '../enums/frame';

export class SnackBarMessage {
  private static nextId = 0;

  /**
   * The counter is shared by all messages, so ids rise in order of creation and start again when
   * the app reloads.
   */
  readonly Id = SnackBarMessage.nextId++;
  readonly Date = new Date();

  constructor(
    public Message: string,
    public Severity: Severity,
  ) {}
}

/** How a snack bar looks. */
export class CustomMessage {
  /**
   * Without a severity the colour is that of success.
   */
  static getSeverityColor(severity?: Severity): string {
    switch (severity) {
      case Severity.Error:
        return ColorService.ERROR;
      case Severity.Info:
        return ColorService.INFO;
      case Severity.Warning:
        return ColorService.WARNING;
      default:
        return ColorService.SUCCESS;
    }
  }

  /** Every severity has the same form. */
  static getType(_severity: Severity): boolean {
    return true;
  }
}
