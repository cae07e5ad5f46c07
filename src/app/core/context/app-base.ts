import { Injectable, type ViewContainerRef } from '@angular/core';
import { Subject } from 'rxjs';
import { ApplicationEnvironment, type DialogActionType, type ToastMessage } from '@app/model';

export interface AppInfos {
  release: string;
  build: string;
  name: string;
  description: string;
}

/** A dialog that the receiver of a bus message opens; the pressed label is mapped back to its `type`. */
export interface BusDialog {
  title: string;
  content: string;
  actions: { label: string; type: DialogActionType }[];
  cancelable: boolean;
}

export interface BusMessage {
  /** The bus name of a screen, or the serial number of a robot. */
  target: string;
  action?: string;
  // Sender and receiver agree on it for each target and action.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  payload?: any;
  toast?: ToastMessage;
  dialog?: BusDialog;
}

/** The build record and the message bus. The root screen creates it first of all, so that the record is filled. */
@Injectable({ providedIn: 'root' })
export class AppBaseService {
  static readonly appInfos: AppInfos = { release: '', build: '', name: '', description: '' };

  /** Every live screen hears every message and acts on its own target alone. Nothing is repeated to latecomers. */
  static readonly message = new Subject<BusMessage>();

  /** Where a screen that has no view container of its own opens its modals. */
  static rootVCRef: ViewContainerRef | null = null;

  constructor() {
    Object.assign(AppBaseService.appInfos, {
      release: '4.2.0',
      build: '10000070',
      name: ApplicationEnvironment.Name,
      description: '',
    });
  }
}
