/*
 * Names the Morvane brand; its context selects theme and icon.
 */
import type { BrandSettings } from './brand-settings';

export const brand: BrandSettings = { name: 'Morvane', context: 'morvane', kind: 'MORVANE' };
