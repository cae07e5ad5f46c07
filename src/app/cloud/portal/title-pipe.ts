/*
 * Finds the translation key and English text for the property that robots are grouped by, and has
 * them translated into a heading.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { TranslationDirective } from '@app/core';

const group = 'fleet.multi.dashboard.groupBy.title';
const titles = new Map([
  ['RobotModel', [`${group}.robot.models`, "Robot's models"]],
  ['RobotType', [`${group}.robot.types`, "Robot's types"]],
  ['DataProfile', [`${group}.robot.profiles`, "Robot's Profiles"]],
  ['Status', [`${group}.robot.status`, 'Statuses']],
  ['Color', [`${group}.robot.color`, 'Performance']],
  ['MetaStatus', [`${group}.robot.metaStatus`, 'Meta-Status']],
  ['Dealer', ['fleet.multi.dashboard.widget.search.list.entry.dealer', 'Dealers']],
]);

/** The title above robots that are grouped by one of their properties. */
@Pipe({ name: 'TrTitlePipe' })
export class TranslationTitlePipe implements PipeTransform {
  /**
   * As a pure pipe it runs again only for a new groupBy object, not when type changes inside the
   * same one.
   */
  transform(groupBy?: { type?: string } | null): string {
    if (!groupBy) return '';
    // A type outside the map, or none at all, gets the software version title; 'Color' gives the
    // key ending in 'robot.color' with the text 'Performance'.
    const [key, text] = titles.get(groupBy.type ?? '') ?? [`${group}.soft.version`, 'Soft Version'];
    return TranslationDirective.Translate(key, null, text);
  }
}
