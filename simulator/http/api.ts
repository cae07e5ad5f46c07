/*
 * Turns plain handler functions into JSON endpoints on the Fastify server. A registration through
 * `open` builds a call from the request, awaits the handler and sends its result with status 200.
 * `route` wraps its handler in a session check and hands it to `open`, so both kinds share one
 * path. Refusals are thrown and not caught here, so they pass on to the server.
 */
import type { ClaimKeys } from '@app/model';
import type { FastifyInstance, FastifyReply, HTTPMethods } from 'fastify';
import type { Account } from '../accounts/people';
import type { World } from '../world';
import { Refusal } from './refusal';

export interface Call {
  readonly params: Record<string, string>;
  readonly query: Record<string, string | undefined>;
  readonly body: unknown;
  /**
   * Empty when the request has no `usertoken` header.
   */
  readonly token: string;
}

export interface SignedInCall extends Call {
  readonly account: Account;
}

/** Answers with JSON; `undefined` is an empty answer. */
export function sendJson(reply: FastifyReply, status: number, body: unknown): FastifyReply {
  reply.code(status);
  if (body === undefined) return reply.send();
  // Stringified here so that a bare text leaves as JSON too, in quotes; Fastify sends a string as
  // it is.
  return reply.type('application/json; charset=utf-8').send(JSON.stringify(body));
}

/** Registers the calls under "/api": open ones, and those that need a session and perhaps a right. */
export class Api {
  constructor(
    private readonly server: FastifyInstance,
    private readonly world: World,
  ) {}

  open(method: HTTPMethods, path: string, handle: (call: Call) => unknown): void {
    this.server.route({
      method,
      url: `/api/${path}`,
      handler: async (request, reply) =>
        sendJson(
          reply,
          200,
          await handle({
            params: request.params as Record<string, string>,
            query: request.query as Record<string, string | undefined>,
            body: request.body,
            token: String(request.headers['usertoken'] ?? ''),
          }),
        ),
    });
  }

  /** Needs a session and, when claims are given, one of them. */
  route(
    method: HTTPMethods,
    path: string,
    handle: (call: SignedInCall) => unknown,
    ...claims: ClaimKeys[]
  ): void {
    this.open(method, path, (call) => {
      // Looked up on each call before the handler runs, so without a session the answer is 401,
      // whatever claims the route names.
      const account = this.world.accounts.byToken(call.token);
      if (!account) throw new Refusal(401, 'login.messages.sessionExpired');
      if (claims.length) this.world.accounts.demand(account, ...claims);
      return handle({ ...call, account });
    });
  }
}
