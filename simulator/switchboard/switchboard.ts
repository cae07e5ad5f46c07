/*
 * The switchboard of the simulated cloud: how tests (and curious people) make it misbehave and look
 * behind it. Every call is JSON, needs no session and is itself neither logged nor switched.
 *
 * POST /_switch    {match, delay, status, body, failures, close}
 *                  `match` is a part of "METHOD /path?query", such as "GET /api/fleet2/all". Matching
 *                  requests wait `delay` ms, then get `status` and `body`, or lose their connection
 *                  (`close`: true), or go on as usual when only a delay is given. `failures` limits
 *                  how often the switch acts (alone, it answers 500 that often). The newest matching
 *                  switch acts; {match} alone takes a switch away.
 * POST /_reset     Everything as at the start: robots, people, sessions, switches, log.
 * GET  /_requests  ?match=... The requests received, oldest first: time, method, url, headers, body,
 *                  status, duration.
 * GET  /_mails     The mails sent: {to, subject, link}. Opening the link does what the mail is about.
 * POST /_session   {email} Ends the sessions of a person; {} those of everybody. The next request
 *                  answers 401, as after the end of a session.
 * POST /_password  {email, password} Changes a password behind the application's back.
 * POST /_push      {close: true} cuts the live channels; {webSockets: false} makes clients poll instead
 *                  of using a socket (true again: a socket); {email, text} sends a text ({text} alone: to
 *                  everybody).
 * POST /_robot     {serial, status, battery, online, position, command} Sets a robot's state, which holds
 *                  until the same member is set to null (but `position`: null takes the position away).
 *                  `command` ends the running command: "Done", "Error", "Refused", "PickupTimeout" or
 *                  "Cancelled".
 * POST /_notify    {email, title, text, rich, category, display, sender} Adds a notification; category
 *                  and display are names ("Info", "Popup").
 */
import {
  NotificationCategoryType,
  NotificationDisplayType,
  NotificationType,
  RobotStatus,
} from '@app/model';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { setTimeout as wait } from 'node:timers/promises';
import type { Account } from '../accounts/people';
import { CommandStatus } from '../commands/commands';
import { Refusal, sendJson } from '../http/api';
import { record, text } from '../http/body';
import type { World } from '../world';
import type { LoggedRequest } from './request-log';

const isOwn = (url: string) => url.startsWith('/_');

export function switchboard(server: FastifyInstance, world: World): void {
  const logged = new WeakMap<FastifyRequest, LoggedRequest>();

  server.addHook('onRequest', async (request) => {
    if (isOwn(request.url) || request.method === 'OPTIONS') return;
    const { method, url, headers } = request;
    const entry = { time: Date.now(), method, url, headers: { ...headers } };
    logged.set(request, entry);
    world.requests.add(entry);
  });

  server.addHook('preHandler', async (request, reply) => {
    const entry = logged.get(request);
    if (!entry) return;
    entry.body = request.body;
    const found = world.switches.take(request.method, request.url);
    if (!found) return;
    if (found.delay) await wait(found.delay);
    if (found.close) {
      reply.hijack();
      request.raw.socket.destroy();
      return;
    }
    const answers = found.status !== undefined || found.body !== undefined;
    if (!answers && found.delay !== undefined) return;
    return sendJson(reply, found.status ?? (answers ? 200 : 500), found.body);
  });

  server.addHook('onResponse', async (request, reply) => {
    const entry = logged.get(request);
    if (!entry) return;
    entry.status = reply.statusCode;
    entry.duration = Date.now() - entry.time;
  });

  const person = (body: Record<string, unknown>): Account => {
    const account = world.accounts.byEmail(text(body, 'email'));
    if (!account) throw new Refusal(404, 'Nobody has this e-mail.');
    return account;
  };

  const control = (path: string, act: (body: Record<string, unknown>) => void) =>
    server.post(path, async (request, reply) => {
      act(record(request.body ?? {}));
      return sendJson(reply, 200, undefined);
    });

  control('/_switch', (body) => world.switches.add(body));
  control('/_reset', () => world.reset());
  control('/_session', (body) => world.accounts.closeAll(body['email'] ? person(body) : undefined));
  control('/_password', (body) => {
    person(body).password = text(body, 'password');
  });
  control('/_push', (body) => {
    if (typeof body['webSockets'] === 'boolean') world.push.webSockets = body['webSockets'];
    if (body['close']) world.push.close();
    const meant = body['email'] ? person(body) : undefined;
    if (body['text']) world.push.send(text(body, 'text'), (other) => !meant || other === meant);
  });

  control('/_robot', (body) => {
    const robot = world.fleet.find(text(body, 'serial'));
    if (!robot) throw new Refusal(404, 'No robot has this serial number.');
    for (const name of ['status', 'battery', 'online', 'position'] as const)
      if (body[name] === null && name !== 'position') delete robot.forced[name];
      else if (name in body) Object.assign(robot.forced, { [name]: body[name] });
    if (body['status'] && !(text(body, 'status') in RobotStatus))
      throw new Refusal(400, 'There is no such status.');
    if (body['command']) {
      const status = CommandStatus[text(body, 'command') as keyof typeof CommandStatus];
      world.commands.end(world.commands.of(robot)[0], status);
    }
    world.tellAbout(robot);
  });
  control('/_notify', (body) => {
    const category = String(body['category'] ?? 'Info') as keyof typeof NotificationCategoryType;
    const display = String(
      body['display'] ?? 'Notification',
    ) as keyof typeof NotificationDisplayType;
    world.notifications.add(person(body), {
      sender: String(body['sender'] ?? ''),
      type: body['sender'] ? NotificationType.ROBOT_ALARM : NotificationType.USER_COMMUNICATION,
      category: NotificationCategoryType[category],
      display: NotificationDisplayType[display],
      content: {
        Title: text(body, 'title'),
        TextContent: text(body, 'text'),
        ...(body['rich'] ? { RichContent: text(body, 'rich') } : {}),
      },
    });
  });

  server.get<{ Querystring: { match?: string } }>('/_requests', async ({ query }, reply) =>
    reply
      .type('application/json; charset=utf-8')
      .send(JSON.stringify(world.requests.list(query.match), null, 2)),
  );
  server.get('/_mails', async (_request, reply) => sendJson(reply, 200, world.mails.sent));
}
