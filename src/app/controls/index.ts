export * from './late';
export * from './toolbar/toolbar';
export * from './busy/activity-indicator';
export * from './animation-helper';
export * from './wheel';
