import type { EditedElement } from '@app/editors';

/** What a configurator asks of the page around it. */
export type EditorRequest =
  | { page: 'settings'; payload: EditedElement }
  | { page: 'work-percentages' | 'cutting-heights' | 'json-model' };
