/*
 * Asks the user for confirmation and has the cloud wake the robot, in two separate steps. The
 * first only resolves to the answer; the second sends the request and reports the result by toast.
 * The caller stands between them and checks that the robot is still the chosen one and still
 * offline, since neither step does so.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { RobotsService } from '@app/cloud';
import { DialogService, failureText, Logger, text, ToastsService } from '@app/core';
import { Check, type FleetRobotItem, WakeUp } from '@app/model';

/** Wakes a sleeping robot by phone, after a question, and tells what became of the call. */
@Injectable({ providedIn: 'root' })
export class WakeUpCall {
  private readonly dialogs = inject(DialogService);
  private readonly robots = inject(RobotsService);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);

  ask({ Name }: FleetRobotItem): Promise<boolean> {
    const mode = text('robotModes.wakupCall', 'Wake Up');
    return this.dialogs.confirmation({
      title: text('robotCommands.confirmation.mode.title', 'Confirm action {0} ?', [
        mode.toUpperCase(),
      ]),
      message: text('robotCommands.confirmation.mode.message', 'Send {0} command to robot {1} ?', [
        mode.toLowerCase(),
        Name,
      ]),
    });
  }

  make({ SerialNumber }: FleetRobotItem): void {
    // A call takes a minute and more, and by then another robot may be on screen.
    const told = (message: string) => `${SerialNumber}: ${message}`;
    // The subscription is not kept, so leaving the page does not end it and the result is still
    // told.
    this.robots.WakeUp(SerialNumber).subscribe({
      next: (word) => {
        if (!word) return;
        const { Statuses } = WakeUp;
        const status = Check.string(word).toLowerCase();
        // An unknown status falls back to 'default'. Without the check for own keys, a word such
        // as 'constructor' would find an inherited function instead of an entry.
        const result = Statuses[Object.hasOwn(Statuses, status) ? status : 'default'];
        this.toasts[result.isError ? 'Error' : 'Success'](told(text(result.message)), false);
      },
      error: (error: HttpErrorResponse) => {
        this.logger.error(error, 'WakeUpCall');
        const reason = failureText(error);
        // With no reason to show there is no toast, but the error has been logged by then.
        if (reason) this.toasts.Error(told(reason));
      },
    });
  }
}
