/*
 * Registers the routes through which tests steer the simulated world and look into it. The POST
 * routes go through `control`, which makes a record of the body, runs the action and answers 200
 * without content; a `Refusal` thrown on the way prevents that answer. `person` and `named` turn
 * words of the body into an account or an enumeration value, and refuse what they do not find. The
 * GET routes only read.
 */
import {
  NotificationCategoryType as Category,
  NotificationDisplayType as Display,
  NotificationType as Type,
  RobotStatus,
} from '@app/model';
import type { FastifyInstance } from 'fastify';
import type { Account } from '../accounts/people';
import { CommandStatus } from '../commands/commands';
import { sendJson } from '../http/api';
import { Refusal } from '../http/refusal';
import { record, text } from '../http/body';
import { alarmKinds } from '../life/alarms';
import { lookAtLink, switchLink } from '../robot-link/faults';
import type { World } from '../world';

type Body = Record<string, unknown>;

/** The value that an enumeration has for a name in the body; a misspelt name is refused. */
function named<T extends object>(names: T, body: Body, member: string): T[keyof T] {
  const name = text(body, member);
  if (!(name in names)) throw new Refusal(400, `There is no ${member} "${name}".`);
  return names[name as keyof T];
}

export function controls(server: FastifyInstance, world: World): void {
  const control = (path: string, act: (body: Body) => void) =>
    server.post(path, async (request, reply) => {
      // A request without a body counts as an empty record, so `/_reset` can be called with
      // nothing. The action is not awaited: whatever has to be done before the answer must happen
      // synchronously.
      act(record(request.body ?? {}));
      return sendJson(reply, 200, undefined);
    });

  const person = (body: Body): Account => {
    const account = world.accounts.byEmail(text(body, 'email'));
    if (!account) throw new Refusal(404, 'Nobody has this e-mail.');
    return account;
  };

  control('/_switch', (body) => world.switches.add(body));
  control('/_reset', () => world.reset());
  control('/_session', (body) => world.accounts.closeAll(body['email'] ? person(body) : undefined));
  control('/_password', (body) => {
    person(body).password = text(body, 'password');
  });

  control('/_push', (body) => {
    if (typeof body['webSockets'] === 'boolean') world.push.webSockets = body['webSockets'];
    if (body['close']) world.push.close();
    // Looked up before the text is sent, so an unknown e-mail is refused and nobody gets the text.
    // Without an e-mail the filter below lets everybody through.
    const meant = body['email'] ? person(body) : undefined;
    if (body['text']) world.push.send(text(body, 'text'), (other) => !meant || other === meant);
  });

  control('/_robot', ({ serial, command, ...state }) => {
    const robot = world.fleet.find(String(serial));
    if (!robot) throw new Refusal(404, 'No robot has this serial number.');
    // `named` wants a body and the name of a member, so the command is wrapped up again; that also
    // puts the word "command" into the refusal.
    if (command)
      world.commands.end(
        world.commands.of(robot)[0],
        named(CommandStatus, { command }, 'command') as CommandStatus,
      );
    // Only checks the name; what is stored below is the word as it came.
    if ('status' in state) named(RobotStatus, state, 'status');
    // A function, because it is asked twice: before and after the forced state is replaced.
    const isInAlarm = () => world.fleet.state(robot).status === RobotStatus.Alarm;
    const wasInAlarm = isInAlarm();
    // Replaces the earlier state and does not merge with it: {battery} after {status} lets go of
    // the status.
    robot.forced = state;
    // Only the step into alarm is told, so forcing an alarm twice notifies once. The kind follows
    // from the id: with 4 kinds, robot 6 would get index 2.
    if (isInAlarm() && !wasInAlarm)
      world.notifications.tellAlarm(robot, alarmKinds[robot.id % alarmKinds.length]);
    world.tellAbout(robot);
  });

  // The defaults stand before the spread body, so a category or display named there wins. Without
  // `rich` the content has no such member at all. A sender makes it a robot alarm, otherwise it is
  // a user communication.
  control('/_notify', (body) =>
    world.notifications.add(person(body), {
      sender: body['sender'] ? text(body, 'sender') : '',
      type: body['sender'] ? Type.ROBOT_ALARM : Type.USER_COMMUNICATION,
      category: named(Category, { category: 'Info', ...body }, 'category') as Category,
      display: named(Display, { display: 'Notification', ...body }, 'display') as Display,
      content: {
        Title: text(body, 'title'),
        TextContent: text(body, 'text'),
        ...(body['rich'] ? { RichContent: text(body, 'rich') } : {}),
      },
    }),
  );

  control('/_link', (body) => switchLink(world, body));

  server.get<{ Querystring: { match?: string } }>('/_requests', async ({ query }, reply) =>
    reply
      .type('application/json; charset=utf-8')
      .send(JSON.stringify(world.requests.list(query.match), null, 2)),
  );
  server.get<{ Querystring: { match?: string } }>('/_link', async ({ query }, reply) =>
    sendJson(reply, 200, lookAtLink(world, query.match)),
  );
  server.get('/_mails', async (_request, reply) => sendJson(reply, 200, world.mails.sent));
}
