export * from './settings/edit-mode';
export * from './settings/parameter-helper';
export * from './value/array';
export * from './value/converter';
export * from './value/parameter-editor';
export * from './value/wrapper';
export * from './value/write-value';
export * from './settings/opener';
