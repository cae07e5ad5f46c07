/*
 * Merges the shared parameter texts and the English texts of each area into one flat object of
 * message keys and sentences.
 */
import { parameterTexts } from '@fixtures/configuration';
import { account } from './account';
import { cloud } from './cloud';
import { configurator } from './configurator';
import { directLink } from './direct-link';
import { fleet } from './fleet';
import { frame } from './frame';
import { history } from './history';
import { robot } from './robot';

/**
 * Later spreads win when a key occurs twice: every area can replace a parameter text, and cloud
 * overrides everything above it.
 */
export const english = {
  ...parameterTexts,
  ...account,
  ...frame,
  ...fleet,
  ...robot,
  ...history,
  ...configurator,
  ...directLink,
  ...cloud,
};
