/*
 * Marks a build as production and holds debug lines back.
 */
import type { BuildSettings } from './build-settings';

export const build: BuildSettings = { production: true, logger: false };
