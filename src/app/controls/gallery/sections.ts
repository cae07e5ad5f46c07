/*
 * Lists the sections of the gallery, tying the name used in an address to a title and the
 * component to show. The components are imported directly, so loading this list loads them all.
 */
import type { Type } from '@angular/core';
import { ArticleSection } from './article';
import { BarsAndButtonsSection } from './bars-and-buttons';
import { Basics } from './basics';
import { BatterySection } from './battery';
import { ChoicesSection } from './choices';
import { DatesSection } from './dates';
import { GaugeSection } from './gauge';
import { ModalsSection } from './modals';
import { RingGaugeSection } from './ring-gauge';
import { SliderSection } from './slider';
import { StatusSection } from './status';
import { StepperSection } from './stepper';
import { TextFieldSection } from './text-field';
import { TimePickerSection } from './time-picker';
import { ToolbarSection } from './toolbar';
import { TouchSection } from './touch';
import { WheelSection } from './wheel';

/**
 * To add a section, import its component and append an entry to the list below.
 */
export interface Section {
  /** Its address: "/gallery/battery" shows it alone, "/gallery#battery" in its place. */
  name: string;
  title: string;
  /**
   * The class and not an instance; whoever shows the section has to create it. The type is unknown
   * because the sections share no base class.
   */
  component: Type<unknown>;
}

/**
 * Names must be unique, as they serve as addresses, and they needn't match the file: "bars" stands
 * for bars-and-buttons. The modals section builds an address that ends in /gallery/battery, so
 * renaming "battery" means changing it there too.
 */
export const sections: Section[] = [
  { name: 'basics', title: 'Basics', component: Basics },
  { name: 'battery', title: 'Battery', component: BatterySection },
  { name: 'ring-gauge', title: 'Ring gauge', component: RingGaugeSection },
  { name: 'gauge', title: 'Gauge', component: GaugeSection },
  { name: 'bars', title: 'Press button and linear bar', component: BarsAndButtonsSection },
  { name: 'status', title: 'Status and small things', component: StatusSection },
  { name: 'text-field', title: 'Text field', component: TextFieldSection },
  { name: 'slider', title: 'Slider', component: SliderSection },
  { name: 'time-picker', title: 'Time picker', component: TimePickerSection },
  { name: 'dates', title: 'Calendar and dates', component: DatesSection },
  { name: 'choices', title: 'Choices', component: ChoicesSection },
  { name: 'stepper', title: 'Stepper', component: StepperSection },
  { name: 'wheel', title: 'Wheel', component: WheelSection },
  { name: 'toolbar', title: 'Toolbar', component: ToolbarSection },
  { name: 'touch', title: 'Touch', component: TouchSection },
  { name: 'article', title: 'Article', component: ArticleSection },
  { name: 'modals', title: 'Modals', component: ModalsSection },
];
