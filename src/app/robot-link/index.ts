export * from './capture-record';
export * from './connected-robot';
export * from './mqtt-robot';
export * from './requests';
export * from './secrets';
export * from './topic-cache';
export * from './topics';
export * from './transfer';
