export * from './logger';
export * from './router-service';
export * from './storage-service';
export * from './tokens';
