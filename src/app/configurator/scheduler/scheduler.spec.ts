/*
 * Drives the editor with made-up touches and checks what arrives in the schedule of the loaded
 * document. `open` draws the screen, unlocks the editor and returns `touch`, which plays one phase
 * of a gesture on the first area's Monday; `monday` reads that day back as words. A gesture starts
 * with 'down' and its phases must come in order. Mouse and finger differ: a mouse may drag at
 * once, a finger only a period that was selected before.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, Subject } from 'rxjs';
import { RobotConfigService } from '@app/cloud';
import { load, robotOf } from '@app/config-model/testing/loaded';
import { ApplicationContext, AppToolbarService, ToastsService, UnsavedEdits } from '@app/core';
import {
  type ConfigData,
  SchedulerMenuAction,
  type SchedulePeriod,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { MeasuredSize } from '@app/platform';
import { AreaDayComponent } from './area-day';
import { CustomSchedulerComponent } from './custom-scheduler';
import { SchedulerComponent } from './scheduler';
import type { DayTouch } from './week-touch';

/**
 * A minus marks a period that is switched off. Minutes aren't padded: 9:00 reads '9:0'.
 */
const inWords = ({ Enabled, StartHour, StartMin, EndHour, EndMin }: SchedulePeriod) =>
  `${Enabled ? '' : '-'}${StartHour}:${StartMin}-${EndHour}:${EndMin}`;
/**
 * A day without periods still has its three slots, switched off and at zero.
 */
const none = ['-0:0-0:0', '-0:0-0:0', '-0:0-0:0'];

describe('the schedule in the document', () => {
  let config: ConfigData;

  beforeEach(() => {
    // Lets a test pass seconds at once; selections and pauses hang on timers.
    vi.useFakeTimers();
    // A stream that ends without a value: no size is ever reported to the screen.
    TestBed.overrideProvider(MeasuredSize, { useValue: { of: () => EMPTY } });
    // Grants whatever right is asked for, or the editor couldn't be relied on to unlock.
    vi.spyOn(TestBed.inject(ApplicationContext), 'verifyClaim').mockReturnValue(true);
    ({ config } = load('Vantile'));
  });
  afterEach(() => vi.useRealTimers());

  function open(SelectedParcelId: number | null = null) {
    const fixture = TestBed.createComponent(SchedulerComponent);
    fixture.componentRef.setInput('Context', {
      Robot: robotOf('Vantile'),
      SelectedParcelId,
      ConfigData: config,
    });
    fixture.detectChanges();
    // Found by its class, because the tests call its methods directly.
    const editor: CustomSchedulerComponent = fixture.debugElement.query(
      ({ componentInstance }) => componentInstance instanceof CustomSchedulerComponent,
    ).componentInstance;
    // It starts locked. A test that wants it locked calls this once more.
    editor.toggleEditSchedule();
    const columns = fixture.debugElement.queryAll(
      ({ componentInstance, name }) =>
        name === 'area-day' && componentInstance instanceof AreaDayComponent,
    );
    /** On the first area's Monday. */
    const touch = (phase: DayTouch['phase'], hour: number, mouse = true) => {
      // Read at each touch, so that a gesture meets the day as it is after the last change.
      const day = (columns[0].componentInstance as AreaDayComponent).day();
      // One pixel for each minute of the day.
      const column = { left: 0, top: 0, width: 10, height: 1440 };
      editor.onTouchPeriodsContainerLayout({ phase, day, time: hour * 60, mouse, x: 5, column });
      fixture.detectChanges();
    };
    return { fixture, editor, touch };
  }

  // Goes through `config` at each call, so it sees a day whose list has been replaced.
  const monday = (area = 0) => config.Schedule.ParcelSchedules[area].Days[0].Periods.map(inWords);
  // The same message that the menu of the page sends.
  const removeAll = () =>
    RobotConfigService.SchedulerOverflowMenuAction.next(SchedulerMenuAction.CLEAR);

  it('has each change as it is made, and the last one when the screen is gone', () => {
    const { fixture, editor, touch } = open();
    expect(monday()).toEqual(['0:0-7:30', '20:0-23:59', '-0:0-0:0']);
    // 7:15 is within the last 45 minutes of 0:00-7:30, so the mouse takes the end. Dragged to
    // 10:00, it goes to 7:30 + 2:45 = 10:15.
    touch('down', 7.25);
    touch('move', 10);
    // While the drag lasts, only the box tells the new time; the document gets it with 'up'.
    expect(monday()[0]).toBe('0:0-7:30');
    expect(fixture.nativeElement.querySelector('.info').textContent).toMatch(
      /From :\s*0:00\s*To :\s*10:15/,
    );
    touch('up', 10);
    expect(monday()).toEqual(['0:0-10:15', '20:0-23:59', '-0:0-0:0']);
    touch('down', 12);
    // Held in free time, it makes an hour there. The new period stands between the others by its
    // start, and the empty slot is used up.
    touch('hold', 12);
    touch('up', 12);
    expect(monday()).toEqual(['0:0-10:15', '12:0-13:0', '20:0-23:59']);

    touch('down', 22);
    touch('hold', 22);
    touch('up', 22);
    const edits = TestBed.inject(UnsavedEdits);
    // Opening the panel is no edit yet. What the panel changes next is held back from the document
    // and counts as unsaved until the period is let go, here by the end of the screen.
    expect(edits.any).toBe(false);
    editor.setCurrentStartTimeByPicker(21 * 60);
    editor.onEnablePeriodChange(false);
    expect(monday()[2]).toBe('20:0-23:59');
    expect(edits.any).toBe(true);
    fixture.destroy();
    expect(monday()[2]).toBe('-21:0-23:59');
  });

  it('is changed by a finger only where a tap has selected a period, and not when it is taken away', () => {
    const { editor, touch } = open();
    const before = monday();
    // The same drag as with the mouse above; it would give 10:15 if it were obeyed.
    const slide = (end: DayTouch['phase']) => {
      touch('down', 7.25, false);
      touch('move', 10, false);
      touch(end, 10, false);
      return monday()[0];
    };
    const tap = () => {
      touch('down', 7.25, false);
      touch('tap', 7.25, false);
    };
    expect(slide('up')).toBe('0:0-7:30');
    tap();
    // With the period selected the finger does drag it, but 'cancel' puts it back.
    expect(slide('cancel')).toBe('0:0-7:30');
    // It would be saved with the next of that day.
    editor.onClearActionsPanel();
    expect(monday()).toEqual(before);
    tap();
    expect(slide('up')).toBe('0:0-10:15');
    // A tap after the saved drag doesn't make the period ready for another one: from 10:00 to
    // 12:00 the end would go to 12:15, but it stays.
    tap();
    touch('down', 10, false);
    touch('move', 12, false);
    touch('up', 12, false);
    expect(monday()[0]).toBe('0:0-10:15');
  });

  it('is changed by a finger only as long as the times of the period can be read', () => {
    const { editor, fixture, touch } = open();
    const monday1 = () => monday()[0];
    const put = (...steps: [DayTouch['phase'], number][]) => {
      for (const [phase, hour] of steps) touch(phase, hour, false);
    };
    const slide = () => put(['down', 7.25], ['move', 10], ['up', 10]);
    const tap = () => put(['down', 7.25], ['tap', 7.25]);
    const week = fixture.debugElement.query(({ name }) => name === 'week-grid');
    // Raised by hand on the grid's element; nothing really scrolls here.
    const scroll = () => week.triggerEventHandler('scrolled');
    // Either of them ends the selection: three seconds without a touch, or a scroll. The slide
    // after it finds nothing to drag.
    for (const end of [() => vi.advanceTimersByTime(3000), scroll]) {
      tap();
      end();
      slide();
      expect(monday1()).toBe('0:0-7:30');
    }
    tap();
    // With the finger already down, neither time nor a scroll takes the period away, and the drag
    // goes through.
    put(['down', 7.25]);
    vi.advanceTimersByTime(5000);
    scroll();
    put(['move', 10], ['up', 10]);
    expect(monday1()).toBe('0:0-10:15');
    // The panel shows them, too.
    put(['down', 9], ['hold', 9], ['up', 9]);
    // While the panel is open the selection lasts too, so the picker still has a period to change.
    vi.advanceTimersByTime(5000);
    scroll();
    editor.setCurrentEndTimeByPicker(9 * 60);
    // After this the picked end is in the document and nothing is selected: the slide that follows
    // leaves 9:00 alone.
    week.triggerEventHandler('resized');
    expect(monday1()).toBe('0:0-9:0');
    slide();
    expect(monday1()).toBe('0:0-9:0');
  });

  it('tells once that it is locked', () => {
    const { editor, touch } = open();
    const toast = vi.spyOn(TestBed.inject(ToastsService), 'AddMessage');
    // Locks it again, as `open` has unlocked it.
    editor.toggleEditSchedule();
    // Each phase meets the lock, yet one gesture brings one message.
    for (const phase of ['down', 'hold', 'up'] as const) touch(phase, 7.25, false);
    expect(toast).toHaveBeenCalledOnce();
  });

  it('has no period selected any more when another page has covered the screen', () => {
    const { fixture, editor, touch } = open();
    for (const phase of ['down', 'hold', 'up'] as const) touch(phase, 22);
    expect(fixture.nativeElement.querySelector('period-panel')).not.toBeNull();
    // Called by hand, in this order, for a screen that is covered and then shown again without
    // being destroyed.
    editor.ngOnDestroy();
    editor.ngOnInit();
    fixture.detectChanges();
    expect(fixture.nativeElement.querySelector('period-panel')).toBeNull();
    // It would have gone from the document, and stayed on the screen.
    editor.onDeletePeriod();
    fixture.destroy();
    // The delete came with nothing selected, so 20:00-23:59 is still there, also after the screen
    // has gone.
    expect(monday()).toEqual(['0:0-7:30', '20:0-23:59', '-0:0-0:0']);
  });

  it('is unlocked by its own toolbar, also when another page has covered the screen', () => {
    const toolbars = TestBed.inject(AppToolbarService);
    const toolbar = () => ({
      ActionEmitter: new Subject<ToolbarActions>(),
      currentActionIcon: ToolbarIcon.lock,
    });
    // In place before `open`, since the editor takes up the toolbar it finds when it starts.
    const own = (toolbars.Toolbar = toolbar());
    const { editor } = open();
    editor.ngOnDestroy();
    // Another page's toolbar is the current one by now; the editor must keep to its own, both for
    // the icon and for the actions.
    toolbars.Toolbar = toolbar();
    editor.ngOnInit();
    expect(own.currentActionIcon).toBe(ToolbarIcon.unlock);
    own.ActionEmitter.next(ToolbarActions.ToggleLock);
    expect(own.currentActionIcon).toBe(ToolbarIcon.lock);
  });

  it('is emptied for all areas but loops', () => {
    const toast = vi.spyOn(TestBed.inject(ToastsService), 'AddMessage');
    const [, , ring] = config.Parcels;
    // This is what sets the third area apart here: it keeps its periods below, while its
    // neighbours lose theirs.
    ring.Percentage = 0;
    // Opened for one area only, yet the removal reaches the others.
    const { touch } = open(config.Parcels[0].ParcelId);
    // A touch is still under way when everything is removed, and must not bring its period back.
    touch('down', 1);
    removeAll();
    expect([0, 1, 3, 5].map((area) => monday(area))).toEqual([none, none, none, none]);
    expect(monday(2)).toEqual(['0:0-23:59', '-0:0-0:0', '-0:0-0:0']);
    expect(toast.mock.calls.map(([{ Message }]) => Message)).toEqual([
      'The periods of all areas have been removed.',
    ]);
  });

  it('keeps the periods of an area that is switched off and on again', () => {
    const { editor, touch } = open();
    // `dataset` isn't public. An element of type `never` fits the parameter without naming its
    // type.
    const [area] = (editor as unknown as { dataset: [never] }).dataset;
    editor.onEnableParcelChange({ area, enabled: false });
    // Held where an hour would be made if the area were on; the last check shows that none has
    // been added.
    touch('down', 12);
    touch('hold', 12);
    touch('up', 12);
    expect(config.Schedule.ParcelSchedules[0].Enabled).toBe(false);
    editor.onEnableParcelChange({ area, enabled: true });
    expect(monday()).toEqual(['0:0-7:30', '20:0-23:59', '-0:0-0:0']);
  });

  it('leaves a day as the robot has sent it when somebody has only looked at it', () => {
    const [area] = config.Schedule.ParcelSchedules;
    // Out of order, and one ends where it starts: had the day been written anew in order or with
    // other ends, the comparison would show it.
    const times = ['0:0-0:0', '20:0-23:59', '8:0-8:0'];
    const sent = times.map((text, index) => {
      const [StartHour, StartMin, EndHour, EndMin] = text.split(/[:-]/).map(Number);
      return { Enabled: index > 0, StartHour, StartMin, EndHour, EndMin };
    });
    // A copy, so that a change made by the editor can't reach `sent` as well and hide itself.
    area.Days[0].Periods = structuredClone(sent);
    const { fixture, touch } = open();
    // Pressed and lifted without a move, so no drag has anything to save.
    touch('down', 22);
    touch('up', 22);
    fixture.destroy();
    expect(area.Days[0].Periods).toEqual(sent);
  });
});
