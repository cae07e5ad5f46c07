/** What can go wrong. Its texts are `alarm.<name>` and `alarm.<name>.details`, its article `Alarm-<name>`. */
export interface AlarmKind {
  readonly name: string;
  /** How cycles and their history call it. */
  readonly type: string;
  /** More exactly, for some. */
  readonly subType?: string;
  readonly only?: 'mowers' | 'collectors';
  /** The robot cannot tell where it happened. */
  readonly nowhere?: true;
}

export const alarmKinds: readonly AlarmKind[] = [
  { name: 'Blocked', type: 'TaskFailureBlocked', subType: 'LeftWheel' },
  { name: 'Lifted', type: 'ErrorLifted' },
  { name: 'Slipping', type: 'TaskFailureSlipping', subType: 'Slope' },
  { name: 'OutOfField', type: 'TaskFailureOutOfField' },
  { name: 'WireSignal', type: 'ErrorNoWireSignal' },
  { name: 'StopButton', type: 'ErrorStopButton', nowhere: true },
  { name: 'Blades', type: 'ErrorCuttingHeadOverload', only: 'mowers' },
  { name: 'Basket', type: 'TaskFailureBasketJammed', only: 'collectors' },
];
