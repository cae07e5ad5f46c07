/**
 * A configuration document, or a part of one, as plain data. Which members it has depends on the
 * robot and its software version, so they are looked up and tested, not declared.
 */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type DocumentTree = Record<string, any>;
