/*
 * Puts together the route table from the open entrance pages, the pages of a robot, the pages
 * above those and the area with the drawer. Each list brings its own guards: robot pages share
 * `toRobot`, upper pages have one each, and the area is held by a single `gate` for all its
 * children. The router takes the first route that matches, so the order of the lists in `routes`
 * counts.
 */
import type { Routes } from '@angular/router';
import { OopsComponent } from '@app/frame/errors/oops';
import { UnavailableComponent } from '@app/frame/errors/unavailable';
import { ClaimKeys } from '@app/model';
import { extraRoutes } from '@env/extra-routes';
import { inOwnLanguage } from './guards/downloads';
import { gate } from './guards/gate';
import { withWhatIsStored } from './guards/on-site';
import { toCycle, toRobot, toSchedule } from './guards/robot-pages';
import { RobotsDownloaderGuard } from './guards/robots-downloader';

/** Open to everybody. */
const entrance: Routes = [
  {
    path: 'login',
    // Like most pages here, its code is fetched when the route is first opened, not with the first
    // page.
    loadComponent: () => import('@app/account/login/login').then((m) => m.LoginComponent),
  },
  {
    path: 'registration',
    canActivate: [inOwnLanguage],
    loadComponent: () =>
      import('@app/account/registration/registration').then((m) => m.UserRegistrationComponent),
  },
  {
    path: 'gdpr',
    canActivate: [inOwnLanguage],
    loadComponent: () => import('@app/account/entrance/gdpr').then((m) => m.GDPRComponent),
  },
  {
    path: 'congrats',
    canActivate: [inOwnLanguage],
    loadComponent: () => import('@app/account/entrance/congrats').then((m) => m.CongratsComponent),
  },
  {
    path: 'robot-direct-link',
    canActivate: [withWhatIsStored],
    data: { noReuse: true },
    loadComponent: () => import('@app/direct-link').then((m) => m.RobotDirectLinkComponent),
  },
  // Here from the start: they are shown when nothing can be loaded.
  { path: 'unavailable', component: UnavailableComponent },
  { path: 'oops', component: OopsComponent },
  {
    path: 'reload',
    loadComponent: () => import('@app/frame/errors/reload').then((m) => m.ReloadComponent),
  },
];

/**
 * `toRobot` is added to each entry at the end of the list, so a new page gets it without further
 * work. It would also replace a `canActivate` written in the entry: a page that needs another
 * guard belongs in a different list.
 */
const robotPages: Routes = [
  {
    path: 'robot/:serial',
    loadComponent: () =>
      import('@app/fleet/robot-details/robot-details').then((m) => m.RobotDetailsComponent),
  },
  {
    path: 'robot-informations/:serial',
    data: { noReuse: true },
    loadComponent: () =>
      import('@app/fleet/information/robot-informations').then((m) => m.RobotInformationsComponent),
  },
  {
    path: 'robot-map/:serial',
    data: { noReuse: true },
    loadComponent: () => import('@app/map-history/robot-map/robot-map').then((m) => m.MapComponent),
  },
  {
    path: 'robot-cycles/:serial',
    data: { noReuse: true },
    // This does not catch `/robot-cycles/VL1/details/7`. The path takes two of the four segments,
    // and as the route has no children for the rest, the router goes on to the entry in
    // `upperPages`.
    loadComponent: () => import('@app/map-history/pages/activity').then((m) => m.CyclesComponent),
  },
  {
    path: 'robot-configuration/:serial',
    data: { noReuse: true },
    loadComponent: () =>
      import('@app/configurator/page/robot-configuration').then(
        (m) => m.RobotConfigurationComponent,
      ),
  },
].map((route) => ({ ...route, canActivate: [toRobot] }));

/** They show what the page below them holds. */
const upperPages: Routes = [
  {
    path: 'robot-cycles/:serial/details/:cycleId',
    canActivate: [toCycle],
    data: { noReuse: true },
    loadComponent: () =>
      import('@app/map-history/pages/cycle-details').then((m) => m.CyclesDetailsComponent),
  },
  {
    path: 'robot-configuration-scheduler/:serial',
    canActivate: [toSchedule],
    data: { noReuse: true },
    loadComponent: () =>
      import('@app/configurator/scheduler/robot-scheduler').then((m) => m.RobotSchedulerComponent),
  },
];

/** The pages with the drawer. Each is built anew and is alone in the history: back asks whether to quit. */
const area: Routes = [
  {
    path: 'robots-list',
    // Also on the way from the list to itself, where the gate may be needed.
    runGuardsAndResolvers: 'always',
    canActivate: [RobotsDownloaderGuard],
    loadComponent: () =>
      import('@app/fleet/robot-list/robot-list').then((m) => m.RobotListComponent),
  },
  {
    path: 'robot-activation',
    loadComponent: () =>
      import('@app/account/enrolment/enrolment').then((m) => m.RobotActivationComponent),
  },
  {
    path: 'profile',
    loadComponent: () => import('@app/account/profile/profile').then((m) => m.UserProfileComponent),
  },
  {
    path: 'documentation',
    loadComponent: () =>
      import('@app/account/documentation/user-documentation').then(
        (m) => m.UserDocumentationComponent,
      ),
  },
  { path: '**', redirectTo: 'robots-list' },
];

/**
 * The area must stay last. Its empty path fits every address and its `**` child sends whatever is
 * left to the list, so a route after it would never be reached: `/` and `/unknown` both end at
 * `/robots-list`. Having no component, the parent hands its `data` down to its children. That is
 * how the page on screen comes to carry `startsHistory`, for which `throughTheArea` waits before
 * it opens the page of a robot.
 */
export const routes: Routes = [
  ...extraRoutes,
  ...entrance,
  ...robotPages,
  ...upperPages,
  {
    path: '',
    data: { claim: ClaimKeys.Tokenized, noReuse: true, startsHistory: true },
    canActivateChild: [gate],
    children: area,
  },
];
