import { text } from '@app/core';
import { MqttPayload } from '@app/model';

const waiting = () => text('global.messages.waiting', 'Waiting');
const preparing = () => text('global.messages.preparing', 'Preparing');
const verifying = () => text('global.messages.verifying', 'Verifying');

const describe = (key: string, english: string) => () =>
  text(`robot.direct.link.gps.border.check.description.${key}.message`, english);

const waitAck = describe(
  'wait.ack',
  'The robot waits for your action before activating border verification. Please follow instructions on the robot.',
);

/** What a word of the robot means for the person beside it. */
export interface BorderStep {
  info: () => string;
  /** Without one, the last stays. */
  description?: () => string;
  /** Whether the robot moves along the border, or is about to. Without it, that stays as it was. */
  isStarted?: boolean;
}

const steps = new Map<MqttPayload, BorderStep>([
  [MqttPayload.WAITING_FOR_USER_ACK, { info: waiting, description: waitAck, isStarted: false }],
  [
    MqttPayload.WAITING_FOR_USER_ACK_AFTER_SMALL_LOOP,
    { info: waiting, description: waitAck, isStarted: false },
  ],
  [
    MqttPayload.WAITING_RTK_BASE_VALIDATED,
    { info: waiting, description: waitAck, isStarted: false },
  ],
  [
    MqttPayload.WAITING_FOR_COVER,
    {
      info: waiting,
      description: describe('wait.cover', 'You can close the cover now!'),
      isStarted: false,
    },
  ],
  [
    MqttPayload.STARTING,
    {
      info: preparing,
      description: describe('starting', 'Starts to verify gps zone...'),
      isStarted: true,
    },
  ],
  [
    MqttPayload.GOING_TO_FIRST_POINT,
    {
      info: preparing,
      description: describe('go.first', 'Seeking for gps zone starting area...'),
      isStarted: true,
    },
  ],
  [
    MqttPayload.FOLLOWING_BORDER,
    {
      info: verifying,
      description: describe('following', 'Verifying gps zone'),
      isStarted: true,
    },
  ],
  [
    MqttPayload.NO_TRUST,
    {
      info: waiting,
      description: describe('wait.for.gps', 'The robot is waiting for good gps signal!'),
      isStarted: false,
    },
  ],
  [
    MqttPayload.USER_INTERRUPTION,
    {
      info: waiting,
      description: describe('interrupt', 'Border check interrupted!'),
      isStarted: false,
    },
  ],
  [MqttPayload.NOTIFY_END, { info: waiting }],
]);

export const stepOf = (word: string): BorderStep | undefined => steps.get(word as MqttPayload);

export const isEnd = (word: string): boolean =>
  word === String(MqttPayload.TERMINATED) || word === String(MqttPayload.DONE);

/** "Fail/12" in words; null for everything else. */
export function failureIn(word: string): string | null {
  if (!word.includes('Fail/')) return null;
  const [verdict, code] = word.split('/');
  if (verdict.toLowerCase() !== 'fail' || !code) return null;
  const reason = text(`robot.direct.link.gps.border.check.failure.${code}`, code);
  return text(
    'robot.direct.link.gps.border.check.failure.message',
    'The robot cannot continue! {0}',
    reason,
  );
}

/** In percent. A zone without a border counts as one point. */
export function progressOf(points: number, left: number): number {
  const all = points || 1;
  return Math.round((Math.max(all - left, 0) / all) * 100);
}
