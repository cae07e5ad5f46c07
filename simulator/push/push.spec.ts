/*
 * Tests the live channel from outside, against a cloud started afresh for each test. `negotiate`
 * supplies the query with the connection token, and the `/_push` and `/_robot` requests provoke
 * the messages. One test follows a socket until its session ends, the other a client that can only
 * poll.
 */
import { WebSocket } from 'ws';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type Cloud, startCloud } from '../cloud';
import { Client } from '../testing/client';

let cloud: Cloud;
let client: Client;

beforeEach(async () => {
  cloud = await startCloud({ fleet: 4 });
  client = new Client(cloud);
  await client.signIn('owner');
});
afterEach(() => cloud.close());

const negotiate = async () => {
  const { body } = await client.ask('GET', '/signalr/negotiate?clientProtocol=2.1');
  return { ...body, query: `connectionToken=${encodeURIComponent(body.ConnectionToken)}` };
};

it('speaks over a socket: start, registration, texts', async () => {
  const { query, Url, ConnectionId, TryWebSockets } = await negotiate();
  expect(TryWebSockets).toBe(true);
  const socket = new WebSocket(`ws://localhost:${cloud.port}${Url}/connect?${query}`);
  const frames: string[] = [];
  // Listening starts before the socket opens, so the greeting frame cannot be missed.
  socket.on('message', (data) => frames.push(String(data)));
  await new Promise((resolve) => socket.on('open', resolve));
  expect((await client.ask('GET', `${Url}/start?${query}`)).body).toEqual({ Response: 'started' });
  await client.ask('POST', '/_push', { text: 'hello' });
  // The three are the greeting on connecting, the registration caused by start, and the pushed
  // text. They arrive on their own connection, hence the waiting.
  await vi.waitFor(() => expect(frames).toHaveLength(3));
  const [first, registered, message] = frames.map((frame) => JSON.parse(frame));
  expect(first.S).toBe(1);
  expect(registered.M).toEqual([{ H: 'MainHub', M: 'Registered', A: [ConnectionId] }]);
  expect(message.M[0].A[0]).toMatchObject({ Status: 'Ok', Text: 'hello' });

  // The channel ends with the session.
  const closed = new Promise((resolve) => socket.on('close', resolve));
  await client.get('authentication/logout');
  await closed;
  expect((await client.ask('GET', '/signalr/negotiate')).status).toBe(401);
});

it('keeps texts for those who poll, and holds a poll until there is one', async () => {
  // This has to precede `negotiate`, which reports the setting as it is at that moment.
  await client.ask('POST', '/_push', { webSockets: false });
  const { query, TryWebSockets } = await negotiate();
  expect(TryWebSockets).toBe(false);
  const poll = async () => {
    const { body } = await client.ask('GET', `/signalr/poll?${query}`);
    return body.M.map((message: { M: string }) => message.M);
  };
  await client.ask('GET', `/signalr/start?${query}`);
  // Start has already queued this message, so the poll returns without being held.
  expect(await poll()).toEqual(['Registered']);
  // Not awaited, since the queue is empty and nothing has happened yet. Should the robot's change
  // overtake this request, its message waits in the queue and the result is the same.
  const held = poll();
  await client.ask('POST', '/_robot', { serial: 'VL204518', status: 'Alarm' });
  expect(await held).toEqual(['Message']);
});
