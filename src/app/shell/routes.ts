import type { Routes } from '@angular/router';
import { extraRoutes } from '@env/extra-routes';

export const routes: Routes = [...extraRoutes];
