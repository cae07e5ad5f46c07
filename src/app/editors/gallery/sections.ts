import type { Section } from '@app/controls/gallery/sections';
import { ListsAndUnits } from './lists-and-units';
import { ValueEditors } from './value-editors';

export const sections: Section[] = [
  { name: 'values', title: 'Value editors', component: ValueEditors },
  { name: 'lists', title: 'Lists, units and exclusions', component: ListsAndUnits },
];
