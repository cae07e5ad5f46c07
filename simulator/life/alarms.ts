/** What can go wrong. `key` names the help article; `type` is how cycles and history call it. */
export interface AlarmKind {
  readonly key: string;
  readonly type: string;
  readonly message: string;
  readonly details: string;
  readonly collectorsOnly?: true;
  readonly mowersOnly?: true;
}

export const alarmKinds: readonly AlarmKind[] = [
  {
    key: 'Alarm-Blocked',
    type: 'TaskFailureBlocked',
    message: 'Blocked by an obstacle',
    details:
      'The robot turned away five times within two minutes and found no way out. Clear the spot, then start it again from the keypad.',
  },
  {
    key: 'Alarm-Lifted',
    type: 'ErrorLifted',
    message: 'Lifted off the ground',
    details:
      'A lift sensor opened while the robot was working. All motors were stopped at once. Enter the PIN code on the keypad to go on.',
  },
  {
    key: 'Alarm-Slipping',
    type: 'TaskFailureSlipping',
    message: 'Wheels are slipping',
    details: '',
  },
  {
    key: 'Alarm-OutOfField',
    type: 'TaskFailureOutOfField',
    message: 'Outside its field',
    details:
      'The robot left the area by more than one metre and stopped. Bring it back inside and check the wire or the satellite position at this spot.',
  },
  {
    key: 'Alarm-WireSignal',
    type: 'ErrorNoWireSignal',
    message: 'No signal from the boundary wire',
    details: 'The wire may be cut, or its transmitter may be without power.',
  },
  {
    key: 'Alarm-StopButton',
    type: 'ErrorStopButton',
    message: 'Stop button pressed',
    details: '',
  },
  {
    key: 'Alarm-Blades',
    type: 'ErrorCuttingHeadOverload',
    message: 'Cutting head 2 is overloaded',
    details:
      'The motor drew more than 6 A for ten seconds. Long wet grass or a rope around the disc are the usual reasons.',
    mowersOnly: true,
  },
  {
    key: 'Alarm-Basket',
    type: 'TaskFailureBasketJammed',
    message: 'The ball basket is jammed',
    details: '',
    collectorsOnly: true,
  },
];
