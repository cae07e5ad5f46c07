import type { ConfigData, FleetRobotItem, VisualElementType } from '@app/model';

/** One element of a configuration. `data` is the configuration's own record, for it is edited in place. */
export interface EditedElement {
  type: VisualElementType;
  data: object;
  config: ConfigData;
}

export interface SettingsModel {
  /** Its picture stands beside the share of the work. */
  robot?: FleetRobotItem | null;
  /** Whether the person may change anything; others look at locked rows. */
  editMode: boolean;
  element: EditedElement;
}
