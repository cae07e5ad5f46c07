/*
 * Keeps a week of area timetables on screen and turns touches, keys and panel input into changes
 * of the periods. whenShown() must run first: it builds the EditedWeek that holds the columns and
 * the selection. Touches pass through a WeekFinger, which gets this component as its TouchedWeek;
 * keys arrive in enter(), which goes on to open(). What is done to the selected period is saved
 * when another is selected or the panel is cleared, and EditedWeek then reports the day through
 * toSavePeriodsEvent.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  Output,
  signal,
  viewChild,
} from '@angular/core';
import { Subscription } from 'rxjs';
import { RobotConfigService } from '@app/cloud';
import type { ParcelInfo, ParcelPeriodInfo } from '@app/config-model';
import { AppToolbarService, NsBaseComponent, text } from '@app/core';
import {
  ClaimKeys,
  DateTimeUtils,
  RoleId,
  SchedulerMenuAction,
  Severity,
  ToastMessage,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { colorScale } from '@app/model/color-scale';
import type { AreaDay } from './area-day';
import { AreaDrawer } from './drawer';
import { type DayPeriods, EditedWeek } from './edited-week';
import { PeriodPanel } from './panel';
import { infoOf, type PeriodInfo, PeriodInfoBox } from './period-info';
import { newPeriod, PERIOD_SIZE_CREATION, stopAt, stopsOf } from './periods';
import { RoundButtons } from './round-buttons';
import type { SelectedPeriod } from './selected-period';
import { type TouchedWeek, WeekFinger } from './week-finger';
import { type Reached, WeekGrid } from './week-grid';
import type { DayTouch } from './week-touch';

/** Edits the week of one area or of all, in the records that it is given, and tells its host what has changed. */
@Component({
  selector: 'custom-scheduler',
  imports: [AreaDrawer, PeriodInfoBox, PeriodPanel, RoundButtons, WeekGrid],
  templateUrl: './custom-scheduler.html',
  styleUrl: './custom-scheduler.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class.editing]': 'ActionsPanelDisplayed' },
})
export class CustomSchedulerComponent extends NsBaseComponent implements TouchedWeek {
  @Input() dataset: ParcelInfo[] = [];
  /** Null for all areas. */
  @Input() selectedId: number | null = null;
  /** The host has numbered the periods again when it returns. */
  @Output() readonly toSavePeriodsEvent = new EventEmitter<DayPeriods>();
  @Output() readonly toSaveParcelEvent = new EventEmitter<ParcelInfo>();
  @Output() readonly clearAllPeriodsEvent = new EventEmitter<void>();

  protected EditMode = false;
  protected RDRole = false;
  protected ScheduleIsLocked = true;
  protected Days: string[] = [];
  protected ColorScale: string[] = [];
  protected Data: ParcelInfo[] = [];
  protected week!: EditedWeek;

  protected ParcelFrameIsOpened = false;
  protected ActionsPanelDisplayed = false;
  protected readonly info = signal<PeriodInfo | null>(null);

  private readonly finger = new WeekFinger(this);
  private readonly grid = viewChild.required(WeekGrid);
  private readonly buttons = viewChild(RoundButtons);
  private listeners = Subscription.EMPTY;
  private infoTimer?: ReturnType<typeof setTimeout>;
  /** The page's own. A page that covers this one later brings another. */
  private readonly toolbar = inject(AppToolbarService).Toolbar;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  override whenShown(): void {
    super.whenShown();
    this.RDRole = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]);
    this.EditMode = this.verifyClaim(ClaimKeys.CanEditMobileConfigurator);
    this.Days = DateTimeUtils.WeekDays.map(({ key, default: name }) =>
      text(key, name[0].toUpperCase() + name.slice(1)),
    );
    // One colour for each area of the whole dataset, even if a single one is shown, because
    // EditedWeek picks colours by the area's Index. The area with Index 2 of three gets the third
    // colour in both cases.
    this.ColorScale = colorScale(['#CD5C5C', '#2AEAFF', '#F6E27F'], this.dataset.length, 'lch');
    this.Data = this.dataset.filter(({ Id }) => this.selectedId === null || Id === this.selectedId);
    const tell = (day: DayPeriods) => this.toSavePeriodsEvent.emit(day);
    // Without the right to edit, EditedWeek gets null instead of a listener and then has nothing
    // to save for any day.
    this.week = new EditedWeek(this.Data, this.ColorScale, this.EditMode ? tell : null);
    this.listeners = RobotConfigService.SchedulerOverflowMenuAction.subscribe((action) => {
      if (action === SchedulerMenuAction.CLEAR) this.clearAll();
    });
    // Must follow the assignment of listeners: it adds to that subscription, and whatever is added
    // to a closed one is unsubscribed at once.
    this.setToolbar();
    this.buttons()?.showSoon();
  }

  override whenHidden(): void {
    super.whenHidden();
    this.listeners.unsubscribe();
    clearTimeout(this.infoTimer);
    // What has been turned, switched or deleted last. A page that is shown again has new columns: nothing of the old
    // ones may stay selected.
    this.onClearActionsPanel();
  }

  // The lock

  private setToolbar(): void {
    this.listeners.add(
      this.toolbar?.ActionEmitter.subscribe((action) => {
        if (action === ToolbarActions.ToggleLock) this.toggleEditSchedule();
      }),
    );
  }

  toggleEditSchedule(): void {
    this.ScheduleIsLocked = !this.ScheduleIsLocked;
    if (this.ScheduleIsLocked) this.onClearActionsPanel();
    if (this.toolbar)
      this.toolbar.currentActionIcon = this.ScheduleIsLocked
        ? ToolbarIcon.lock
        : ToolbarIcon.unlock;
  }

  private unlockToEdit(): void {
    const message = text('configurator.scheduler.unlock.to.edit', 'Unlock to edit');
    this.toast.AddMessage(new ToastMessage(message, Severity.Info, 2000));
  }

  // Fingers and keys on the week

  onTouchPeriodsContainerLayout(touch: DayTouch): void {
    this.finger.follow(touch);
  }

  /**
   * An area without a timetable is drawn with an all-day block that isn't among its recorded
   * periods, so there is nothing to drag there.
   */
  canDrag(day: AreaDay, period: ParcelPeriodInfo): boolean {
    return this.EditMode && !this.ScheduleIsLocked && day.parcel.Enabled && period.IsEnabled;
  }

  /**
   * The order matters: take() saves the previous selection and sets the new one, which
   * setCurrentInfos() reads unchecked. The panel flag must be lowered before that call too, since
   * no times are shown while the panel is open.
   */
  select(touch: DayTouch, period: ParcelPeriodInfo): void {
    this.week.take(touch.day, period);
    if (!touch.day.parcel.Enabled) this.ActionsPanelDisplayed = false;
    this.setCurrentInfos(touch);
  }

  show(touch: DayTouch, period: ParcelPeriodInfo): void {
    this.select(touch, period);
    if (this.ScheduleIsLocked) this.unlockToEdit();
  }

  protected enter({ day, time }: Reached): void {
    const { period, from, to } = stopAt(stopsOf(day.periods()), time);
    // Free time from 600 to 960 has its middle at 780. The new period is asked for half its length
    // earlier, so that it lies around 780, and the keyboard is then moved to 780, inside it.
    const middle = (from + to) / 2;
    if (this.open(day, period, middle - PERIOD_SIZE_CREATION / 2) && !period)
      this.grid().reach({ day, time: middle });
  }

  /**
   * False means that editing isn't possible here: no right to edit, locked, or an area without a
   * timetable. True doesn't promise a new period: when the day is full or the gap too narrow,
   * createNewPeriod() just shows a message.
   */
  open(day: AreaDay, period: ParcelPeriodInfo | undefined, time: number): boolean {
    if (!this.EditMode) return false;
    if (this.ScheduleIsLocked) {
      this.unlockToEdit();
      return false;
    }
    if (!day.parcel.Enabled) return false;
    if (period) {
      // Taking the same period again would save it and replace the SelectedPeriod that is in use.
      if (this.selection?.period !== period) this.week.take(day, period);
      this.makeRoom();
      this.hideInfo();
      this.ActionsPanelDisplayed = true;
      this.grid().reveal();
    } else {
      this.onClearActionsPanel();
      this.createNewPeriod(day, time);
    }
    return true;
  }

  private createNewPeriod(day: AreaDay, time: number): void {
    const made = newPeriod(day.periods(), time);
    if (made === 'full')
      this.toast.WarningTranslated('configurator.scheduler.messages.maxThreePeriodsPerDay');
    else if (made === 'narrow')
      this.toast.InfoTranslated('configurator.scheduler.messages.notEnoughSpaceForNewPeriod');
    else this.week.add(day, made);
  }

  // The selected period

  get selection(): SelectedPeriod | null {
    return this.week.selection;
  }

  get selectedDay(): DayPeriods | null {
    return this.week.selectedDay;
  }

  saveCurrentChanges(): void {
    this.week.saveSelected();
  }

  setCurrentStartTimeByPicker(minutes: number): void {
    this.selection?.startAt(minutes);
  }

  setCurrentEndTimeByPicker(minutes: number): void {
    this.selection?.endAt(minutes);
  }

  onEnablePeriodChange(enabled: boolean): void {
    this.selection?.enable(enabled);
  }

  onDeletePeriod(): void {
    this.selection?.delete();
  }

  onCloseActionsPanel(): void {
    this.onClearActionsPanel();
    this.buttons()?.showSoon();
    this.grid().focus({ preventScroll: true });
  }

  /** Saves what has been done to the selected period, and selects none. */
  onClearActionsPanel(): void {
    this.finger.letGo();
    // Has to come before select(null): it saves the day of the selection, and does nothing without
    // one.
    this.saveCurrentChanges();
    this.ActionsPanelDisplayed = false;
    this.week.select(null);
    this.hideInfo();
  }

  /**
   * Where nobody reads its times any more, nobody knows which period is selected either: a finger that is meant to scroll
   * would move it.
   */
  protected endSelection(): void {
    const isInUse = this.ActionsPanelDisplayed || this.finger.holdsSelected;
    if (this.selection && !isInUse) this.onClearActionsPanel();
  }

  /** Chosen in the menu of the page: the lock doesn't guard it. */
  private clearAll(): void {
    if (!this.EditMode) return;
    this.finger.letGo();
    this.ActionsPanelDisplayed = false;
    // Dropped without saving, unlike in onClearActionsPanel(), as the period is about to go
    // anyway.
    this.week.select(null);
    this.hideInfo();
    this.clearAllPeriodsEvent.emit();
    // After the host has heard of the clearing as a whole, this also gives each working area an
    // enabled timetable without periods and reports its days one by one. Days of areas that aren't
    // enabled would not be reported.
    this.week.clear();
  }

  // The box that tells the times while a finger covers them

  setCurrentInfos(touch: DayTouch): void {
    // A wait started by fillRoom() would otherwise end the selection whose times are being shown.
    clearTimeout(this.infoTimer);
    if (this.ActionsPanelDisplayed) return;
    const layer = this.element.getBoundingClientRect();
    this.info.set(infoOf(this.selection!.period, this.Days[touch.day.dayIndex], touch, layer));
  }

  private hideInfo(): void {
    this.info.set(null);
  }

  // The areas

  toggleParcelFrame(): void {
    if (this.ParcelFrameIsOpened) this.closeParcelFrameDrawer();
    else this.openParcelFrameDrawer();
  }

  onSwipeParcelDrawer(direction: 'left' | 'right'): void {
    if (direction === 'left') this.closeParcelFrameDrawer();
  }

  private openParcelFrameDrawer(): void {
    this.onClearActionsPanel();
    this.ParcelFrameIsOpened = true;
  }

  closeParcelFrameDrawer(): void {
    this.ParcelFrameIsOpened = false;
    this.buttons()?.showSoon();
  }

  onDisplayParcelChange(area: ParcelInfo): void {
    // The last visible area can't be hidden. With one of three shown, a tap on that one does
    // nothing, while a tap on another makes two. If the week was opened for a single area, nothing
    // is toggled.
    const shown = this.dataset.filter(({ Display }) => Display);
    if (this.selectedId !== null || (area.Display && shown.length === 1)) return;
    this.week.toggle(area);
  }

  onEnableParcelChange({ area, enabled }: { area: ParcelInfo; enabled: boolean }): void {
    if (area.Enabled === enabled) return;
    // Set before the other two steps: rebuild() reads it to choose between the area's own periods
    // and one block for the whole day.
    area.Enabled = enabled;
    this.toSaveParcelEvent.emit(area);
    this.week.rebuild(area);
  }

  // Room for fingers and for the panel

  makeRoom(): void {
    clearTimeout(this.infoTimer);
    this.buttons()?.hide();
  }

  fillRoom(pause: number): void {
    if (this.ActionsPanelDisplayed) return this.hideInfo();
    // The selection outlives the finger by this pause. makeRoom() or setCurrentInfos() cancels the
    // wait when the week is touched again.
    this.infoTimer = setTimeout(() => {
      this.endSelection();
      this.buttons()?.showSoon();
    }, pause);
  }

  /** After a turn of the device or another zoom. The panel goes, and what has made room for it comes back. */
  protected onResized(): void {
    // Lowered first, or endSelection() would take the selection to be in use and keep it.
    this.ActionsPanelDisplayed = false;
    this.endSelection();
    this.buttons()?.showSoon();
  }
}
