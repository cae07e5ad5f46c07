export * from './map';
export { isFix, type PinOptions } from './pins';
