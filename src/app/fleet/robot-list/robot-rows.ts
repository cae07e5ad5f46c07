import {
  CdkFixedSizeVirtualScroll,
  CdkVirtualForOf,
  CdkVirtualScrollViewport,
} from '@angular/cdk/scrolling';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  NgZone,
  output,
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

/** The robots below one another. However many there are, a few cards show those that are on screen. */
@Component({
  selector: 'robot-rows',
  imports: [
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    RobotListItemComponent,
  ],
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
  private readonly viewport = viewChild.required(CdkVirtualScrollViewport);

  /** A group has a header too, which stands above the list. */
  protected readonly rows = computed(() =>
    this.view().data.filter((row): row is FleetItemRow => row.type === 'item'),
  );
  protected readonly robotOf = (_index: number, { data }: FleetItemRow) => data;
  protected readonly IsColorBarPerfVisible = inject(ApplicationContext).verifyClaim(
    ClaimKeys.CanSeeColorPerfOnListRobotItem,
  );
  protected readonly notInstalled = TranslationDirective.Translate(
    'fleet.multi.dashboard.widget.search.list.entry.not.installed',
    null,
    'Not Installed',
  );

  private readonly lookedAt = new LookedAt((serials) =>
    this.zone.run(() => this.fleet.setLastStatusesRange(null, serials)),
  );

  constructor() {
    const page = inject(PageLife, { optional: true });
    const size = inject(MeasuredSize);
    const untilDestroyed = takeUntilDestroyed<unknown>();
    inject(DestroyRef).onDestroy(() => this.lookedAt.stop());

    page?.hidden$.pipe(untilDestroyed).subscribe(() => this.lookedAt.stop());
    page?.shown$.pipe(untilDestroyed).subscribe(() => this.look());
    afterNextRender(() => {
      const viewport = this.viewport();
      viewport
        .elementScrolled()
        .pipe(untilDestroyed)
        .subscribe(() => this.look());
      size
        .of(viewport.elementRef.nativeElement)
        .pipe(untilDestroyed)
        .subscribe(() => {
          viewport.checkViewportSize();
          this.look();
        });
    });
    effect(() => {
      // Other criteria, other robots: the first of them matters most. A refresh leaves the list where it is.
      if (this.view().action !== 'default') this.viewport().scrollToOffset(0);
      this.look();
    });
  }

  private look(): void {
    const viewport = this.viewport();
    const offset = viewport.measureScrollOffset();
    const height = this.itemHeight();
    const first = Math.floor(offset / height);
    const end = Math.ceil((offset + viewport.getViewportSize()) / height);
    const robots = this.rows().slice(first, end);
    this.lookedAt.show(robots.map(({ data }) => data.SerialNumber));
  }
}
