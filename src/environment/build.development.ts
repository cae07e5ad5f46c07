/*
 * Marks a build as development and lets debug lines through.
 */
import type { BuildSettings } from './build-settings';

export const build: BuildSettings = { production: false, logger: true };
