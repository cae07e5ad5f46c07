import type { ConfigData, VisualElementType } from '@app/model';

/** The element that the settings editor edits in place. */
export interface EditedElement {
  type: VisualElementType;
  data: object;
  config: ConfigData;
}

/** What a configurator asks of the page around it. */
export type EditorRequest =
  | { page: 'settings'; payload: EditedElement }
  | { page: 'work-percentages' | 'cutting-heights' | 'json-model' };
