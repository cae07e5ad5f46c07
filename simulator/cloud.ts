import Fastify from 'fastify';
import { signInRoutes } from './accounts/sign-in';
import { configurationRoutes } from './configuration/configuration-routes';
import { fleetRoutes } from './fleet/fleet-routes';
import { Api, Refusal } from './http/api';
import { allowOtherOrigins } from './http/origins';
import { textRoutes } from './texts/text-routes';
import { World } from './world';

export interface CloudOptions {
  /** 0 or nothing: any free port. */
  readonly port?: number;
  /** How many robots the dealer has; 60 when not given. */
  readonly fleet?: number;
}

export interface Cloud {
  /** For example "http://localhost:4300", without a slash at the end. */
  readonly url: string;
  readonly port: number;
  close(): Promise<void>;
}

/** Starts a cloud with a world of its own. */
export async function startCloud(options: CloudOptions = {}): Promise<Cloud> {
  const world = new World({ fleet: options.fleet ?? 60 });
  const server = Fastify({ bodyLimit: 20_000_000, forceCloseConnections: true });

  // An empty body is no body, whatever its type says.
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body === '' ? undefined : JSON.parse(body as string));
    } catch {
      done(new Refusal(400, 'global.messages.badRequest'));
    }
  });
  server.setErrorHandler((error, _request, reply) => {
    if (!(error instanceof Refusal)) {
      console.error(error);
      return reply.code(500).send();
    }
    reply.code(error.status);
    if (error.body === undefined) return reply.send();
    return reply.type('application/json; charset=utf-8').send(JSON.stringify(error.body));
  });
  allowOtherOrigins(server);

  const api = new Api(server, world.accounts);
  signInRoutes(api, world);
  textRoutes(api);
  configurationRoutes(api);
  fleetRoutes(api, world);

  await server.listen({ port: options.port ?? 0, host: '0.0.0.0' });
  const { port } = server.server.address() as { port: number };
  return { url: `http://localhost:${port}`, port, close: () => server.close() };
}
