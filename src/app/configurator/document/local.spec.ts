/*
 * Drives the on-site configurator through its public members and checks what it emits. A document
 * is loaded into the shared handler first, then the robot is assigned, which makes the component
 * show that document. Outputs and the titles of open dialogs are collected along the way, so a
 * test acts, answers a dialog by its button label and compares the lists. Timers are fake, and
 * answers take effect only once pending promises have run.
 */
import { TestBed } from '@angular/core/testing';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import { ConfigurationHandler, emptyWeek, userParameters } from '@app/config-model';
import { load, robotOf } from '@app/config-model/testing/loaded';
import { ApplicationContext, DialogService } from '@app/core';
import { ClaimKeys, ConfigData } from '@app/model';
import { parameterDescriptors } from '@fixtures/configuration';
import { ConfiguratorLocalComponent } from './local';

/**
 * Must equal the fallback title in `Questions.unreadable` word for word.
 */
const unreadable = 'Error while reading configuration data';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // The handler is a singleton that outlives the TestBed, so one test's document would otherwise
  // still be there for the next.
  ConfigurationHandler.GetInstance().ClearAll();
  vi.useRealTimers();
});

/** The screen on site, with the document that the direct link has read. */
function start(prepare: (configurator: ConfiguratorLocalComponent) => void = () => undefined) {
  // Order matters here: the handler needs its document before the component gets its robot,
  // because the component on site only shows what has been read already.
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  vi.spyOn(console, 'error').mockReturnValue();
  const { handler } = load('Vantile');
  const { componentInstance: configurator } = TestBed.createComponent(ConfiguratorLocalComponent);
  const closed: unknown[] = [];
  const sent: ConfigData[] = [];
  const editors: string[] = [];
  configurator.OnCloseConfigurator.subscribe((value) => closed.push(value));
  configurator.OnChangeConfigurator.subscribe((document) => sent.push(document));
  configurator.OnOpenEditor.subscribe(({ page }) => editors.push(page));
  const dialogs = TestBed.inject(DialogService);
  let titles: (string | undefined)[] = [];
  // The list is replaced on each change of the stack, which is why `asked` is a function: a copy
  // handed out once would go stale.
  dialogs.Stack$.subscribe((stack) => (titles = stack.map(({ title }) => title)));
  // Spies have to be in place before the next line, since assigning the robot already draws the
  // document.
  prepare(configurator);
  configurator.Robot = robotOf('Vantile');
  // Each call replaces the former set of rights, so `claims()` without arguments refuses
  // everything.
  const claims = (...held: ClaimKeys[]) =>
    vi.spyOn(configurator, 'verifyClaim').mockImplementation((claim) => held.includes(claim!));
  claims(ClaimKeys.CanSaveConfiguration);
  const answer = async (label: string | null) => {
    if (label) dialogs.answer(label);
    else dialogs.cancel();
    // `Questions` acts on an answer in a `then`, so nothing has happened yet when the dialog
    // closes. Advancing by 0 ms lets those promises run.
    await vi.advanceTimersByTimeAsync(0);
  };
  return { answer, asked: () => titles, claims, closed, configurator, editors, handler, sent };
}

// Without edits, closing emits undefined at once. With edits it asks, and Quit ends in 'reload',
// so the owner of the document fetches it again.
it('hands over what it has checked, and has the robot read again when edits are dropped', async () => {
  const { answer, asked, claims, closed, configurator, sent } = start();
  configurator.Close();
  expect(closed).toEqual([undefined]);

  configurator.RobotName.Data = 'Polo field';
  configurator.SendParameters();
  expect(sent).toHaveLength(1);
  expect(sent[0].Data['NavigationProfileInstance'].UserParameters.RobotName).toBe('Polo field');
  expect(TestBed.inject(ApplicationContext).IsBusy.value).toBeFalsy();

  configurator.Close();
  expect(asked()).toEqual(['Changes Confirmation']);
  await answer('Quit');
  expect(closed).toEqual([undefined, 'reload']);

  // With no right to save, sending does nothing: the count stays at one.
  claims();
  configurator.SendParameters();
  expect(sent).toHaveLength(1);
});

it('asks before it sends a week that has been emptied, and then sends what was confirmed', async () => {
  const { answer, asked, configurator, sent } = start();
  // Empties the week in the document itself, so both sending and closing have to notice it.
  emptyWeek(configurator.configData!);
  configurator.SendParameters();
  expect(asked()).toEqual(['Changes Detected']);
  await answer('Cancel');
  expect(sent).toEqual([]);

  // By the way out, too, whose document has been made before.
  configurator.Close();
  // Save leads to the same question about the empty week, so two answers are needed before
  // anything is sent.
  await answer('Save');
  await answer('Confirm');
  expect(sent).toHaveLength(1);
  const { ParcelSchedules } = userParameters(sent[0].Data).Schedule;
  expect(ParcelSchedules.map(({ Enabled }) => Enabled)).not.toContain(true);
});

it('opens the editors for everybody: who may not edit looks at them', () => {
  const { claims, configurator, editors } = start();
  claims();
  // Initialization is run again under the refusal, so that `EditMode` reflects it.
  configurator.ngOnInit();
  expect(configurator.EditMode).toBe(false);
  configurator.OpenWorkPercentages();
  configurator.OpenCuttingHeights();
  expect(editors).toEqual(['work-percentages', 'cutting-heights']);
});

it.each([
  ['Refresh', [], true],
  ['Quit', ['reload'], false],
  [null, ['reload'], false],
])('asks what to do with a document that it cannot show: %s', async (label, ends, isShown) => {
  // The failure is thrown once only. Refresh therefore succeeds on its second attempt, while Quit
  // and a dismissed dialog both close with 'reload'.
  const { answer, asked, closed, configurator } = start((opened) => {
    vi.spyOn(opened, 'ReLoadContent').mockImplementationOnce(() => {
      throw new Error('Field 7 is missing');
    });
  });
  expect(asked()).toEqual([unreadable]);
  expect(configurator.ConfigSet).toBe(false);
  await answer(label);
  expect([closed, configurator.ConfigSet, asked()]).toEqual([ends, isShown, []]);
});

it('shows what the direct link has read anew, and nothing of what it could not read', () => {
  const { asked, configurator, handler } = start();
  const read = (Data: object) => {
    // A new object each time: the component ignores a notice when the handler still has the
    // document it is showing.
    const config = Object.assign(new ConfigData(), { Data });
    try {
      handler.SetConfig(robotOf('Vantile'), config, parameterDescriptors);
    } catch {
      // Told by who has read it.
    }
    handler.ConfigHasChanged().next();
    return config;
  };
  // Copied before the broken document takes its place in the handler.
  const good = structuredClone(handler.GetConfigData().InitialData);
  read({});
  // No dialog here, unlike a failure while drawing: the component just hides the remains.
  expect([configurator.ConfigSet, asked()]).toEqual([false, []]);
  const config = read(good);
  expect([configurator.ConfigSet, configurator.configData]).toEqual([true, config]);
});
