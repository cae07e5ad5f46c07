import { parseArgs } from 'node:util';
import { COMMON_PASSWORD, PEOPLE } from './accounts/people';
import { startCloud } from './cloud';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '4300' },
    fleet: { type: 'string', default: '60' },
    help: { type: 'boolean', short: 'h', default: false },
  },
});

if (values.help) {
  const width = Math.max(...PEOPLE.map(({ email }) => email.length));
  console.log(`The simulated cloud and its robots.

  --port N    where it listens (4300)
  --fleet N   how many robots the dealer has (60)

Accounts, all with the password "${COMMON_PASSWORD}":
${PEOPLE.map(({ email, about }) => `  ${email.padEnd(width)}  ${about}`).join('\n')}`);
} else {
  const cloud = await startCloud({ port: Number(values.port), fleet: Number(values.fleet) });
  console.log(`The simulated cloud listens on ${cloud.url}`);
}
