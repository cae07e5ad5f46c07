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
 * POST /_reset     Everything as at the start: robots, people, sessions, switches, log. Requests that are still held
 *                  back lose their connection.
 * GET  /_requests  ?match=... The requests received, oldest first: time, method, url, headers, body,
 *                  status, duration.
 * GET  /_mails     The mails sent: {to, subject, link}. Opening the link does what the mail is about.
 * POST /_session   {email} ends the sessions of a person, {} those of everybody: the next request
 *                  answers 401.
 * POST /_password  {email, password} changes a password behind the application's back.
 * POST /_push      {close: true} cuts the live channels; {webSockets: false} makes clients poll from now
 *                  on, true lets them have sockets again; {text, email} sends a text to a person, {text}
 *                  to everybody.
 * POST /_robot     {serial, status, battery, online, position} holds a robot in a state; what is not named
 *                  follows its life again, so {serial} frees it. `position` is {latitude, longitude} or
 *                  null for none. `command` ends the running command: "Done", "Error", "Refused",
 *                  "PickupTimeout" or "Cancelled".
 * POST /_notify    {email, title, text, rich, category, display, sender} adds a notification; category
 *                  and display are names ("Info", "Popup"), sender is a robot's serial number.
 * GET  /_link      The robot beside which one stands (its MQTT broker answers on the cloud's own port): speed of
 *                  its wheels, metres driven, place, state, how many phones are connected, and every message
 *                  received with time, client, topic and body. ?match=... is a part of their topics.
 * POST /_link      {cut: true} ends all connections, {refuse: true} lets nobody in; {stall: true} holds back
 *                  whatever is sent either way until {stall: false}; {gone: true} loses it, like a phone that
 *                  has walked away. {grant} grants subscriptions so many ms late. {retain: false}: who
 *                  subscribes does not get the last word of a state topic.
 *                  {match, delay, lose, answer} acts on the replies on topics that contain `match`: late by
 *                  `delay` ms, the next `lose` of them lost, `answer` in their place; {match} alone takes it
 *                  away. {silent: true}: the robot says nothing at all, but still obeys.
 *                  {press} whether somebody presses the button on the robot (true: now, too). {state} puts
 *                  remote control into a state; {fault: "Bumper,Lift"} stops the wheels for a while.
 *                  {border: "NoTrust"}, or "Fail/12": the running border check stands there.
 *                  {controller: "other"} gives control to a second phone, null gives it back.
 *                  {watchdog: false} keeps the last speed for ever. {trust, headingTrust} from 0 to 2 and
 *                  {heading} in degrees are what its receiver says.
 *                  {serial} goes to another robot, fresh and without these switches. {pace: 10} makes the robot
 *                  go through its states ten times as fast.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { sendJson } from '../http/api';
import type { World } from '../world';
import { controls } from './controls';
import type { LoggedRequest } from './request-log';

export function switchboard(server: FastifyInstance, world: World): void {
  const logged = new WeakMap<FastifyRequest, LoggedRequest>();

  server.addHook('onRequest', async (request) => {
    if (request.url.startsWith('/_') || request.method === 'OPTIONS') return;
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
    const isHeldTooLong = !!found.delay && !(await world.switches.hold(found.delay));
    if (found.close || isHeldTooLong) {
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

  controls(server, world);
}
