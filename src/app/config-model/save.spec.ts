/*
 * Runs saves on loaded sample configurations and checks both outcomes. A broken day must end in
 * null and a single error text, while a good save must leave the edited state untouched. The raw
 * JSON is compared by its top-level names alone.
 */
import { type ConfigData } from '@app/model';
import { load } from './testing/loaded';

describe('saving a configuration', () => {
  it('names the step that failed and gives nothing to store', () => {
    const { handler, config } = load('Vantile');
    // A missing day is not repaired: VerifyScheduleContent throws for it, and the expected text
    // shows the step names gathered on the way out.
    config.Schedule.ParcelSchedules[0].Days[0] = null as never;
    const onError = vi.fn();
    expect(handler.GetConfig(config, onError)).toBeNull();
    expect(onError).toHaveBeenCalledExactlyOnceWith({
      translated: false,
      msg: expect.stringMatching(
        /^Error: CheckAndFixConfigOnSave \nError: VerifyScheduleContent Error: Schedule of area 1/,
      ),
    });
  });

  it('leaves what is being edited as it is', () => {
    const { handler, config } = load('Lumbra');
    const state = ({ Data, Descriptors, Infos, Schedule }: ConfigData) =>
      JSON.stringify({ Data, Descriptors, Infos, Schedule });
    // Taken as text before the save, so a later change inside the same objects would show.
    const before = state(config);
    handler.GetConfig(config);
    expect(state(config)).toBe(before);
  });

  it('shows the raw document without the working parts', () => {
    const { handler, config } = load('Kt500');
    const parts = (keepInitial: boolean) =>
      Object.keys(
        JSON.parse(handler.GetConfigDataJson(config, undefined, keepInitial) as string) as object,
      );
    const short = ['Data', 'Date', 'ConfigId', 'ConfigVersionId', 'IsValidated'];
    expect(parts(false)).toEqual([...short, 'IsSupportingEmptyArray']);
    expect(parts(true)).toEqual(expect.arrayContaining(['InitialData', 'Descriptors', ...short]));
  });
});
