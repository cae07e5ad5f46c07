import type { Routes } from '@angular/router';

const loadComponent = () => import('./frame-page').then((m) => m.FramePage);

/** The frame decides by the address what the back button does, so the page opens at any. */
export const framePages: Routes = [
  { path: 'frame', children: [{ path: '**', loadComponent, data: { noReuse: true } }] },
];
