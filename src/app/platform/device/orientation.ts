import { inject, Injectable } from '@angular/core';
import { ScreenOrientation } from '@capacitor/screen-orientation';
import { distinctUntilChanged, fromEvent, map, merge, share, Subject, type Observable } from 'rxjs';
import { Device } from './device';

export type Upright = 'portrait' | 'landscape';

/** How the screen is held, and the wish to hold it so. */
@Injectable({ providedIn: 'root' })
export class Orientation {
  private readonly device = inject(Device);
  private readonly wishes = new Subject<void>();
  private held: Upright | null = null;
  private measured = this.measure();

  get current(): Upright {
    this.measured = this.measure();
    // A browser can't be held upright, but its phone-sized windows show what a phone would.
    const upright = this.held === 'portrait' && !this.device.isNative && !this.device.isTablet;
    return upright ? 'portrait' : this.measured;
  }

  readonly changes$: Observable<Upright> = merge(fromEvent(window, 'resize'), this.wishes).pipe(
    map(() => this.current),
    distinctUntilChanged(),
    share(),
  );

  lockPortrait(): Promise<void> {
    return this.hold('portrait');
  }

  lockLandscape(): Promise<void> {
    return this.hold('landscape');
  }

  unlock(): Promise<void> {
    return this.hold(null);
  }

  private async hold(wish: Upright | null): Promise<void> {
    this.held = wish;
    this.wishes.next();
    if (!this.device.isNative) return;
    await (wish ? ScreenOrientation.lock({ orientation: wish }) : ScreenOrientation.unlock());
  }

  private measure(): Upright {
    if (this.device.isNative && screen.orientation) {
      return screen.orientation.type.startsWith('landscape') ? 'landscape' : 'portrait';
    }
    return innerWidth > innerHeight ? 'landscape' : 'portrait';
  }
}
