export * from './border-check';
export * from './discovery-zone';
export * from './look';
