import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Keyboard as PhoneKeyboard } from '@capacitor/keyboard';

/** The keyboard on the screen. */
@Injectable({ providedIn: 'root' })
export class Keyboard {
  dismiss(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    if (Capacitor.isNativePlatform()) PhoneKeyboard.hide().catch(() => undefined);
  }
}
