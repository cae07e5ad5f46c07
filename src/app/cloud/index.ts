export * from './base';
export * from './http-base';
