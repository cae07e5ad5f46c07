import type { Type } from '@angular/core';
import { ArticleSection } from './article';
import { BarsAndButtonsSection } from './bars-and-buttons';
import { Basics } from './basics';
import { BatterySection } from './battery';
import { GaugeSection } from './gauge';
import { ModalsSection } from './modals';
import { RingGaugeSection } from './ring-gauge';
import { WheelSection } from './wheel';

export interface Section {
  /** Its address: "/gallery/battery" shows it alone, "/gallery#battery" in its place. */
  name: string;
  title: string;
  component: Type<unknown>;
}

export const sections: Section[] = [
  { name: 'basics', title: 'Basics', component: Basics },
  { name: 'battery', title: 'Battery', component: BatterySection },
  { name: 'ring-gauge', title: 'Ring gauge', component: RingGaugeSection },
  { name: 'gauge', title: 'Gauge', component: GaugeSection },
  { name: 'bars', title: 'Press button and linear bar', component: BarsAndButtonsSection },
  { name: 'wheel', title: 'Wheel', component: WheelSection },
  { name: 'article', title: 'Article', component: ArticleSection },
  { name: 'modals', title: 'Modals', component: ModalsSection },
];
