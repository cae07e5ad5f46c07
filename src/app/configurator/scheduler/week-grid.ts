import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ApplicationContext, PlatformService, text } from '@app/core';
import { shortWeekdays } from '@app/model';
import { MeasuredSize, pictureUrl, type Size, TapDirective } from '@app/platform';
import { type AreaDay, AreaDayComponent, type DayTouch } from './area-day';

const MinZoom = 1;
const MaxZoom = 7;
const HEADER_HEIGHT = 42;
const HOURS_COLUMN_WIDTH = 42;
/** Below the last hour. */
const margin = 8;

/**
 * Seven days of 24 hours in one list that scrolls both ways, whose headers stay in sight. At the highest zoom a day is
 * as wide as the screen.
 */
@Component({
  selector: 'week-grid',
  imports: [AreaDayComponent, TapDirective],
  templateUrl: './week-grid.html',
  styleUrl: './week-grid.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.--head.px]': 'HEADER_HEIGHT',
    '[style.--side.px]': 'HOURS_COLUMN_WIDTH',
    '[style.--day.px]': 'CurrentCellWidth()',
    '[style.--hour.px]': 'CurrentCellHeight()',
    '[style.--below.px]': 'spare()',
  },
})
export class WeekGrid {
  /** The areas that are shown, for each day from Monday on. */
  readonly week = input.required<readonly (readonly AreaDay[])[]>();
  readonly dayNames = input.required<readonly string[]>();
  readonly editable = input(false);
  /** So much can be scrolled up beyond the last hour, for what lies over the lower end. */
  readonly spare = input(0);
  readonly touched = output<DayTouch>();
  readonly scrolled = output();
  readonly resized = output();
  readonly menu = output();

  protected readonly HEADER_HEIGHT = HEADER_HEIGHT;
  protected readonly HOURS_COLUMN_WIDTH = HOURS_COLUMN_WIDTH;
  protected readonly Hours = Array.from({ length: 24 }, (_, hour) => `${hour}:00`.padStart(5, '0'));
  protected readonly shortNames = shortWeekdays(
    inject(ApplicationContext).sessionInfo.LanguageCode,
  );
  protected readonly picture = pictureUrl;
  protected readonly text = text;

  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly platform = inject(PlatformService);
  /** Until it is laid out, what the screen leaves below a toolbar. */
  private readonly size = signal<Size>({
    width: this.platform.getScreenWidthDpi(),
    height: this.platform.getScreenHeightDpi() - 56,
  });
  readonly CurrentZoomFactor = signal(MinZoom);
  protected readonly CurrentVisibleDayOffset = signal(0);

  protected readonly isWidest = computed(() => this.CurrentZoomFactor() === MaxZoom);
  protected readonly CurrentCellWidth = computed(() => {
    const width = this.size().width - HOURS_COLUMN_WIDTH;
    return this.isWidest() ? width : Math.trunc((width / 7) * this.CurrentZoomFactor());
  });
  protected readonly CurrentCellHeight = computed(
    () => ((this.size().height - HEADER_HEIGHT - margin) / 24) * this.CurrentZoomFactor(),
  );
  protected readonly columnWidth = computed(
    () => this.CurrentCellWidth() / Math.max(1, this.week()[0]?.length ?? 0),
  );

  constructor() {
    inject(MeasuredSize)
      .of(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe((size) => {
        this.size.set(size);
        this.resized.emit();
      });
  }

  zoomIn(): void {
    this.zoom(Math.min(this.CurrentZoomFactor() + 1, MaxZoom));
  }

  zoomInMax(): void {
    this.zoom(MaxZoom);
  }

  zoomOut(): void {
    this.zoom(Math.max(this.CurrentZoomFactor() - 1, MinZoom));
  }

  zoomReset(): void {
    this.zoom(MinZoom);
  }

  protected onScrollOffsetByDay(days: 1 | -1): void {
    const left = (this.CurrentVisibleDayOffset() + days) * this.CurrentCellWidth();
    const still = matchMedia('(prefers-reduced-motion: reduce)').matches;
    this.scroller().nativeElement.scrollTo({ left, behavior: still ? 'instant' : 'smooth' });
  }

  protected onScroll(): void {
    const { scrollLeft } = this.scroller().nativeElement;
    this.CurrentVisibleDayOffset.set(Math.round(scrollLeft / this.CurrentCellWidth()));
    this.scrolled.emit();
  }

  /** What is in the middle stays there. */
  private zoom(factor: number): void {
    const times = factor / this.CurrentZoomFactor();
    if (times === 1) return;
    const { nativeElement: list } = this.scroller();
    const middle = (list.clientHeight - HEADER_HEIGHT) / 2;
    const top = (list.scrollTop + middle) * times - middle;
    const day = (list.scrollLeft + this.CurrentCellWidth() / 2) / this.CurrentCellWidth();
    this.CurrentZoomFactor.set(factor);
    this.resized.emit();
    // Once the new sizes are laid out.
    setTimeout(() => {
      const width = this.CurrentCellWidth();
      const left = this.isWidest() ? Math.floor(day) * width : day * width - width / 2;
      list.scrollTo({ top, left, behavior: 'instant' });
    });
  }
}
