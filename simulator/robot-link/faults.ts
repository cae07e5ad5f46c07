/*
 * Turns the names in a request body into switches on the robot of the current site, and gives back
 * a picture of that robot and its messages. Unknown names are refused before anything changes;
 * then the switches run in the order of the body, each checking its own value. A value refused
 * halfway therefore leaves the switches before it in force.
 */
import { Refusal } from '../http/refusal';
import { number, text } from '../http/body';
import type { World } from '../world';
import type { RobotOnSite } from './robot-on-site';

type Body = Record<string, unknown>;
type Fault = (site: RobotOnSite, value: unknown, body: Body) => void;

/**
 * A string such as "true" or a number is refused, not converted.
 */
const yes = (value: unknown): boolean => {
  if (typeof value !== 'boolean') throw new Refusal(400, 'This is switched with true and false.');
  return value;
};
const amount = (value: unknown) => number({ value }, 'value');
const word = (value: unknown) => text({ value }, 'value');

/** By their names in the body; the switchboard's description tells what each does. */
const faults: Record<string, Fault> = {
  cut: ({ broker }) => broker.cut(),
  refuse: ({ broker }, value) => (broker.refuses = yes(value)),
  // `stall` and `gone` set the same air, so the later one in a body wins.
  stall: ({ broker }, value) => broker.setAir(yes(value) ? 'held' : 'open'),
  gone: ({ broker }, value) => broker.setAir(yes(value) ? 'lost' : 'open'),
  grant: ({ broker }, value) => (broker.grantsAfter = amount(value)),
  retain: ({ broker }, value) => (broker.remembersStates = yes(value)),
  // `Requests` uses the first entry whose `match` fits, so the newest goes in front and an older
  // one with the same text is dropped. { match: 'status', lose: 1 } makes an entry with two keys,
  // which is kept; { match: 'status' } makes one with a single key, which only removes the older.
  match: ({ requests }, value, { delay, lose, ...more }) => {
    const match = word(value);
    const others = requests.instead.filter((other) => other.match !== match);
    const fault = {
      match,
      ...(delay === undefined ? {} : { delay: amount(delay) }),
      ...(lose === undefined ? {} : { lose: amount(lose) }),
      ...('answer' in more ? { answer: more['answer'] } : {}),
    };
    requests.instead = Object.keys(fault).length > 1 ? [fault, ...others] : others;
  },
  silent: (site, value) => (site.isSilent = yes(value)),
  pace: ({ timers }, value) => (timers.pace = amount(value) || 1),
  watchdog: ({ wheels }, value) => (wheels.watchdog = yes(value)),
  controller: ({ remoteControl }, value) => remoteControl.lend(value === null ? null : word(value)),
  state: ({ remoteControl }, value) => remoteControl.become(word(value)),
  fault: ({ remoteControl }, value) => remoteControl.fail(word(value)),
  border: ({ borderCheck }, value) => borderCheck.halt(word(value)),
  // True also presses at once, for a robot that already waits.
  press: ({ remoteControl }, value) => {
    remoteControl.isPressed = yes(value);
    if (value) remoteControl.press();
  },
  trust: ({ trust }, value) => (trust.position = amount(value)),
  headingTrust: ({ trust }, value) => (trust.heading = amount(value)),
  heading: ({ wheels }, value) => (wheels.heading = amount(value)),
};

/**
 * These have no entry in `faults`: `match` reads them from the body, and the loop in `switchLink`
 * passes over them.
 */
const belongToMatch = ['delay', 'lose', 'answer'];

export function switchLink(world: World, { serial, ...body }: Body): void {
  const unknown = Object.keys(body).find(
    (name) => !Object.hasOwn(faults, name) && !('match' in body && belongToMatch.includes(name)),
  );
  if (unknown) throw new Refusal(400, `The robot has no switch "${unknown}".`);
  // Must come before the switches, which act on whatever `world.site` is by then.
  if (serial !== undefined) world.visit(word(serial));
  for (const [name, value] of Object.entries(body)) faults[name]?.(world.site, value, body);
}

/** What the robot does now, and what phones have sent it. */
export function lookAtLink({ site }: World, topic?: string) {
  const { wheels, remoteControl } = site;
  return {
    serial: site.robot.serial,
    phones: site.broker.phones,
    state: remoteControl.state,
    speed: { left: wheels.left, right: wheels.right },
    distance: wheels.distance,
    position: wheels.position,
    heading: wheels.heading,
    messages: site.log.list(topic),
  };
}

export type LinkView = ReturnType<typeof lookAtLink>;
