/*
 * Starts whole clouds and asks them over HTTP, as the application does. One test looks at a large
 * fleet for variety and for being the same at each start; the others take a small fleet and check
 * that different calls agree about one robot. Robots are found by their status or place in the
 * list, so these tests depend on the fixed seed of the fleet.
 */
import { DataProfile, RobotStatus } from '@app/model';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { type Cloud, startCloud } from '../cloud';
import { type Answer, Client } from '../testing/client';

type Item = Answer['body'];

/**
 * A client must sign in before it asks, and what it gets depends on who that is.
 */
const download = async (cloud: Cloud, name: string): Promise<{ client: Client; items: Item[] }> => {
  const client = new Client(cloud);
  await client.signIn(name);
  return { client, items: (await client.get('fleet2/all')).body.RobotItems };
};

it('has a fleet of every kind of robot, the same at every start', async () => {
  // Two clouds are started side by side, so that whatever differs between them cannot come from
  // the seed.
  const clouds = await Promise.all([0, 1].map(() => startCloud({ fleet: 400, speed: 0 })));
  const [{ items }, again] = await Promise.all(clouds.map((cloud) => download(cloud, 'dealer')));
  const seen = (name: string) => new Set(items.map((item) => item[name]));

  // Shows two things at once: no serial occurs twice, and the dealer sees the robots of its
  // partners too.
  expect(seen('SerialNumber').size).toBe(400);
  expect(seen('DataProfileType')).toEqual(
    new Set([DataProfile.Premium, DataProfile.Basic, DataProfile.Offline, DataProfile.PremiumPlus]),
  );
  expect(seen('RobotType')).toEqual(
    new Set(['Vantile', 'Lumbra', 'Retrivo', 'Kt500'].map((type) => `robotType.${type}`)),
  );
  // QM comes from serials of the KT family without a brand, which get the prefix QMKT.
  const brands = new Set(items.map(({ SerialNumber }) => SerialNumber.slice(0, 2)));
  for (const brand of ['VL', 'QM', 'TE', 'TS', 'MV']) expect(brands).toContain(brand);
  // Robots without a status are skipped, since undefined is no member of the enumeration; the next
  // check makes sure that there are some.
  for (const status of seen('Status')) if (status) expect(RobotStatus).toHaveProperty(status);
  for (const status of ['Work', 'Charge', 'WaitStation', 'Alarm', 'Off', undefined])
    expect(seen('Status')).toContain(status);

  // Three kinds of robot are told apart: those without a position, those with a position but never
  // seen, whose date is the "never" date, and those with a real date.
  const positions = items.map(({ Position }) => Position?.DateTime);
  expect(positions).toContain(undefined);
  expect(positions).toContain('0001-01-01T00:00:00');
  expect(items.some(({ Statistics }) => !Statistics.FirstInstallDate)).toBe(true);

  // Only values that do not hold a date are compared, because dates move with the clock.
  const what = (item: Item) => [item.SerialNumber, item.Status, item.EstimatedBatteryLevel];
  expect(again.items.map(what)).toEqual(items.map(what));
  await Promise.all(clouds.map((cloud) => cloud.close()));
});

describe('a robot', () => {
  let cloud: Cloud;
  let client: Client;
  let items: Item[];

  beforeEach(async () => {
    // Thirty robots are enough for the standstills needed below: an alarm is due at index 2 and an
    // alarm followed by switching off at index 10.
    cloud = await startCloud({ fleet: 30 });
    ({ client, items } = await download(cloud, 'dealer'));
  });
  afterEach(() => cloud.close());

  const lastCycles = async (serial: string) => {
    // Gives the day as eight digits, the form the route takes in its path.
    const day = (shift: number) =>
      new Date(Date.now() + shift * 86_400_000).toISOString().slice(0, 10).replaceAll('-', '');
    // Days are those of the account, where the next one may have begun already.
    return (await client.get(`RobotData/Cycles/${serial}/${day(-3)}/${day(2)}`)).body;
  };

  it('is refreshed only for those who see it', async () => {
    // The serial is sent in lower case and must still be found, but comes back as the robot has
    // it. The second robot exists, yet the dealer does not see it, so it is left out.
    const own = items[0].SerialNumber;
    const { body } = await client.post('RobotData/LastStatuses', [own.toLowerCase(), 'VL204518']);
    expect(body.StatusesInfo.map(({ Robot }: Item) => Robot)).toEqual([own]);
    // The body must be a list of texts; an object is refused.
    expect((await client.post('RobotData/LastStatuses', { robots: [] })).status).toBe(400);
  });

  it('takes commands from its own people, and not while it is in alarm', async () => {
    const send = (item: Item, Mode: string) =>
      client.post('RobotAction/SetMode', { RobotId: item.SerialNumber, Mode });
    // Seeing a robot is not enough to command it: it must belong to the account's own entity and
    // have a profile with a connection.
    const may = (item: Item) =>
      item.IsInCurrentUserEntity && item.DataProfileType !== DataProfile.Offline;
    const working = items.find((item) => may(item) && item.Status === 'Work');
    expect(
      (
        await send(
          items.find((item) => !item.IsInCurrentUserEntity),
          'work',
        )
      ).status,
    ).toBe(403);
    // The robot is a permitted one here, so the refusal is due to the unknown mode alone.
    expect((await send(working, 'fly')).status).toBe(422);

    await send(working, 'chargeAndStay');
    const current = () => client.get(`RobotAction/${working.SerialNumber}/current`);
    // Status 1 is a pending command. The check has to come within the first 6 seconds, before the
    // robot picks it up.
    expect((await current()).body).toMatchObject({ Status: 1, SerialNumber: working.SerialNumber });
    // Ends the command at once, where the timers would need two steps of 6 seconds. It then counts
    // as done, status 5, and the robot obeys.
    await client.ask('POST', '/_robot', { serial: working.SerialNumber, command: 'Done' });
    expect((await current()).body.Status).toBe(5);
    const { body } = await client.post('RobotData/LastStatuses', [working.SerialNumber]);
    expect(body.StatusesInfo[0].Status).toBe('GoChargeStation');
  });

  it('tells the same of its life in cycles, path and events', async () => {
    const { SerialNumber } = items.find(({ Status }) => Status === 'Work');
    const cycles = await lastCycles(SerialNumber);
    // The last cycle is still going on, so the one before it is used, whose states are complete.
    // The two must follow each other without a gap, in number and in time.
    const cycle = cycles[cycles.length - 2];
    expect(cycles[cycles.length - 1].CycleId).toBe(cycle.CycleId + 1);
    expect(cycles[cycles.length - 1].StartT).toBe(cycle.EndT);

    const { body: path } = await client.get(
      `RobotData/cycles/path/${SerialNumber}/${cycle.CycleId}`,
    );
    const { body: events } = await client.get(`History/${SerialNumber}/cycle/${cycle.CycleId}`);
    const states = cycle.SubCycles.map(({ S }: Item) => S);
    // What went on at midnight is told twice, and the cycle may have gone through one.
    const entries = events.HistoryEvents.filter(
      ({ StartEvent }: Item) => StartEvent !== 'DaySplit',
    );
    // The events must name the same states in the same order, while the path is compared as a set,
    // because many positions share one state.
    expect(entries.map(({ StateServer }: Item) => StateServer)).toEqual(states);
    expect(new Set(path.Positions.map(({ Status }: Item) => Status))).toEqual(new Set(states));
    // A cycle that the robot never had is not found, rather than answered with an empty path.
    expect((await client.get(`RobotData/cycles/path/${SerialNumber}/99999999`)).status).toBe(404);
  });

  it.each(['Alarm', 'OffAfterAlarm'])(
    'tells everywhere why a robot stands still (%s)',
    async (status) => {
      const { SerialNumber } = items.find(({ Status }) => Status === status);
      const cycles = await lastCycles(SerialNumber);
      // The last cycle is the one in which the robot came to a stand.
      const { Alarms, CycleId, SubCycles } = cycles.at(-1);
      const alarm = Alarms.at(-1);
      const states = SubCycles.map(({ S }: Item) => S);
      // Nothing may follow the last alarm but the switching off, and that only for the robot which
      // did so.
      expect(states.slice(states.lastIndexOf('Alarm'))).toEqual(
        status === 'Alarm' ? ['Alarm'] : ['Alarm', 'Off'],
      );
      const { body: events } = await client.get(`History/${SerialNumber}/cycle/${CycleId}`);
      const event = { StartEvent: alarm.Type, TimeStamp: alarm.Timestamp };
      expect(events.HistoryEvents).toContainEqual(expect.objectContaining(event));
      const { body: path } = await client.get(`RobotData/cycles/path/${SerialNumber}/${CycleId}`);
      const { body: list } = await client.get(`RobotData/Alarms2/${SerialNumber}`);
      const { body: statuses } = await client.post('RobotData/LastStatuses', [SerialNumber]);
      // The alarm's coordinates are the measure for the alarm list, the path and the last status,
      // so a robot cannot stand in one place and have its alarm in another.
      const { Latitude, Longitude } = alarm.GPSPosition;
      const place = expect.objectContaining({ Latitude, Longitude });
      expect(list.Alarms).toContainEqual(place);
      expect(path.Positions).toContainEqual(place);
      expect(statuses.StatusesInfo[0].Position).toEqual(place);
    },
  );

  it('sends and takes its configuration while the application waits', async () => {
    const path = (call: string) => `RobotConfig/${call}/${items[0].SerialNumber}`;
    const { body } = await client.get(`${path('GetConfig')}?reload=false`);
    // This robot has been read before, so its data comes without a transfer.
    expect(body).toMatchObject({ IsError: false, IsInProgress: false });
    body.Data.NavigationProfileInstance.UserParameters.RobotName = 'Pitch 9';
    expect((await client.post(path('SaveConfig'), body.Data)).body.IsInProgress).toBe(true);
    // The clock is real here, so this has to be asked within the 5 seconds that a transfer takes.
    expect((await client.get(path('GetCurrentWriteOperation'))).body.HasOperation).toBe(true);
    // The new name shows at once, while the robot is still taking the configuration: saving
    // renames it without waiting for the transfer.
    expect((await client.get(`Robot/${items[0].SerialNumber}`)).body.Name).toBe('Pitch 9');
    expect((await client.post(path('SaveConfig'), 'nonsense')).status).toBe(400);
  });
});
