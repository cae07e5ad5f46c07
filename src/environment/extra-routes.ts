import type { Routes } from '@angular/router';

/** Pages that only development builds have. */
export const extraRoutes: Routes = [];
