/*
 * Puts the German table together from one module for each area of the interface, the names of
 * countries and a few texts of its own. The result goes to `tables.ts`, which lays it over
 * English, so a key absent here would show its English text instead of nothing. The tests read
 * this table directly, before English has filled it up, to find such keys.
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

/**
 * Where two parts have the same key, the later one wins, so the texts written out here override
 * those of the modules. They are keys that `Translation` demands by name because the English table
 * lacks them. Two more of that list, the titles of the configurator and of reloading its
 * configuration, have to come from one of the modules, or the type check fails.
 */
export const german: Translation = {
  ...account,
  ...frame,
  ...fleet,
  ...robot,
  ...history,
  ...parameters,
  ...configurator,
  ...directLink,
  ...cloud,
  ...countryTexts('de'),
  'registration.buttons.confirm': 'Bestätigen',
  'global.messages.noDataFound': 'Keine Daten',
  'global.messages.error': 'Fehler bei {0}',
  'global.messages.error.title': 'Da ist etwas schiefgegangen',
  'fleet.single.dashboard.navigation.button.title.commands-log': 'Letzte Befehle',
  'profile.headers.password.change': 'Passwort ändern',
  'fleet.multi.dashboard.widget.search.list.entry.dealer': 'Händler',
  'robot.direct.link.feature.title': 'Roboterzugang',
  'robot.direct.link.gps.quality.low.title': 'GPS-Signal zu schwach',
  'global.messages.error.default': 'Da ist etwas schiefgegangen',
};
