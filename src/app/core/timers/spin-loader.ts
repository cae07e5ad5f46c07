import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { ApplicationEnvironment, ColorService } from '@app/model';
import { PlatformService } from '../platform-service';

/** Tells the activity line whether requests are running, and how a busy indicator looks. */
@Injectable({ providedIn: 'root' })
export class SpinLoaderService {
  /** 1 while requests are active, else 0. It doesn't count them. */
  readonly activeRequests = new BehaviorSubject(0);
  readonly loading = new Subject<{ show: boolean; options: object }>();

  private readonly platform = inject(PlatformService);

  /** Requests may start while a view is being checked: the line changes a moment later. */
  onRequestStart(_url?: string): void {
    setTimeout(() => this.activeRequests.next(1), 1);
  }

  /** The line stays long enough to be seen. */
  onRequestEnd(_urlOrError?: unknown): void {
    setTimeout(() => this.activeRequests.next(0), 250);
  }

  /** A record of its own each time. */
  get LOADING_OPTIONS_TEMPLATE() {
    const color = ColorService.getPrimaryColor(ApplicationEnvironment.Context);
    const ios = this.platform.isIOS();
    return {
      message: '',
      margin: 48,
      dimBackground: true,
      color,
      backgroundColor: ios ? color : '#FFFFFF',
      userInteractionEnabled: false,
      hideBezel: ios,
      mode: 'indeterminate',
      android: { cancelable: false, elevation: 24 },
      ios: { square: true },
    };
  }

  setLoadingState(show = false, message = '', options?: object): void {
    this.loading.next({
      show,
      options: show ? { ...(options ?? this.LOADING_OPTIONS_TEMPLATE), message } : (options ?? {}),
    });
  }
}
