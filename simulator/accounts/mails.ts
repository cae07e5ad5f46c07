import { Refusal } from '../http/api';
import type { FastifyInstance } from 'fastify';
import type { World } from '../world';
import { COMMON_PASSWORD, type Account } from './people';

export interface Mail {
  readonly to: string;
  readonly subject: string;
  /** A path of this cloud; opening it does what the mail is about. */
  readonly link: string;
}

const links = {
  activate: 'Activate your account',
  'new-password': 'Your new password',
};

/** The mails that the cloud would send. They end in a list, and on the console of whoever started it. */
export class Mails {
  readonly sent: Mail[] = [];

  constructor(private readonly deliver: (mail: Mail) => void) {}

  send(kind: keyof typeof links, account: Account, footprint: string): void {
    const mail = { to: account.email, subject: links[kind], link: `/mail/${kind}/${footprint}` };
    this.sent.push(mail);
    this.deliver(mail);
  }
}

/** What happens when somebody opens the link of a mail. */
export function mailRoutes(server: FastifyInstance, world: World): void {
  server.get<{ Params: { kind: string; footprint: string } }>(
    '/mail/:kind/:footprint',
    async ({ params }) => {
      const account = world.accounts.byFootprint(params.footprint);
      if (!account || !(params.kind in links)) throw new Refusal(404);
      if (account.state !== 'otherBrand') account.state = 'active';
      if (params.kind === 'activate') return `${account.email} can sign in now.`;
      account.password = COMMON_PASSWORD;
      return `The password of ${account.email} is "${COMMON_PASSWORD}" now.`;
    },
  );
}
