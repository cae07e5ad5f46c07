/*
 * Lists the gallery's sections for the editors, in a fixed order, each with a name, a title and
 * the component that draws it.
 */
import type { Section } from '@app/controls/gallery/sections';
import { ElementSettings } from './element-settings';
import { ListsAndUnits } from './lists-and-units';
import { ValueEditors } from './value-editors';

export const sections: Section[] = [
  { name: 'values', title: 'Value editors', component: ValueEditors },
  { name: 'lists', title: 'Lists, units and exclusions', component: ListsAndUnits },
  { name: 'settings', title: 'Settings of an element', component: ElementSettings },
];
