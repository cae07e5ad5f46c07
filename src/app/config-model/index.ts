export * from './document/nodes';
export * from './geodesy';
