/*
 * Hosts the controls for choosing: dropdown, layer, selectors, check box and switch. The class
 * supplies the entries and holds the choices in signals for the template, so what is picked lasts
 * as long as the section does.
 */
import { Component, signal } from '@angular/core';
import { CustomDropdownComponent } from '../choices/dropdown';
import { CustomLayerComponent } from '../choices/layer';
import { SwitchSelectorComponent } from '../choices/switch-selector';
import { ToolbarSelectorComponent } from '../choices/toolbar-selector';
import { CustomCheckBoxComponent } from '../fields/check-box';
import { CustomSwitchComponent } from '../fields/switch';
import { Sample } from './sample';

@Component({
  selector: 'app-choices-section',
  imports: [
    CustomCheckBoxComponent,
    CustomDropdownComponent,
    CustomLayerComponent,
    CustomSwitchComponent,
    Sample,
    SwitchSelectorComponent,
    ToolbarSelectorComponent,
  ],
  templateUrl: './choices.html',
  styles: `
    .layout {
      position: relative;
      height: 260px;
      background: var(--ground);
    }

    .corner {
      position: absolute;
      right: 0;
      bottom: 0;
    }

    .bar {
      background: var(--brand);
    }

    .tick {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      min-height: var(--touch);
    }

    switch-selector {
      margin-bottom: var(--space-3);
    }
  `,
})
export class ChoicesSection {
  /**
   * The id is the position in the list, so the first area has id 0. Code that tests an id for
   * truth would take that area for no choice at all.
   */
  readonly areas = [
    'Area 1',
    'Übungswiese hinter dem Clubhaus',
    'Area 3',
    'Area 4',
    'Area 5',
    'Area 6',
  ].map((label, id) => ({ id, label }));
  /**
   * Plain strings, while the areas above are objects with an id and a label.
   */
  readonly dealers = ['Greenkeeper Nord', 'Rasenpflege Hohenstein', 'Wiesenmeister', 'Zander'];
  readonly area = signal<unknown>(undefined);
  readonly mode = signal<number | undefined>(undefined);
  readonly group = signal(1);
  readonly picked = signal<unknown>(undefined);
  readonly on = signal(false);
  readonly ticked = signal<boolean | undefined>(undefined);

  /**
   * Keeps the whole entry and also moves the group to its index. An entry with index 2 therefore
   * leaves the group at 2, whatever it was before.
   */
  pick(entry: { label: string; index: number }): void {
    this.picked.set(entry);
    this.group.set(entry.index);
  }
}
