import type { Severity } from '../enums/frame';

/** One message to the user; `Message` is already translated. */
export class ToastMessage {
  static readonly SHORT_DURATION = 3000;
  static readonly MID_DURATION = 5000;
  static readonly LONG_DURATION = 10000;
  /** Stays until somebody removes it. */
  static readonly INFINITE_DURATION = 0;

  private static nextId = 0;

  readonly Id = ToastMessage.nextId++;
  readonly Date = new Date();
  /** With an `onAction`, a tap on the toast removes it only when this is true. */
  Cancelable = false;
  /** Labels of the buttons; `onAction` gets the label of the one pressed. */
  Actions: string[] | null = null;
  onAction: ((label: string) => void) | null = null;
  onRemove: ((toast: ToastMessage) => void) | null = null;

  constructor(
    public Message: string,
    public Severity?: Severity,
    public Duration: number = ToastMessage.MID_DURATION,
  ) {}
}
