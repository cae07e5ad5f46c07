export * from './container/app-container';
export * from './container/questions';
export * from './layers/covered';
export * from './layers/layers';
export * from './layers/session-data';
export * from './session-end';
