export * from './animation-helper';
export * from './wheel';
