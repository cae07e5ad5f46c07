import { InjectionToken } from '@angular/core';

/** Whether the person may change anything at all. A host provides itself; the value editors below it obey. */
export interface EditMode {
  readonly EditMode: boolean;
}

export const EditModeToken = new InjectionToken<EditMode>('EditModeToken');
