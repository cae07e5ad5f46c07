import { MqttPayload } from '@app/model';

/** What the robot has to say on its topic of faults. */
export type FaultMessage =
  | { kind: 'nothing' }
  /** No fault, but something that ends the remote control. */
  | { kind: 'event'; word: MqttPayload.MANUALSTOP | MqttPayload.SHUTTINGDOWN }
  | { kind: 'faults'; names: string[]; isLongCollision: boolean };

const { NOFAULTS, MANUALSTOP, SHUTTINGDOWN, LONGCOLLISION } = MqttPayload;

/** Names with commas between them. */
export function readFaults(payload: string | null): FaultMessage {
  if (!payload) return { kind: 'nothing' };
  const names = payload.split(',').map((name) => name.trim());
  if (names.length === 1) {
    const word = names[0].toLowerCase();
    if (word === '' || word === NOFAULTS) return { kind: 'nothing' };
    if (word === MANUALSTOP || word === SHUTTINGDOWN) return { kind: 'event', word };
  }
  const isLongCollision = names.some(
    (name) => name.replace(/\s/g, '').toLowerCase() === LONGCOLLISION,
  );
  return { kind: 'faults', names, isLongCollision };
}
