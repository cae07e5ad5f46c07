import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { PageOptions } from './page-options';

/** The page history: what is on screen and what lies covered below it. */
@Injectable({ providedIn: 'root' })
export class Pages {
  private readonly router = inject(Router);

  /** True when the page asked for is on screen; false when a guard refused. */
  open(commands: readonly unknown[], options: PageOptions = {}): Promise<boolean> {
    const { queryParams, replaceUrl, skipLocationChange } = options;
    return this.router.navigate(commands, { queryParams, replaceUrl, skipLocationChange });
  }

  openUrl(url: string, options: PageOptions = {}): Promise<boolean> {
    return this.router.navigateByUrl(url, options);
  }

  canGoBack(): boolean {
    return false;
  }

  back(): Promise<boolean> {
    return Promise.resolve(false);
  }
}
