/*
 * Three routes lead to one sample page, loaded on demand; the last is turned away by its guard.
 */
import type { Routes } from '@angular/router';

const loadComponent = () => import('./sample-page').then((m) => m.SamplePage);

export const samplePages: Routes = [
  { path: 'pages/:name', loadComponent },
  { path: 'home/:name', loadComponent, data: { noReuse: true, startsHistory: true } },
  { path: 'refused/:name', loadComponent, canActivate: [() => false] },
];
