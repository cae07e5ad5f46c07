/*
 * Checks over HTTP how the cloud's copy of a configuration and the robot's own drift apart and
 * meet again. The clock is set by hand, so a transfer ends exactly when a test says so.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type Cloud, startCloud } from '../cloud';
import { Client } from '../testing/client';

let cloud: Cloud;
let client: Client;

beforeEach(async () => {
  // Only the date is faked: the server and its client still need real timers to exchange requests.
  vi.useFakeTimers({ toFake: ['Date'] });
  cloud = await startCloud({ fleet: 4 });
  client = new Client(cloud);
});
afterEach(async () => {
  vi.useRealTimers();
  await cloud.close();
});

/** Lets a transfer between cloud and robot end. */
const later = () => vi.setSystemTime(Date.now() + 6000);
const config = async (serial: string, reload = false) =>
  (await client.get(`RobotConfig/GetConfig/${serial}?reload=${reload}`)).body;
const nameIn = (answer: { Data: { NavigationProfileInstance: { UserParameters: object } } }) =>
  (answer.Data.NavigationProfileInstance.UserParameters as { RobotName: string }).RobotName;

it('gives the cloud back what the robot works with, not what never reached it', async () => {
  await client.signIn('owner');
  const save = async (name: string) => {
    const { Data } = await config('VL204518');
    Data.NavigationProfileInstance.UserParameters.RobotName = name;
    await client.post('RobotConfig/SaveConfig/VL204518', Data);
    later();
    return config('VL204518');
  };
  expect(await save('Boundary')).toMatchObject({ ConfigValidated: true });
  // Offline, the save changes the cloud's copy alone. The robot still holds "Boundary", which the
  // read further down brings back.
  await client.ask('POST', '/_robot', { serial: 'VL204518', online: false });
  const unsent = await save('Pavilion');
  expect([nameIn(unsent), unsent.ConfigValidated]).toEqual(['Pavilion', false]);
  await client.ask('POST', '/_robot', { serial: 'VL204518' });
  expect(await config('VL204518', true)).toMatchObject({ IsInProgress: true });
  // While the robot is sending, a call without reload still gets the cloud's old copy.
  expect(nameIn(await config('VL204518'))).toBe('Pavilion');
  later();
  const read = await config('VL204518');
  expect([nameIn(read), read.ConfigValidated]).toEqual(['Boundary', true]);
});

it('reads a new robot first, whoever asks for its configuration', async () => {
  await client.signIn('staff');
  // The second round meets a read under way and must get the same answer as the first.
  for (let i = 0; i < 2; i++)
    expect(await config('VL204733')).toMatchObject({ IsInProgress: true, IsError: false });
  later();
  expect(nameIn(await config('VL204733'))).toBe('Paddock');
});
