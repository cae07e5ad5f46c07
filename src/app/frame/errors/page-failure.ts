import { inject, Injectable } from '@angular/core';
import {
  ApplicationContext,
  NetworkDown,
  ToastsService,
  TranslationDirective,
  UnsavedEdits,
} from '@app/core';
import { Severity, ToastMessage } from '@app/model';
import { PlainStore } from '@app/platform';

const WAIT = 5000;

/**
 * Says that a page could not be opened. Mostly its code did not come: there is no network, or the server has a newer
 * version by now. Browsers don't ask again for code that has failed once, so the way on is a reload.
 */
@Injectable({ providedIn: 'root' })
export class PageFailure {
  private readonly context = inject(ApplicationContext);
  private readonly toasts = inject(ToastsService);
  private readonly store = inject(PlainStore);
  private readonly edits = inject(UnsavedEdits);

  /** A toast, since whatever else could tell it may have to be loaded too. */
  tell(): void {
    const text = TranslationDirective.Translate(
      'global.messages.page.not.loaded',
      null,
      'This page could not be loaded. Reload the app when the network is there.',
    );
    const toast = new ToastMessage(text, Severity.Error, ToastMessage.INFINITE_DURATION);
    toast.Actions = [TranslationDirective.Translate('global.messages.reload', null, 'Reload')];
    toast.onAction = () => void this.reload();
    toast.Cancelable = true;
    this.toasts.AddMessage(toast);
  }

  /** Without a network a reload would lose what can still be used. */
  private async reload(): Promise<void> {
    if (!(await isServerThere())) {
      this.toasts.Failure(this.context.ConnectivityIsEnabled ? null : new NetworkDown());
    } else if (await this.edits.mayReload()) {
      await this.store.flush();
      return location.reload();
    }
    this.tell();
  }
}

async function isServerThere(): Promise<boolean> {
  try {
    const signal = AbortSignal.timeout(WAIT);
    return (await fetch(document.baseURI, { cache: 'no-store', signal })).ok;
  } catch {
    return false;
  }
}
