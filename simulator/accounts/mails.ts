import type { Account } from './people';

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

export const isMailKind = (word: string) => Object.hasOwn(links, word);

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
