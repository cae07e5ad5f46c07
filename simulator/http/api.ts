import type { FastifyInstance } from 'fastify';
import type { Account } from '../accounts/people';
import type { Accounts } from '../accounts/accounts';

/** Ends a request with a status and a JSON body (a text body is mostly a translation key). */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body?: unknown,
  ) {
    super(`refused with ${status}`);
  }
}

export interface Call {
  readonly params: Record<string, string>;
  readonly query: Record<string, string | undefined>;
  readonly body: unknown;
  readonly token: string;
}

export interface SignedInCall extends Call {
  readonly account: Account;
}

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
type Answer = unknown;

/** Registers the calls under "/api": open ones, and those that need a session and perhaps a right. */
export class Api {
  constructor(
    private readonly server: FastifyInstance,
    private readonly accounts: Accounts,
  ) {}

  open(method: Method, path: string, handle: (call: Call) => Answer): void {
    this.server.route({
      method,
      url: `/api/${path}`,
      handler: async (request, reply) => {
        const answer = await handle({
          params: request.params as Record<string, string>,
          query: request.query as Record<string, string | undefined>,
          body: request.body,
          token: String(request.headers['usertoken'] ?? ''),
        });
        if (answer === undefined) return reply.code(200).send();
        return reply.type('application/json; charset=utf-8').send(JSON.stringify(answer));
      },
    });
  }

  /** `claims`: one of them is enough. */
  route(
    method: Method,
    path: string,
    handle: (call: SignedInCall) => Answer,
    ...claims: string[]
  ): void {
    this.open(method, path, (call) => {
      const account = this.accounts.byToken(call.token);
      if (!account) throw new Refusal(401, 'login.messages.sessionExpired');
      if (claims.length && !claims.some((claim) => this.accounts.hasClaim(account, claim)))
        throw new Refusal(403, 'global.messages.forbidden');
      return handle({ ...call, account });
    });
  }
}
