import type { Type } from '@angular/core';
import { Basics } from './basics';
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
];
