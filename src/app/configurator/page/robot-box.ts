/*
 * Gives the template what it needs for the robot's own box: a fixed list of buttons that open
 * editors, and the on/off state of the cutting heads. No part of the document is copied here.
 * Actions and getters go to the configurator that the parent passes in, so they work with what its
 * document holds at that moment.
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { CustomTextfieldComponent } from '@app/controls';
import { PlatformService, text } from '@app/core';
import { FieldType, RobotType, VisualElementType } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import type { ConfiguratorBase } from '../document/configurator-base';

/** What holds for the whole robot, and the ways to the editors of all areas together. */
@Component({
  selector: 'configurator-robot-box',
  imports: [CustomTextfieldComponent, TapDirective],
  templateUrl: './robot-box.html',
  styleUrls: ['./kinds.scss', './box.scss', './robot-box.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotBox {
  @Input({ required: true }) configurator!: ConfiguratorBase;

  protected readonly isTablet = inject(PlatformService).isTablet();
  protected readonly picture = pictureUrl;
  protected readonly text = text;
  protected readonly FieldType = FieldType;

  /** In the order in which they stand. */
  protected readonly buttons = [
    {
      name: text('configurator.cutting.heights.title', 'All Cutting Heights'),
      picture: '~/assets/images/configurator/cutting_heights_icon.png',
      // A function, because the input isn't set yet when this list is built. While there is no
      // configData the type is undefined, which differs from Retrivo, so the answer is true.
      isShown: () => this.configurator.configData?.Infos.Type !== RobotType.Retrivo,
      act: () => this.configurator.OpenCuttingHeights(),
    },
    {
      name: text('configurator.work.percentage.distribution.title', 'Distribution of work'),
      picture: '~/assets/images/configurator/percentages_icon.png',
      act: () => this.configurator.OpenWorkPercentages(),
    },
    {
      name: text('configurator.windowtitles.globalScheduler', 'Global scheduler'),
      picture: 'res://ic_schedule_white',
      act: () => this.configurator.setSchedulerFor(),
    },
    {
      name: text('configurator.buttons.robotSettings', 'Settings of the robot'),
      picture: 'res://ic_settings_white',
      act: () =>
        this.configurator.OpenEditor(VisualElementType.Infos, this.configurator.configData!.Infos),
    },
  ];

  /** Numbered as on the robot; true for the heads that are switched on. */
  protected get heads(): boolean[] {
    // Needs configData. A count of 3 with the flags true, false, undefined, true, true gives
    // [true, false, false]: surplus flags are cut off and a missing one counts as off. A missing
    // count gives an empty list.
    const { Infos } = this.configurator.configData!;
    const { CuttingHead1, CuttingHead2, CuttingHead3, CuttingHead4, CuttingHead5 } = Infos;
    if (Infos.Type === RobotType.Retrivo) return [];
    return [CuttingHead1, CuttingHead2, CuttingHead3, CuttingHead4, CuttingHead5]
      .slice(0, Infos.CuttingHeadsCount ?? 0)
      .map((head) => head === true);
  }
}
