import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  NgZone,
  output,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent, IonRefresher, IonRefresherContent } from '@app/platform/ionic';
import { FleetDashboardService, type FleetItemRow, type FleetListView } from '@app/cloud';
import { AppBaseService, ApplicationContext } from '@app/core';
import { ClaimKeys, type FleetRobotItem } from '@app/model';
import { MeasuredSize, PageLife } from '@app/platform';
import { cardsFrom } from './cards';
import { LookedAt } from './looked-at';
import { RobotListItemComponent } from './robot-list-item';

/** How large letters are unless somebody has set them otherwise, in pixels. */
const USUAL = 16;
/** So much higher is a row with letters of twice that size: lines wrap sooner, too. */
const GROWTH = 230;

/** Rows above and below the screen that have their cards already. */
const SPARE = 1;

/**
 * The robots below one another. However many there are, a few cards show those that are on screen: a card that leaves it
 * is filled with the next robot and moved to the other end.
 */
@Component({
  selector: 'robot-rows',
  imports: [IonContent, IonRefresher, IonRefresherContent, RobotListItemComponent],
  templateUrl: './robot-rows.html',
  styleUrl: './robot-rows.scss',
  // What the context and the fleet know isn't told otherwise.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RobotRows {
  readonly view = input.required<FleetListView>();
  /** In pixels, with letters of the usual size: two lines of the name and two of the status fit. */
  readonly itemHeight = input(164);
  /** The robot that is shown beside the list. */
  readonly shownRobot = input<FleetRobotItem | null>(null);

  readonly selected = output<FleetRobotItem>();
  /** Somebody has pulled the list down. */
  readonly pulled = output();

  protected readonly fleet = inject(FleetDashboardService);
  private readonly zone = inject(NgZone);
  private readonly page = inject(PageLife, { optional: true });
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');

  protected readonly IsColorBarPerfVisible = inject(ApplicationContext).verifyClaim(
    ClaimKeys.CanSeeColorPerfOnListRobotItem,
  );

  /** A group has a header too, which stands above the list. */
  protected readonly rows = computed(() =>
    this.view().data.filter((row): row is FleetItemRow => row.type === 'item'),
  );
  private readonly height = signal(0);
  private readonly letters = signal(USUAL);
  protected readonly rowHeight = computed(
    () => this.itemHeight() + Math.round((this.letters() / USUAL - 1) * GROWTH),
  );
  /** How many rows are above the screen, the last one perhaps in part, and how high they are. */
  private above = 0;
  private lastHeight = 0;
  /** The first row that has a card. */
  private readonly first = signal(0);
  /** The row whose card comes first for the keyboard and for screen readers. */
  private readonly start = signal(0);
  protected readonly cards = computed(() => {
    const onScreen = Math.ceil(this.height() / this.rowHeight()) + 1;
    return cardsFrom(this.first(), onScreen + 2 * SPARE, this.start()).filter(
      ({ row }) => row < this.rows().length,
    );
  });

  /** The robots' records change in place, which the bus tells. */
  protected readonly revision = signal(0);

  private readonly items = viewChildren(RobotListItemComponent);
  /** Who goes on to a robot and comes back finds the focus there, whichever card shows the robot by then. */
  private lastFocused?: FleetRobotItem;

  private leave = () => {};
  private readonly lookedAt = new LookedAt(this.fleet.LoadedSerials, (serials) =>
    this.zone.run(() => {
      this.start.set(this.first());
      this.leave = this.fleet.setLastStatusesRange(null, serials);
    }),
  );

  constructor() {
    const { page } = this;
    const size = inject(MeasuredSize);
    const destroyed = inject(DestroyRef);
    const stop = () => {
      this.lookedAt.stop();
      this.leave();
    };
    destroyed.onDestroy(stop);
    page?.hidden$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.lastFocused = this.items().find((item) => item.hasFocus)?.Robot;
      stop();
    });
    const injector = inject(Injector);
    page?.shown$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.look();
      const returnFocus = () =>
        this.items()
          .find((item) => item.Robot === this.lastFocused)
          ?.focus();
      afterNextRender(returnFocus, { injector });
    });

    AppBaseService.message.pipe(takeUntilDestroyed()).subscribe(({ action }) => {
      if (action === 'update') this.revision.update((revision) => revision + 1);
    });

    afterNextRender(() => {
      const { nativeElement: scroller } = this.scroller();
      // Outside the zone: nothing changes until another robot comes into view.
      this.zone.runOutsideAngular(() =>
        scroller.addEventListener('scroll', () => this.look(), { passive: true }),
      );
      size
        .of(scroller)
        .pipe(takeUntilDestroyed(destroyed))
        .subscribe(({ height }) => {
          const { fontSize } = getComputedStyle(document.documentElement);
          this.letters.set(parseFloat(fontSize) || USUAL);
          this.height.set(height);
          this.look();
        });
    });
    effect(() => {
      // Other criteria, other robots, and the first of them matter most. A refresh leaves the list where it is.
      if (this.view().action !== 'default') this.scroller().nativeElement.scrollTop = 0;
      untracked(() => this.look());
    });
    afterRenderEffect(() => {
      this.rowHeight();
      untracked(() => this.look());
    });
  }

  private look(): void {
    if (!this.rows().length) {
      // The browser would have to work out the layout of the new page to tell where an empty list stands.
      this.above = 0;
      this.lookedAt.show([]);
      return;
    }
    const { nativeElement: scroller } = this.scroller();
    const rowHeight = this.rowHeight();
    if (rowHeight !== this.lastHeight) {
      // A tablet that is turned has rows of another height, but shows the same robots.
      scroller.scrollTop = this.above * rowHeight;
      this.lastHeight = rowHeight;
    }
    // A list that is pulled beyond its beginning tells a negative number.
    this.above = Math.max(0, scroller.scrollTop / rowHeight);
    const top = Math.floor(this.above);
    const end = Math.ceil(this.above + this.height() / rowHeight);
    const first = Math.max(0, top - SPARE);
    if (first !== this.first()) {
      this.zone.run(() => {
        this.first.set(first);
        // The keyboard goes on to the next robot at once.
        if (scroller.contains(document.activeElement)) this.start.set(first);
      });
    }
    // Below the next page the list may still be gliding.
    if (this.page?.shown === false) return;
    const robots = this.rows().slice(top, end);
    this.lookedAt.show(robots.map(({ data }) => data.SerialNumber));
  }
}
