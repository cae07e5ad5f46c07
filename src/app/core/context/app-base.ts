import { Injectable, type ViewContainerRef } from '@angular/core';
import { ApplicationEnvironment } from '@app/model';
import { bus } from '../messages/bus';

export interface AppInfos {
  release: string;
  build: string;
  name: string;
  description: string;
}

/** The build record and the message bus. The root screen creates it first of all, so that the record is filled. */
@Injectable({ providedIn: 'root' })
export class AppBaseService {
  static readonly appInfos: AppInfos = { release: '', build: '', name: '', description: '' };

  /** Every live screen hears every message and acts on its own target alone. Nothing is repeated to latecomers. */
  static readonly message = bus;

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
