import { Injectable, inject } from '@angular/core';
import { ApplicationEnvironment, ColorService, ScreenOrientation } from '@app/model';
import { Background, Device, Keyboard, Orientation, StatusBar } from '@app/platform';

@Injectable({ providedIn: 'root' })
export class MobileUtils {
  private readonly device = inject(Device);
  private readonly keyboard = inject(Keyboard);
  private readonly orientation = inject(Orientation);
  private readonly background = inject(Background);

  getDeviceId(): string {
    return this.device.id;
  }

  /** Works from anywhere, also from a modal. */
  dismissSoftKeyboard(): void {
    this.keyboard.dismiss();
  }

  getDeviceOrientation(): ScreenOrientation {
    return ScreenOrientation[this.orientation.current];
  }

  /** The application keeps running behind the home screen. False where it can't leave by itself. */
  putAppInBackground(): Promise<boolean> {
    return this.background.leave();
  }
}

/** Android's status bar; nothing happens elsewhere. */
@Injectable({ providedIn: 'root' })
export class StatusBarUtils {
  private readonly bar = inject(StatusBar);

  hideStatusBar(): void {
    this.bar.hide();
  }

  showStatusBar(): void {
    this.bar.show();
  }

  setStatusBarBackground(transparent = false): void {
    const brand = ColorService.getPrimaryColor(ApplicationEnvironment.Context);
    this.bar.setBackground(transparent ? null : brand);
  }
}

export class FormatUtils {
  /** Of the text's UTF-8 bytes, in one line. */
  static StringToBase64(text: string): string {
    const bytes = Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte));
    return btoa(bytes.join(''));
  }

  static Base64ToString(encoded: string): string {
    return new TextDecoder().decode(Uint8Array.from(atob(encoded), (char) => char.charCodeAt(0)));
  }
}
