/*
 * Drives the value editors through their inputs and buttons, as they stand alone or inside a
 * converter, a wrapper or a list. A host component holds the value, takes back what an editor
 * emits and logs it, so that tests can check both the result and the order of the messages. Time
 * is faked: pending corrections run only when a test advances the clock, and a redraw follows.
 * Editors also hear of each other through the ConfigurationHandler singleton, which is emptied
 * after each test on a page. The functions that resize lists and write values are tested at the
 * end without a page.
 */
import { Component, ChangeDetectionStrategy } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ConfigurationHandler } from '@app/config-model';
import { type Descriptor, FormFieldUnit, PropertyEditorType, type ValueContext } from '@app/model';
import { CustomTimePickerComponent } from '@app/controls';
import { EditModeToken } from '../settings/edit-mode';
import { ParameterHelper } from '../settings/parameter-helper';
import { ParameterEditorArrayComponent } from './array';
import { ParameterEditorConverterBaseComponent } from './converter';
import { resize } from './list-sizes';
import { ParameterEditorComponent } from './parameter-editor';
import { ParameterEditorWrapperBaseComponent } from './wrapper';
import { writeValue } from './write-value';

const zone = 'NavigationProfileInstance.UserParameters.GpsDefinedZones[{0}]';
const { NUMBER, SELECTOR, STRING } = PropertyEditorType;

/**
 * The given context is spread after NUMBER, so a test can name another editor. What is in the
 * second argument replaces whole properties of the descriptor, as with Type or CanEdit.
 */
const describing = (ValueContext: ValueContext, more: Partial<Descriptor> = {}): Descriptor => ({
  Type: 'Float',
  CanEdit: true,
  IsValueContextValid: true,
  ValueContext: { Editor: NUMBER, ...ValueContext },
  ...more,
});

/** A record with one value, and all that may stand around its editor. */
@Component({
  imports: [
    ParameterEditorArrayComponent,
    ParameterEditorComponent,
    ParameterEditorConverterBaseComponent,
    ParameterEditorWrapperBaseComponent,
  ],
  template: `
    @switch (kind) {
      @case ('plain') {
        <parameter-editor
          PublishId="Own"
          [Descriptor]="descriptor"
          [value]="value"
          [Masked]="masked"
          [Locked]="locked"
          [MinExternalLimit]="neighbour"
          (valueChange)="take($event)"
        />
      }
      @case ('converter') {
        <parameter-editor-converter
          #converter
          [Descriptor]="descriptor"
          [value]="value"
          (valueChange)="take($event)"
        >
          <parameter-editor
            [Descriptor]="converter.Descriptor"
            [value]="converter.convertedValue"
            (valueChange)="converter.onValueChange($event)"
          />
        </parameter-editor-converter>
      }
      @case ('wrapper') {
        <parameter-editor-wrapper
          #wrapper
          [Descriptor]="descriptor"
          [value]="value"
          (valueChange)="take($event)"
        >
          <parameter-editor
            [DescriptorModelShared]="true"
            [Descriptor]="wrapper.Descriptor"
            [value]="wrapper.Value"
            (valueChange)="wrapper.onValueChange($event)"
          />
        </parameter-editor-wrapper>
      }
      @case ('array') {
        <parameter-editor-array
          delCondition="onlyLast"
          [Descriptor]="descriptor"
          [values]="$any(value)"
          (valuesChange)="told.push([].concat($any($event)))"
        />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Host {
  /**
   * For 'none' the template has no case, so choosing it destroys the editor that was there.
   */
  kind: 'plain' | 'converter' | 'wrapper' | 'array' | 'none' = 'plain';
  descriptor!: Descriptor;
  value: unknown;
  masked = false;
  locked = false;
  /**
   * Reaches only the plain editor, as its lower limit from outside; null stands for no neighbour.
   */
  neighbour: number | null = null;
  /**
   * Messages in the order of their arrival. The array case logs a copy of the list, because the
   * list is edited in place and a shared reference would show its last state in every entry.
   */
  readonly told: unknown[] = [];

  take(value: unknown): void {
    this.value = value;
    this.told.push(value);
  }
}

describe('value editors on a page', () => {
  // Comes before any component is created, so that the timers the editors start are fake ones.
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => {
    vi.useRealTimers();
    ConfigurationHandler.GetInstance().ClearAll();
  });

  function show(settings: Partial<Host>) {
    const fixture = TestBed.createComponent(Host);
    const host = Object.assign(fixture.componentInstance, settings);
    const element: HTMLElement = fixture.nativeElement;
    // Lets due timers run first and redraws afterwards, so that what they changed is on the page
    // when it returns. The view is marked because tests set the host's properties directly, with
    // no event that Angular would notice.
    const look = (milliseconds = 0) => {
      vi.advanceTimersByTime(milliseconds);
      fixture.changeDetectorRef.markForCheck();
      fixture.detectChanges();
    };
    look();
    // The second look lets through what the editors put off until just after their first drawing.
    look(1);
    // Queries anew at every call, for a redraw can replace the inputs, as when a list grows.
    const field = (place = 0) => element.querySelectorAll('input')[place];
    const type = (text: string, place = 0) => {
      field(place).value = text;
      field(place).dispatchEvent(new Event('input'));
      look();
    };
    // Only sends the event. An input that really has the focus remains the active element of the
    // document, which one test below relies on.
    const leave = (place = 0) => {
      field(place).dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
      look();
    };
    const press = (name: string) => {
      const buttons = element.querySelectorAll<HTMLElement>(`[aria-label="${name}"]`);
      // Several editors in a list can have buttons of the same name; the last one found is
      // pressed.
      buttons[buttons.length - 1].click();
      look();
    };
    // Takes the editor away without a focusout, so whatever is still uncorrected has to be settled
    // while it is being destroyed.
    const close = () => {
      host.kind = 'none';
      look();
    };
    const picker = (): CustomTimePickerComponent =>
      fixture.debugElement.query(By.directive(CustomTimePickerComponent)).componentInstance;
    return { host, element, look, field, picker, type, leave, press, close };
  }

  const cycle = describing({ Min: 30, Max: 600, Step: 5 });

  // 62 lies between 30 and 600 and is told at once, although it is no multiple of 5. The
  // correction to 60 follows as a second message during destruction.
  it('has what was typed, corrected, when it is closed at once', () => {
    const { host, type, close } = show({ descriptor: cycle, value: 45 });
    type('62');
    close();
    expect(host.told).toEqual([62, 60]);
  });

  it('leaves a field to slow fingers, and corrects it when they have gone', () => {
    const { host, look, field, type, leave } = show({ descriptor: cycle, value: 45 });
    // 1 and 12 are below the minimum of 30, and 122 doesn't fit the step. Even 1100 ms after each
    // key the text must stand as typed; the correction to 120 waits for the focusout.
    for (const text of ['1', '12', '122']) {
      type(text);
      look(1100);
      expect(field().value).toBe(text);
    }
    expect(host.value).toBe(122);
    leave();
    expect([field().value, host.value]).toEqual(['120', 120]);
  });

  it('stays with its user while another window has the focus', () => {
    const { host, element, field, type, leave } = show({ descriptor: cycle, value: 45 });
    // An element outside the document can't take the focus, so the host is attached here and
    // removed by hand at the end.
    document.body.append(element);
    field().focus();
    type('1');
    // The field is still the active element, as when the whole window loses the focus. So the 1 is
    // left alone, and the host keeps 45 since 1 is too small to be passed on.
    leave();
    expect([field().value, host.value]).toEqual(['1', 45]);
    element.remove();
  });

  it('shows what the host has when keys and the way out come before one redraw', () => {
    const { host, look, field } = show({ descriptor: cycle, value: 45 });
    for (const text of ['46', '']) {
      // Both events come before a redraw: 46 goes to the host and is corrected to 45 again. The
      // binding then sees the same 45 as before and has no reason to write it, so the editor must
      // restore the text itself.
      field().value = text;
      for (const name of ['input', 'focusout'])
        field().dispatchEvent(new Event(name, { bubbles: true }));
      look();
      expect([field().value, host.value]).toEqual(['45', 45]);
    }
  });

  it('gives way to the value beside it when that is no longer being typed', () => {
    const descriptor = describing({ Min: 0, Max: 600, Step: 1 });
    const shortest = show({ descriptor, value: 45 });
    const longest = show({ descriptor, value: 300, neighbour: 45 });
    // Hands the shorter value to the other host as its neighbour, as a page with both rows would,
    // and does so again after each pause, since the editors react with a delay. Returns the longer
    // value and whether an alert stands beside it.
    const settle = () => {
      for (const pause of [0, 25, 250]) {
        longest.host.neighbour = shortest.host.value as number;
        longest.look(pause);
      }
      return [longest.host.value, !!longest.element.querySelector('[role=alert]')];
    };
    shortest.type('455');
    // While 455 is being typed, 300 is too small but is only marked with an alert. Shortening the
    // text to 45 therefore costs the longer value nothing.
    expect(settle()).toEqual([300, true]);
    shortest.type('45');
    shortest.leave();
    expect(settle()).toEqual([300, false]);
    shortest.type('455');
    settle();
    shortest.leave();
    // Now the typing is over, and 300 moves to 456, one step above its neighbour.
    expect(settle()).toEqual([456, false]);
    // A press on the button is complete in itself, so 456 and 457 follow without a focusout.
    shortest.press('Increase');
    expect(settle()).toEqual([457, false]);
  });

  it('heeds no limit that the robot has sent as a word', () => {
    // The cast gets a word past the type check. The result must equal that of the first test, with
    // no trace of the neighbour.
    const neighbour = 'none' as unknown as number;
    const { host, type, close } = show({ descriptor: cycle, value: 45, neighbour });
    type('62');
    close();
    expect(host.told).toEqual([62, 60]);
  });

  it('steps for no finger that was on a button when somebody called', () => {
    // Injected before the blur below, because its constructor is what begins to listen for the
    // application being left.
    const helper = TestBed.inject(ParameterHelper);
    const [button, step] = [document.createElement('button'), vi.fn()];
    const hold = (timeStamp: number) =>
      helper.onLongTouch({ pointerId: 1, timeStamp } as PointerEvent, button, step);
    // A press that began before the blur but is reported after it: its time stamp is older than
    // the moment of leaving, so it is dropped.
    const before = performance.now() - 1;
    window.dispatchEvent(new Event('blur'));
    hold(before);
    expect(step).not.toHaveBeenCalled();
    hold(performance.now() + 1);
    // The first step comes at once. Further ones would need the clock to advance by 500 ms, which
    // doesn't happen here.
    expect(step).toHaveBeenCalledOnce();
  });

  it('turns a time back to where the value beside it leaves room', () => {
    const Unit = FormFieldUnit.Minute;
    const descriptor = describing({ Editor: PropertyEditorType.TIME, Unit, Min: 0, Max: 600 });
    const { host, look, picker } = show({ descriptor, value: 90, neighbour: 60 });
    // 30 is within 0 to 600 but not above the neighbour's 60, so it becomes 61. The picker has to
    // show the corrected time as well, not the one just chosen.
    picker().OnChangedTime.emit(30);
    look(25);
    look(250);
    expect([host.value, picker().CurrentTime()?.time]).toEqual([61, 61]);
  });

  it('takes what was typed before it steps', () => {
    const { host, type, press } = show({ descriptor: cycle, value: 45 });
    type('100');
    press('Increase');
    // 100 + 5; stepping from the value before the typing would give 50.
    expect(host.value).toBe(105);
  });

  it('keeps quiet for people who may only look, and where it is locked', () => {
    // 20 is below the minimum of 30, so an editor that corrected its value on opening would send a
    // message. Nobody may change it here, hence none is expected.
    const locked = show({ descriptor: cycle, value: 20, locked: true });
    expect([locked.host.told, locked.field().disabled]).toEqual([[], true]);
    // Providers can't be changed once the test module has been used, so it has to be reset before
    // the mode is provided.
    TestBed.resetTestingModule().configureTestingModule({
      providers: [{ provide: EditModeToken, useValue: { EditMode: false } }],
    });
    const looking = show({ descriptor: cycle, value: 20 });
    expect([looking.host.told, looking.field().disabled]).toEqual([[], true]);
    const head = show({
      descriptor: describing({ Editor: PropertyEditorType.BUTTON }, { Label: 'Head' }),
      value: true,
    });
    const button = head.element.querySelector<HTMLElement>('[role=switch]')!;
    button.click();
    head.look();
    expect([head.host.told, button.ariaChecked]).toEqual([[], 'true']);
  });

  it('tells other editors its value, but no secret', () => {
    // Own is the PublishId that the plain editor has in the template. A masked value reaches its
    // host but must not be found under this key.
    const heard = () => ConfigurationHandler.GetInstance().GetEditorValue('Own')?.value;
    const pin = describing({ Editor: STRING }, { Type: 'String' });
    const secret = show({ descriptor: pin, value: '4711', masked: true });
    secret.type('0815');
    expect([heard(), secret.host.value, secret.field().type]).toEqual([
      undefined,
      '0815',
      'password',
    ]);
    show({ descriptor: cycle, value: 45 }).type('50');
    expect(heard()).toBe(50);
  });

  const angle = { Unit: FormFieldUnit.Radian, DisplayUnit: FormFieldUnit.Degree };
  const length = { Unit: FormFieldUnit.Meter, DisplayUnit: FormFieldUnit.CentiMeter };

  // Columns: name, end of the path, context, stored value, text shown, text typed, value stored
  // for it. The angles share their units, yet the path makes a difference: 0 radians shows as 0
  // for AngleStep but as 90 for AngleOffset, where typing 0 stores a quarter turn, 1.57079633.
  it.each<[string, string, ValueContext, unknown, string, string, unknown]>([
    ['an angle', 'AngleStep', { ...angle, Min: 0, Max: 3 }, 0.7853982, '45', '46', 0.80285146],
    ['a circle', 'AngleStep', { ...angle, Max: 3 }, 0, '0', '359', 6.26573201],
    ['east', 'AngleOffset', { ...angle, Min: 0, Max: 3 }, 0, '90', '0', 1.57079633],
    ['a length', 'StartOffsetMax', { ...length, Max: 10 }, 1, '100', '70', 0.7],
    ['one unit', 'Width', { Unit: FormFieldUnit.Meter, Max: 9, Step: 0.1 }, 1.2, '1.2', '2.5', 2.5],
  ])(
    'shows %s in its own unit, and finds back',
    (_, name, context, value, shown, typed, stored) => {
      const descriptor = describing({ Step: 1, ...context }, { Path: `${zone}.${name}` });
      const { host, field, type } = show({ kind: 'converter', descriptor, value });
      // Showing a converted value must not send it back; otherwise merely opening the settings
      // would change the record.
      expect([field().value, host.told]).toEqual([shown, []]);
      type(typed);
      expect(host.value).toBe(stored);
      type(shown);
      // 45 degrees converted afresh to eight decimals would be 0.78539816. The exact 0.7853982
      // must come back, so that going there and back leaves no rounding behind.
      expect(host.value).toBe(value);
    },
  );

  it('leaves an option that another value excludes, for one that remains', () => {
    const handler = ConfigurationHandler.GetInstance();
    // Each exclusion applies when its key has the value false, so publishing true for both leaves
    // every option available at first.
    for (const key of ['Uplink', 'Wifi']) handler.PublishEditorValue(key, true);
    const exclusion = (ItemRef: string, Key: string) => ({ ItemRef, Key, From: 'x', Value: false });
    const options = {
      Items: ['Mobile', 'Wifi', 'Cable'].map((name) => ({ Label: name, Value: name })),
      Exclusions: [
        exclusion('Mobile', 'Uplink'),
        exclusion('Wifi', 'Wifi'),
        exclusion('Cable', '?'),
      ],
    };
    const descriptor = describing(
      { Editor: SELECTOR, Options: options },
      { DefaultValue: 'Mobile', Type: 'String' },
    );
    const { host, element, look } = show({ kind: 'wrapper', descriptor, value: 'Mobile' });
    look(5);
    expect(host.told).toEqual([]);
    handler.PublishEditorValue('Uplink', false);
    look(5);
    handler.PublishEditorValue('Wifi', false);
    look(5);
    look();
    // Uplink turning false excludes Mobile, and Wifi is the first that remains. When that is
    // excluded too, Cable follows.
    expect(host.told).toEqual(['Wifi', 'Cable']);
    expect(element.textContent).toContain('Cable');
    // The excluded options are hidden, not removed from the descriptor's own list, so they can
    // return.
    expect(options.Items).toHaveLength(3);
  });

  it('leaves a short list as it is for those who may not change it', () => {
    // The list has one value where the only size is 2. For somebody who can edit, it would be
    // filled up on opening.
    const descriptor = describing({ Occurences: [{ Size: 2 }] }, { CanEdit: false });
    expect(show({ kind: 'array', descriptor, value: [7] }).host.value).toEqual([7]);
  });

  it('edits a list in place, in the sizes that it may have', () => {
    const sizes = [
      { Size: 2, DefaultValue: [0, 180] },
      { Size: 4, DefaultValue: [0, 90, 180, 270] },
    ];
    const descriptor = describing({ Occurences: sizes, Min: 0, Max: 359, Step: 1 });
    const { host, look, type, press, element } = show({ kind: 'array', descriptor, value: [0] });
    // The host assigns nothing in the array case, so 180 can be here only because its own list was
    // extended.
    expect(host.value).toEqual([0, 180]);
    type('45', 1);
    press('Add');
    // From two to four values: the 45 typed by hand stays, and the new places take 180 and 270
    // from the default of size 4.
    expect(host.value).toEqual([0, 45, 180, 270]);
    expect(element.querySelector('[aria-label="Add"]')).toBeNull();
    look(1);
    // Too much, and gone before it was corrected.
    type('400', 3);
    press('Delete');
    // At the smallest size.
    expect(element.querySelector('[aria-label="Delete"]')).toBeNull();
    expect(host.value).toEqual([0, 45]);
    expect(host.told).toEqual(
      [
        [0, 4],
        [0, 45],
      ].slice(1),
    );
  });
});

// A place that still has the default of the old size takes the default of the new one, and a
// changed place keeps its value. So 180 in second place becomes 90 when growing to four, while 45
// stays; and 10 stays when shrinking, while 90 becomes 180.
it.each<[number[], number, number[]]>([
  [[0, 180], 4, [0, 90, 180, 270]],
  [[0, 45], 4, [0, 45, 180, 270]],
  [[0, 90, 180, 270], 2, [0, 180]],
  [[10, 90, 180, 270], 2, [10, 180]],
])('brings %j to %i values', (values, size, expected) => {
  const Occurences = [
    { Size: 2, DefaultValue: [0, 180] },
    { Size: 4, DefaultValue: [0, 90, 180, 270] },
  ];
  resize(values, size, describing({ Occurences }));
  expect(values).toEqual(expected);
});

it('gives each place its own element of a default list, and the empty value beyond it', () => {
  const values: unknown[] = [];
  // The default arrives as text and has to be parsed. It covers two places; the third gets 0, the
  // empty value for a Float.
  resize(values, 3, describing({ Occurences: [{ Size: 3 }] }, { DefaultValue: '[5, 6]' }));
  expect(values).toEqual([5, 6, 0]);
});

// Text becomes a number for Integer, but a String keeps its leading zeros. What is no number
// leaves the old value, and false is written like other values instead of passing for a missing
// one.
it.each([
  ['Integer', '25', 25],
  ['Float', 2.5, 2.5],
  ['Float', 'abc', 'old'],
  ['String', '0042', '0042'],
  ['Boolean', false, false],
])('writes for the type %s %j as %j', (Type, value, written) => {
  const record: { field: unknown } = { field: 'old' };
  writeValue(record, 'field', value, { Type });
  expect(record.field).toBe(written);
});
