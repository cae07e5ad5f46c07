import { Component, ElementRef, inject, Input, output } from '@angular/core';
import { map } from 'rxjs';
import { FleetDashboardService, type FleetItemRow, RobotsService } from '@app/cloud';
import { BatteryComponent, StatusChipsComponent } from '@app/controls';
import { FeaturesProfilesPipe, text, Writes } from '@app/core';
import { Features, type FleetRobotItem } from '@app/model';
import { Animations, pictureUrl, TapDirective } from '@app/platform';
import { WidgetProfileIconComponent } from '../widgets/widget-profile-icon';
import { WidgetRobotOnlineComponent } from '../widgets/widget-robot-online';

/** Each request turns the mark of a robot over, so a second tap has to wait for the first. */
const turning = new Set<FleetRobotItem>();

/** A robot of the list. The list fills the same few cards with other robots while it scrolls. */
@Component({
  selector: 'robot-list-item',
  imports: [
    BatteryComponent,
    StatusChipsComponent,
    TapDirective,
    WidgetProfileIconComponent,
    WidgetRobotOnlineComponent,
  ],
  templateUrl: './robot-list-item.html',
  styleUrl: './robot-list-item.scss',
})
export class RobotListItemComponent {
  @Input({ required: true }) row!: FleetItemRow;
  /** Any change of it says that the robot's record may have changed. */
  @Input() revision = 0;
  /** Null when nobody knows. */
  @Input({ required: true }) IsOnline!: boolean | null;
  /** The strip tells how well the robot works, not whether it is online. */
  @Input() IsColorBarPerfVisible = false;

  readonly Selected = output<FleetRobotItem>();

  protected readonly Features = Features;
  protected readonly picture = pictureUrl;
  protected readonly favorites = text(
    'fleet.multi.dashboard.widget.search.list.entry.favorites',
    'Favorites',
  );
  protected readonly notInstalled = text(
    'fleet.multi.dashboard.widget.search.list.entry.not.installed',
    'Not Installed',
  );
  private readonly profiles = inject(FeaturesProfilesPipe);
  private readonly robots = inject(RobotsService);
  private readonly fleet = inject(FleetDashboardService);
  private readonly writes = inject(Writes);
  private readonly animations = inject(Animations);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  get Robot(): FleetRobotItem {
    return this.row.data;
  }

  get hasFocus(): boolean {
    return this.element.contains(document.activeElement);
  }

  focus(): void {
    this.element.querySelector<HTMLElement>('.robot')!.focus({ preventScroll: true });
  }

  /** The star turns when the cloud has said so. By then the card may show another robot. */
  async OnFavorite(robot: FleetRobotItem, star: HTMLElement): Promise<void> {
    if (turning.has(robot)) return;
    turning.add(robot);
    const before = robot.IsFavorite;
    const request = this.robots.ToggleRobotFavorite(robot);
    const saved = await this.writes.send(request.pipe(map((IsFavorite) => ({ IsFavorite }))), {
      caption: null,
      find: async () => {
        await this.fleet.readAnew();
        const { IsFavorite } = robot;
        return IsFavorite !== before && { IsFavorite };
      },
    });
    turning.delete(robot);
    if (saved.is !== 'done') return;
    this.fleet.setFavorite(robot, saved.answer.IsFavorite);
    if (robot === this.Robot) void this.turn(star);
  }

  private async turn(star: HTMLElement): Promise<void> {
    await this.animations.play(star, { scale: 1.3 }, { duration: 50 });
    await this.animations.play(star, { scale: 1, rotate: 270 }, { duration: 350 });
    await this.animations.play(star, { rotate: 0 }, { duration: 5 });
  }

  protected has(feature: Features): boolean {
    return this.profiles.transform(this.Robot.DataProfile, feature);
  }
}
