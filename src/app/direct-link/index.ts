export * from './direct-link';
export * from './pictures';
