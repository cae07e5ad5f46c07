import { StringUtils, type ToastMessage } from '@app/model';

/** What this model needs from the application around it. */
export interface Surroundings {
  /** The text of a translation key, with its parameters filled in. */
  translate(key: string, parameters?: unknown[] | null, text?: string): string;
  /** Shows a toast on the configuration screens. */
  notify(toast: ToastMessage): void;
}

/** Alone, the model speaks English and keeps its messages to itself. */
export const surroundings: Surroundings = {
  translate: (key, parameters, text) => StringUtils.Format(text ?? key, parameters),
  notify: () => {},
};

/**
 * The configuration that is being viewed or edited, for who only wants to be rid of it: until the model has been
 * loaded there is none, and nobody has to load it to find that out.
 */
export const heldConfiguration = { end: (): void => {} };

/** The shell calls this once, when the application starts. */
export function connectConfigurationModel(to: Partial<Surroundings>): void {
  Object.assign(surroundings, to);
}
