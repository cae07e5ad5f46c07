import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  NgZone,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent, IonRefresher, IonRefresherContent } from '@ionic/angular';
import { FleetDashboardService, type FleetItemRow, type FleetListView } from '@app/cloud';
import { ApplicationContext, TranslationDirective } from '@app/core';
import { ClaimKeys, type FleetRobotItem } from '@app/model';
import { MeasuredSize, PageLife } from '@app/platform';
import { LookedAt } from './looked-at';
import { RobotListItemComponent } from './robot-list-item';

/** Cards above and below the screen, filled before they come into view. */
const SPARE = 1;

/**
 * The robots below one another. However many there are, a few cards show those that are on screen: a card that leaves it
 * is filled with the next robot and moved to the other end, while its element stays where it is.
 */
@Component({
  selector: 'robot-rows',
  imports: [IonContent, IonRefresher, IonRefresherContent, RobotListItemComponent],
  templateUrl: './robot-rows.html',
  styleUrl: './robot-rows.scss',
  // The robots' records change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotRows {
  readonly view = input.required<FleetListView>();
  readonly isTablet = input(false);
  readonly itemHeight = input(164);

  readonly selected = output<FleetRobotItem>();
  /** Somebody has pulled the list down. */
  readonly pulled = output();

  private readonly fleet = inject(FleetDashboardService);
  private readonly zone = inject(NgZone);
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');

  /** A group has a header too, which stands above the list. */
  protected readonly rows = computed(() =>
    this.view().data.filter((row): row is FleetItemRow => row.type === 'item'),
  );
  protected readonly IsColorBarPerfVisible = inject(ApplicationContext).verifyClaim(
    ClaimKeys.CanSeeColorPerfOnListRobotItem,
  );
  protected readonly notInstalled = TranslationDirective.Translate(
    'fleet.multi.dashboard.widget.search.list.entry.not.installed',
    null,
    'Not Installed',
  );

  /** Of the part that is on screen. */
  private height = 0;
  private first = 0;
  /** The row that each card shows. */
  protected readonly cards = signal<number[]>([]);

  private readonly lookedAt = new LookedAt((serials) =>
    this.zone.run(() => this.fleet.setLastStatusesRange(null, serials)),
  );

  constructor() {
    const page = inject(PageLife, { optional: true });
    const size = inject(MeasuredSize);
    const untilDestroyed = takeUntilDestroyed();
    inject(DestroyRef).onDestroy(() => this.lookedAt.stop());

    page?.hidden$.pipe(untilDestroyed).subscribe(() => this.lookedAt.stop());
    page?.shown$.pipe(untilDestroyed).subscribe(() => this.look());
    afterNextRender(() => {
      const element = this.scroller().nativeElement;
      this.zone.runOutsideAngular(() =>
        element.addEventListener('scroll', () => this.look(), { passive: true }),
      );
      size
        .of(element)
        .pipe(untilDestroyed)
        .subscribe((box) => {
          this.height = (box as { height: number }).height;
          this.first = -1;
          this.look();
        });
    });
  }

  private look(): void {
    const { scrollTop } = this.scroller().nativeElement;
    const height = this.itemHeight();
    const first = Math.floor(scrollTop / height);
    const end = Math.ceil((scrollTop + this.height) / height);
    if (first !== this.first) {
      this.first = first;
      this.fill();
    }
    const robots = this.rows().slice(first, end);
    this.lookedAt.show(robots.map(({ data }) => data.SerialNumber));
  }

  private fill(): void {
    const count = Math.ceil(this.height / this.itemHeight()) + 1 + 2 * SPARE;
    const first = Math.max(0, this.first - SPARE);
    this.cards.set(Array.from(
      { length: count },
      (_, card) => first + ((((card - first) % count) + count) % count),
    ));
  }
}
