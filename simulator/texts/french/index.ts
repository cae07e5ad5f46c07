/*
 * Builds the complete French translation by merging the area tables, the country texts for 'fr'
 * and a few entries of its own, then passing the result through typeset once, when the module
 * loads. Because typesetting comes after merging, every text gets the same treatment whatever its
 * source, and no table has to contain unbreakable blanks itself. Object.fromEntries forgets which
 * keys went in, so typeset casts back to T; that holds because it changes values and leaves each
 * key as it was.
 */
import { countryTexts } from '../../accounts/countries';
import type { Translation } from '../translation';
import { account } from './account';
import { cloud } from './cloud';
import { configurator, parameters } from './configurator';
import { directLink } from './direct-link';
import { fleet } from './fleet';
import { frame } from './frame';
import { history } from './history';
import { robot } from './robot';

/** French keeps a blank, which must not break the line, before its double signs and inside its quotes. */
const typeset = <T extends Record<string, string>>(texts: T): T =>
  Object.fromEntries(
    Object.entries(texts).map(([key, text]) => [
      key,
      text.replace(/ (?=[?!:;»])/g, '\u00a0').replace(/« /g, '«\u00a0'),
    ]),
  ) as T;

export const french: Translation = typeset({
  ...account,
  ...frame,
  ...fleet,
  ...robot,
  ...history,
  ...parameters,
  ...configurator,
  ...directLink,
  ...cloud,
  ...countryTexts('fr'),
  'registration.buttons.confirm': 'Confirmer',
  'global.messages.noDataFound': 'Aucune donnée',
  'global.messages.error': 'Erreur : {0}',
  'global.messages.error.title': 'Un problème est survenu',
  'fleet.single.dashboard.navigation.button.title.commands-log': 'Dernières commandes',
  'profile.headers.password.change': 'Changer de mot de passe',
  'fleet.multi.dashboard.widget.search.list.entry.dealer': 'Revendeur',
  'robot.direct.link.feature.title': 'Accès au robot',
  'robot.direct.link.gps.quality.low.title': 'Signal GPS trop faible',
  'global.messages.error.default': 'Un problème est survenu',
});
