export * from './animation-helper';
