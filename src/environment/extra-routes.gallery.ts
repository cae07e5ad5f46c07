/*
 * Adds a `gallery` route with the controls, sample pages, editors and a map below it. `:section`
 * fits any single segment, so it comes last: before `editors` or `map` it would take their
 * addresses.
 */
import type { Routes } from '@angular/router';
import { framePages } from '@app/frame/gallery/routes';
import { samplePages } from '@app/platform/pages/gallery/routes';

const loadComponent = () => import('@app/controls/gallery/gallery').then((m) => m.Gallery);

/**
 * Shared by both editor routes; the sections are loaded before the page opens.
 */
const editors = {
  loadComponent,
  data: { home: '/gallery/editors' },
  resolve: { sections: () => import('@app/editors/gallery/sections').then((m) => m.sections) },
};

/** The gallery shows every control in every state; production builds leave it out. */
export const extraRoutes: Routes = [
  {
    path: 'gallery',
    children: [
      { path: '', pathMatch: 'full', loadComponent },
      ...samplePages,
      ...framePages,
      { path: 'editors', ...editors },
      { path: 'editors/:section', ...editors },
      {
        path: 'map',
        loadComponent: () => import('@app/map/gallery/sample-map').then((m) => m.SampleMap),
      },
      { path: ':section', loadComponent },
    ],
  },
];
