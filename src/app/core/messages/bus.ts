import { Subject } from 'rxjs';
import type { DialogActionType, FleetRobotItem, ToastMessage } from '@app/model';

/** A dialog that the receiver of a bus message opens; the pressed label is mapped back to its `type`. */
export interface BusDialog {
  title: string;
  content: string;
  actions: { label: string; type: DialogActionType }[];
  cancelable: boolean;
}

type Word<Target, Action, Payload = undefined> = {
  target: Target;
  action: Action;
  toast?: undefined;
  dialog?: undefined;
} & ([Payload] extends [undefined] ? { payload?: undefined } : { payload: Payload });

/** A serial number. No text, so that the compiler also finds misspelt targets where messages are heard. */
declare const serialNumber: unique symbol;
interface RobotTarget {
  readonly [serialNumber]: true;
}

/** Something that was found in a configuration, for the screen that holds it. */
interface ConfigurationReport {
  target: 'Configurator';
  action?: undefined;
  payload?: unknown;
  toast?: ToastMessage;
  dialog?: BusDialog;
}

/** All that is said on the bus: the name of a receiver, what it is to do, and with what. */
export type BusMessage =
  | Word<'alarms-list', 'open' | 'close'>
  | Word<'app-component', 'RefreshFollowingNetworkIssue'>
  | Word<'app-container', 'dismiss'>
  | Word<'app-toolbar', 'alarms', 'show' | 'hide'>
  | Word<'notifications-center', 'RefreshData' | 'MarkAllAsRed'>
  | Word<'robots-list', 'reload'>
  | Word<'translations', 'reload'>
  | Word<'widget-search', 'onFilterBy', string>
  | ConfigurationReport
  /** Sent by `announceUpdate`, heard with `isUpdateOf`. */
  | Word<RobotTarget, 'update', FleetRobotItem>;

/** `AppBaseService.message`, for who needs nothing else of it. */
export const bus = new Subject<BusMessage>();

/** Records change in place: whoever shows this robot hears of it here. */
export function announceUpdate(robot: FleetRobotItem): void {
  const target = robot.SerialNumber as unknown as RobotTarget;
  bus.next({ target, action: 'update', payload: robot });
}

export function isUpdateOf(robot: FleetRobotItem | null, message: BusMessage): boolean {
  return message.action === 'update' && message.payload === robot;
}
