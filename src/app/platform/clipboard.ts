import { inject, Injectable } from '@angular/core';
import { Clipboard as SelectionClipboard } from '@angular/cdk/clipboard';
import { Clipboard as PhoneClipboard } from '@capacitor/clipboard';
import { Capacitor } from '@capacitor/core';

@Injectable({ providedIn: 'root' })
export class Clipboard {
  private readonly selection = inject(SelectionClipboard);

  /** Settles when the text can be pasted elsewhere. */
  async copy(text: string): Promise<void> {
    if (Capacitor.isNativePlatform()) return PhoneClipboard.write({ string: text });
    // Plain http pages have no clipboard of their own, and a browser may refuse it: then copy a selection.
    const copied = await (navigator.clipboard?.writeText(text) ?? Promise.reject()).then(
      () => true,
      () => this.selection.copy(text),
    );
    if (!copied) throw new Error('The browser refused to copy the text');
  }
}
