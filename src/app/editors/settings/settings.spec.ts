/*
 * Checks what the settings component does with the configuration when it is closed. Each test
 * loads a configuration, hands one of its elements over as the modal context and creates the
 * component, then changes the record or types into a field. The expectations read the same
 * configuration object, because the settings edit it in place. The order matters: the component
 * remembers at creation whether a PIN was asked for, so the state before goes into the record
 * first and the switch is turned afterwards.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ConfigurationHandler } from '@app/config-model';
import { load } from '@app/config-model/testing/loaded';
import { ModalOpener } from '@app/controls';
import { ToastsService } from '@app/core';
import { MODAL_CONTEXT, ModalRef } from '@app/platform';
import { configurationDocuments } from '@fixtures/configuration';
import { SettingRow } from '../sections/setting-row';
import { elementsOf } from '../testing/elements';
import { SettingsComponent } from './settings';

// The handler is a singleton outside the TestBed, so Angular's own reset between tests doesn't
// empty it.
afterEach(() => ConfigurationHandler.GetInstance().ClearAll());

it.each([
  ['switched on without a PIN', false, '', false],
  ['switched on with one', false, '0042', true],
  ['on already, by a robot that keeps its PIN to itself', true, '', true],
])('the question for a PIN, %s', (_, before, PINCode, after) => {
  const { config } = load('Vantile', configurationDocuments.Vantile());
  // Must precede createComponent, which copies PINCodeActivated; set later, the old state would
  // look like the new one.
  Object.assign(config.Infos, { PINCode, PINCodeActivated: before });
  const useValue = { editMode: true, element: elementsOf(config)[0] };
  TestBed.configureTestingModule({ providers: [{ provide: MODAL_CONTEXT, useValue }] });
  const { componentInstance: settings } = TestBed.createComponent(SettingsComponent);
  config.Infos.PINCodeActivated = true;
  settings.Close();
  expect(config.Infos.PINCodeActivated).toBe(after);
});

// Columns: state before, text typed, state after, and the end of the warning's key. With 123
// refused, a switch turned on here goes back to false with noPin, while one that was on already
// stays on with oldPin.
it.each([
  ['switched on here, with a new one that is too short', false, '123', false, 'noPin'],
  ['switched on here, with the old one', false, null, true, null],
  ['on already, with a new one that is too short', true, '123', true, 'oldPin'],
  ['on already, with a new one', true, '0042', true, null],
])('the question for a stored PIN, %s', (_, before, typed, after, warning) => {
  vi.useFakeTimers();
  const { config } = load('Vantile', configurationDocuments.Vantile());
  Object.assign(config.Infos, { PINCode: '3318', PINCodeActivated: before });
  const useValue = { editMode: true, element: elementsOf(config)[0] };
  TestBed.configureTestingModule({ providers: [{ provide: MODAL_CONTEXT, useValue }] });
  const warn = vi.spyOn(TestBed.inject(ToastsService), 'WarningTranslated');
  const fixture = TestBed.createComponent(SettingsComponent);
  fixture.detectChanges();
  vi.advanceTimersByTime(1);
  // Done after the first drawing, as a person would do it; the PIN field is looked for once the
  // redraws and timers below have run.
  config.Infos.PINCodeActivated = true;
  fixture.detectChanges();
  vi.advanceTimersByTime(1000);
  fixture.detectChanges();
  if (typed) {
    const pin: HTMLInputElement = fixture.nativeElement.querySelector('input[type=password]');
    pin.value = typed;
    pin.dispatchEvent(new Event('input'));
  }
  fixture.componentInstance.Close();
  // Only 0042 is accepted and stored. The refused 123 must leave 3318 in the record.
  const PINCode = typed === '0042' ? typed : '3318';
  expect(config.Infos).toMatchObject({ PINCode, PINCodeActivated: after });
  expect(warn.mock.calls.map(([key]) => key)).toEqual(
    warning ? [`configurator.messages.${warning}`] : [],
  );
  vi.useRealTimers();
});

it('ask for no language any more once they are closed', () => {
  vi.useFakeTimers();
  const { config } = load('Vantile', configurationDocuments.Vantile());
  const useValue = { editMode: true, element: elementsOf(config)[0] };
  const modal = new ModalRef(() => {});
  TestBed.configureTestingModule({
    providers: [
      { provide: MODAL_CONTEXT, useValue },
      { provide: ModalRef, useValue: modal },
    ],
  });
  // Resolves to null, as when nothing is chosen, so even a call that came through would change no
  // language.
  const ask = vi.spyOn(TestBed.inject(ModalOpener), 'openLanguagePicker').mockResolvedValue(null);
  const { componentInstance: settings } = TestBed.createComponent(SettingsComponent);
  settings.openLanguageSelectionModal();
  modal.dismiss();
  // As long as the whole delay before the picker, so a timer that was still pending would fire
  // here.
  vi.advanceTimersByTime(250);
  expect(ask).not.toHaveBeenCalled();
  vi.useRealTimers();
});

// With 455 the longest time has to move to 456, one above the shortest. With 4555 the shortest
// ends at 600, and the longest stays at 600 too instead of going to 601.
it.each([
  ['455', 455, 456],
  ['4555', 600, 600],
])(
  'have the values beside %s give way, also when they are closed in mid-word',
  (typed, Min, Max) => {
    vi.useFakeTimers();
    const { config } = load('Vantile', configurationDocuments.Vantile());
    // Found by the end of its name. The expectation reads the first parcel, so the fixture has to
    // keep this one in front.
    const element = elementsOf(config).find(({ name }) => name.endsWith('North'));
    const useValue = { editMode: true, element };
    TestBed.configureTestingModule({ providers: [{ provide: MODAL_CONTEXT, useValue }] });
    const fixture = TestBed.createComponent(SettingsComponent);
    fixture.detectChanges();
    vi.advanceTimersByTime(1);
    const shortest: HTMLInputElement = fixture.debugElement
      .queryAll(By.directive(SettingRow))
      .find(({ componentInstance }) => componentInstance.row.row.field === 'MinCycleTime')!
      .nativeElement.querySelector('input');
    shortest.value = typed;
    shortest.dispatchEvent(new Event('input'));
    // No focusout comes before this: Close itself has to finish the typing, and it does so while
    // the neighbouring editor still exists to give way.
    fixture.componentInstance.Close();
    fixture.destroy();
    expect(config.Parcels[0]).toMatchObject({ MinCycleTime: Min, MaxCycleTime: Max });
    vi.useRealTimers();
  },
);
