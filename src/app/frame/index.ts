export * from './container/app-container';
export * from './container/questions';
export * from './errors/page-failure';
export * from './layers/covered';
export * from './layers/layers';
export * from './layers/session-data';
// Part of the frame for every screen, but the modals of the kit wear them too.
export { AppToolbarComponent, CustomActivityIndicatorComponent } from '@app/controls';
