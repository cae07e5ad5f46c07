import type { Type } from '@angular/core';
import { ArticleSection } from './article';
import { Basics } from './basics';
import { ModalsSection } from './modals';
import { WheelSection } from './wheel';

export interface Section {
  /** Its address: "/gallery/battery" shows it alone, "/gallery#battery" in its place. */
  name: string;
  title: string;
  component: Type<unknown>;
}

export const sections: Section[] = [
  { name: 'basics', title: 'Basics', component: Basics },
  { name: 'wheel', title: 'Wheel', component: WheelSection },
  { name: 'article', title: 'Article', component: ArticleSection },
  { name: 'modals', title: 'Modals', component: ModalsSection },
];
