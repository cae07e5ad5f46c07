export * from './pages/back-button';
export * from './pages/page-life';
export * from './pages/page-options';
export * from './pages/pages';
export * from './pictures';
