import { once } from 'node:events';
import { createServer } from 'node:http';
import Fastify, { type FastifyInstance } from 'fastify';
import { accountRoutes } from './accounts/account-routes';
import { mailRoutes } from './accounts/mail-routes';
import type { Mail } from './accounts/mails';
import { signInRoutes } from './accounts/sign-in';
import { commandRoutes } from './commands/command-routes';
import { configurationRoutes } from './configuration/configuration-routes';
import { fleetRoutes } from './fleet/fleet-routes';
import { robotRoutes } from './fleet/robot-routes';
import { alarmRoutes } from './history/alarm-routes';
import { historyRoutes } from './history/history-routes';
import { Api, sendJson } from './http/api';
import { Refusal } from './http/refusal';
import { serveApplication } from './http/application';
import { allowOtherOrigins } from './http/origins';
import { tileRoutes } from './map/tile-routes';
import { notificationRoutes } from './notifications/notification-routes';
import { pushRoutes } from './push/push-routes';
import { switchboard } from './switchboard/switchboard';
import { articleRoutes } from './texts/article-routes';
import { textRoutes } from './texts/text-routes';
import { World } from './world';

export interface CloudOptions {
  /** Any free port when missing. */
  readonly port?: number;
  /** How many robots the dealer has; 60 when missing. */
  readonly fleet?: number;
  /** How many times faster than we the robots live; 0 makes them stand still. */
  readonly speed?: number;
  /** The serial number of the robot that answers on its own Wi-Fi; the owner's first one when missing. */
  readonly robot?: string;
  /** A second door to that robot, for phones and emulators, which expect it there; none when missing. */
  readonly robotPort?: number;
  /** The folder of the built application, to be served as well. */
  readonly application?: string;
  readonly onMail?: (mail: Mail) => void;
}

export interface Cloud {
  /** For example "http://localhost:4200", without a slash at the end. */
  readonly url: string;
  readonly port: number;
  close(): Promise<void>;
}

/** Starts a cloud with a world of its own. */
export async function startCloud(options: CloudOptions = {}): Promise<Cloud> {
  const world = new World({ fleet: 60, speed: 1, robot: 'VL204518', ...options });
  const server = Fastify({ bodyLimit: 20_000_000, forceCloseConnections: true });

  readBodies(server);
  allowOtherOrigins(server);
  switchboard(server, world);

  const api = new Api(server, world);
  signInRoutes(api, world);
  accountRoutes(api, world);
  mailRoutes(server, world);
  textRoutes(api);
  articleRoutes(api);
  fleetRoutes(api, world);
  robotRoutes(api, world);
  commandRoutes(api, world);
  alarmRoutes(api, world);
  historyRoutes(api, world);
  notificationRoutes(api, world);
  configurationRoutes(api, world);
  pushRoutes(server, world);
  tileRoutes(server);
  if (options.application) await serveApplication(server, options.application);

  if (options.robotPort) await openRobotDoor(server, world, options.robotPort);

  await server.listen({ port: options.port ?? 0, host: '0.0.0.0' });
  const { port } = server.server.address() as { port: number };
  return { url: `http://localhost:${port}`, port, close: () => server.close() };
}

async function openRobotDoor(server: FastifyInstance, world: World, port: number): Promise<void> {
  const door = createServer((_request, response) => response.writeHead(426).end());
  door.on('upgrade', (request, socket, head) => world.site.admit(request, socket, head));
  try {
    await once(door.listen(port, '0.0.0.0'), 'listening');
    server.addHook('preClose', async () => void door.close());
  } catch {
    console.warn(`Port ${port} is taken: phones and emulators cannot reach this robot.`);
  }
}

function readBodies(server: FastifyInstance): void {
  // An empty body is no body, whatever its type says.
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body === '' ? undefined : JSON.parse(body as string));
    } catch {
      done(new Refusal(400, 'global.messages.badRequest'));
    }
  });
  server.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    if (error instanceof Refusal) return sendJson(reply, error.status, error.body);
    if (error.statusCode && error.statusCode < 500)
      return sendJson(reply, error.statusCode, 'global.messages.badRequest');
    console.error(error);
    return sendJson(reply, 500, undefined);
  });
}
