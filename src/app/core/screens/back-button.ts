import { inject } from '@angular/core';
import { OpenLayers } from '@app/platform';
import { Observable } from 'rxjs';
import { whileShown } from './while-shown';

/** For what lies above its page: the back button goes there and not below, while the page is on screen. */
export function takeBackButton(dismiss: () => void): void {
  const layers = inject(OpenLayers);
  whileShown(new Observable<null>(() => layers.add(dismiss)), null);
}
