import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { StatusBar as PhoneStatusBar } from '@capacitor/status-bar';

/** Android's status bar; nothing happens elsewhere, nor when the phone refuses. */
@Injectable({ providedIn: 'root' })
export class StatusBar {
  hide(): void {
    this.ask(() => PhoneStatusBar.hide());
  }

  show(): void {
    this.ask(() => PhoneStatusBar.show());
  }

  /** The colour behind the bar, "#RRGGBB"; without one the page shows through. */
  setBackground(color: string | null): void {
    this.ask(async () => {
      await PhoneStatusBar.setOverlaysWebView({ overlay: color === null });
      if (color !== null) await PhoneStatusBar.setBackgroundColor({ color });
    });
  }

  private ask(action: () => Promise<void>): void {
    if (Capacitor.getPlatform() === 'android') action().catch(() => undefined);
  }
}
