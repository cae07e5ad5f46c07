import { inject, Injectable } from '@angular/core';
import { ApplicationContext, failureText, isMaintenance, RouterService } from '@app/core';
import { ApplicationEnvironment } from '@app/model';
import { Pages } from '@app/platform';

/** What went wrong with a request: of the cloud's failures the guards read no more than this. */
export interface Failure {
  status?: number;
  message?: string;
}

/** Where the guards lead when something that the logged-in area needs could not be had. Each answers false. */
@Injectable({ providedIn: 'root' })
export class Refusals {
  private readonly context = inject(ApplicationContext);
  private readonly router = inject(RouterService);
  private readonly pages = inject(Pages);

  queue(message: string, error?: string): void {
    this.context.Errors.push({ message, ...(error && { error }) });
  }

  toErrorScreen(message: string, failure?: Failure): false {
    // The session has ended meanwhile, and the login page is on its way.
    if (!this.context.sessionInfo.HasToken) return false;
    if (isMaintenance(failure)) {
      void this.router.navigateToUnavailable();
      return false;
    }
    // In words: the failure itself holds addresses, and perhaps the page of some gateway.
    this.queue(message, failure && failureText(failure));
    void this.router.navigateToErrorHappened();
    return false;
  }

  /** While developing, one stays where one is. */
  toErrorScreenInProduction(message: string, failure: Failure): false {
    return ApplicationEnvironment.Production
      ? this.toErrorScreen(message, failure)
      : this.stay(message, failure);
  }

  /** An application that has just started has no page to stay on. */
  stay(message: string, failure?: Failure): false {
    return this.pages.onScreen ? false : this.toErrorScreen(message, failure);
  }
}
