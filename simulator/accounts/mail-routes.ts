/*
 * Carries out what a mail promises as soon as its link is opened, without a session: the footprint
 * in the path names the person, the kind the action.
 */
import type { FastifyInstance } from 'fastify';
import { Refusal } from '../http/refusal';
import type { World } from '../world';
import { isMailKind } from './mails';
import { COMMON_PASSWORD } from './people';

/** What happens when somebody opens the link of a mail. */
export function mailRoutes(server: FastifyInstance, world: World): void {
  server.get<{ Params: { kind: string; footprint: string } }>(
    '/mail/:kind/:footprint',
    async ({ params }) => {
      const account = world.accounts.byFootprint(params.footprint);
      if (!account || !isMailKind(params.kind)) throw new Refusal(404);
      // Holds for both kinds, so a new-password link also opens a locked account.
      if (account.state !== 'otherBrand') account.state = 'active';
      if (params.kind === 'activate') return `${account.email} can sign in now.`;
      account.password = COMMON_PASSWORD;
      return `The password of ${account.email} is "${COMMON_PASSWORD}" now.`;
    },
  );
}
