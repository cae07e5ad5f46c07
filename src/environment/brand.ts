/*
 * Names the Quelmar brand; its context selects theme and icon.
 */
import type { BrandSettings } from './brand-settings';

export const brand: BrandSettings = { name: 'Quelmar', context: 'quelmar', kind: 'QUELMAR' };
