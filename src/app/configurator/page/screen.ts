/*
 * Draws a configuration from whichever configurator it is given, and hands each pointerdown inside
 * it to that configurator's onTouch().
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { FleetDashboardService } from '@app/cloud';
import { DateTimeComponent } from '@app/controls';
import { text } from '@app/core';
import type { ConfiguratorBase } from '../document/configurator-base';
import { ElementBoxes } from './boxes';
import { RobotBox } from './robot-box';

/** How a configuration looks, wherever it comes from. */
@Component({
  selector: 'configurator-screen',
  imports: [DateTimeComponent, ElementBoxes, RobotBox],
  templateUrl: './screen.html',
  styleUrl: './screen.scss',
  host: { '(pointerdown)': 'configurator.onTouch($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfiguratorScreen {
  @Input({ required: true }) configurator!: ConfiguratorBase;

  protected readonly text = text;
  protected readonly fleet = inject(FleetDashboardService);

  /**
   * All three flags must agree: a document that is set still counts as not shown while
   * ConfigLoading holds or when no data was found.
   */
  protected get isShown(): boolean {
    const { ConfigLoading, ConfigSet, noDataFound } = this.configurator;
    return ConfigSet && !ConfigLoading && !noDataFound;
  }
}
