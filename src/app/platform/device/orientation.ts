import { inject, Injectable } from '@angular/core';
import { ScreenOrientation } from '@capacitor/screen-orientation';
import {
  defer,
  distinctUntilChanged,
  fromEvent,
  map,
  merge,
  share,
  skip,
  startWith,
  Subject,
  type Observable,
} from 'rxjs';
import { Device } from './device';

export type Upright = 'portrait' | 'landscape';

/** How the device is held, and the wish to have it held so. Phones and tablets obey, browsers can't. */
@Injectable({ providedIn: 'root' })
export class Orientation {
  private readonly device = inject(Device);
  private readonly wishes = new Subject<void>();
  private wish: Upright | null = null;
  private width = 0;
  private measured: Upright = 'portrait';

  /** A phone-sized browser window counts as upright while that is wished for: it shows what a phone would. */
  get current(): Upright {
    const upright = this.wish === 'portrait' && !this.device.isNative && !this.device.isTablet;
    return upright ? 'portrait' : this.measure();
  }

  readonly changes$: Observable<Upright> = defer(() =>
    merge(fromEvent(window, 'resize'), this.wishes).pipe(
      map(() => this.current),
      startWith(this.current),
      distinctUntilChanged(),
      skip(1),
    ),
  ).pipe(share());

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
    this.wish = wish;
    this.wishes.next();
    if (!this.device.isNative) return;
    await (wish ? ScreenOrientation.lock({ orientation: wish }) : ScreenOrientation.unlock());
  }

  private measure(): Upright {
    if (this.device.isNative && screen.orientation) {
      return screen.orientation.type.startsWith('landscape') ? 'landscape' : 'portrait';
    }
    // A keyboard that opens makes the window lower, but nobody has turned the device.
    const typing = document.activeElement?.matches('input, textarea');
    if (!typing || innerWidth !== this.width) {
      this.width = innerWidth;
      this.measured = innerWidth > innerHeight ? 'landscape' : 'portrait';
    }
    return this.measured;
  }
}
