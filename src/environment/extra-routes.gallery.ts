import type { Routes } from '@angular/router';

/** The gallery shows every control in every state; production builds leave it out. */
export const extraRoutes: Routes = [
  {
    path: 'gallery',
    loadComponent: () => import('@app/controls/gallery/gallery').then((m) => m.Gallery),
  },
];
