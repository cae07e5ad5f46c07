/*
 * Names the Tivaro brand; its context selects theme and icon.
 */
import type { BrandSettings } from './brand-settings';

export const brand: BrandSettings = { name: 'Tivaro', context: 'tivaro', kind: 'TIVARO' };
