/*
 * Starts the simulated cloud from the command line. Options are parsed and checked first, then the
 * cloud starts, and only then are the accounts, the robots still to be enrolled and the address
 * printed. Mails appear on the console while it runs. Whatever throws on the way ends in the
 * handler at the bottom, which prints a message and exits with code 1.
 */
import { parseArgs } from 'node:util';
import { COMMON_PASSWORD, people } from './accounts/people';
import { startCloud } from './cloud';
import { privateRobots } from './fleet/private-robots';

const accountTable = () => {
  // The longest address plus two spaces, so that the descriptions line up in a column.
  const width = Math.max(...people.map(({ email }) => email.length)) + 2;
  const lines = people.map(({ email, about }) => `  ${email.padEnd(width)}${about}`);
  return `Accounts, all with the password "${COMMON_PASSWORD}":\n${lines.join('\n')}`;
};

const enrolmentTable = () =>
  `Robots that nobody has enrolled yet, with their activation codes:
${privateRobots
  .filter(({ entityId }) => !entityId)
  .map(({ serial, code, site }) => `  ${serial}  ${code}  ${site.name}, ${site.customer}`)
  .join('\n')}`;

const help = () => `The simulated cloud and its robots.

  --port N          where it listens (4200)
  --fleet N         how many robots the dealer has (60; 50000 work as well)
  --speed N         how many times faster than we the robots live (1; 0 makes them stand still)
  --robot SERIAL    the robot beside which you stand: its own Wi-Fi is this machine (VL204518)
  --robot-port N    where phones and emulators reach that robot (1885; 0 for nowhere)
  --static DIR      serves the built application from this folder

${accountTable()}

${enrolmentTable()}

Mails that the cloud sends are shown here with their links. The switchboard for tests is described at
the top of simulator/switchboard/switchboard.ts.`;

async function main(): Promise<void> {
  // Numbers are declared as strings because `parseArgs` knows only strings and booleans. An
  // unknown option throws.
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '4200' },
      fleet: { type: 'string', default: '60' },
      speed: { type: 'string', default: '1' },
      robot: { type: 'string', default: 'VL204518' },
      'robot-port': { type: 'string', default: '1885' },
      static: { type: 'string' },
      help: { type: 'boolean', short: 'h', default: false },
    },
  });
  // Returns before the cloud starts, so asking for help takes no port.
  if (values.help) return console.log(help());
  const number = (name: 'port' | 'fleet' | 'speed' | 'robot-port') => {
    const value = Number(values[name]);
    // Written as a negation so that NaN fails too: "abc" becomes NaN, and `NaN < 0` would let it
    // through.
    if (!(value >= 0)) throw new Error(`--${name} needs a number, not "${values[name]}".`);
    return value;
  };
  // There are no parts of robots: 60.7 becomes 60.
  const fleet = Math.floor(number('fleet'));
  const cloud = await startCloud({
    port: number('port'),
    fleet,
    speed: number('speed'),
    robot: values.robot,
    robotPort: number('robot-port'),
    application: values.static,
    // `cloud` is read only when a mail goes out. It has no value until `startCloud` has resolved,
    // so no mail may be sent during the start.
    onMail: ({ to, subject, link }) =>
      console.log(`Mail to ${to}: ${subject}: ${cloud.url}${link}`),
  });
  console.log(
    `${accountTable()}\n\nThe dealer sees ${fleet} robots.\n\n${enrolmentTable()}\n\nOpen ${cloud.url}`,
  );
}

main().catch((error: Error & { code?: string; port?: number }) => {
  // Node puts the port on the error when it is already in use; other errors speak for themselves.
  console.error(
    error.code === 'EADDRINUSE'
      ? `Port ${error.port} is taken. Choose another one with --port.`
      : error.message,
  );
  // What had begun before would go on.
  process.exit(1);
});
