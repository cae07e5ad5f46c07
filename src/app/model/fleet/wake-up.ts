interface WakeUpResult {
  /** Translation key. */
  message: string;
  isError: boolean;
}

const success: WakeUpResult = { message: 'wakeup.messages.success', isError: false };
const failed: WakeUpResult = { message: 'wakeup.messages.failed', isError: true };

export class WakeUp {
  /**
   * What to tell after a wake-up call, by the cloud's status word in lower case. A robot that does not
   * answer the phone has still been woken by the call.
   */
  static readonly Statuses: Readonly<Record<string, WakeUpResult>> = {
    canceled: { message: 'wakeup.messages.canceled', isError: true },
    completed: success,
    default: { message: 'wakeup.messages.genericError', isError: true },
    failed,
    'no-answer': success,
    sent: success,
    delivered: success,
    undelivered: failed,
  };
}
