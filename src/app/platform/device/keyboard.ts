import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Keyboard as PhoneKeyboard } from '@capacitor/keyboard';

/** The keyboard on the screen. */
@Injectable({ providedIn: 'root' })
export class Keyboard {
  constructor() {
    // It takes half of the window, perhaps the half with the field that has called it.
    window.addEventListener('resize', () => {
      const field = document.activeElement;
      if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' });
    });
  }

  dismiss(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    if (Capacitor.isNativePlatform()) PhoneKeyboard.hide().catch(() => undefined);
  }
}
