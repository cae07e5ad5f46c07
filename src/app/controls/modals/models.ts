import type { ViewContainerRef } from '@angular/core';
import type { Observable } from 'rxjs';
import type { DateValue, LanguageInfo, ToolbarActions, ToolbarIcon } from '@app/model';

// What the openers of the modals hand over.

export interface ArticleViewerModel {
  articleId?: string | null;
  /** The article may be read by people who haven't signed in. */
  publicMode?: boolean;
  /** Shown until the article brings a title of its own. */
  title?: string;
  /** Plain text below the article, or alone. */
  textContent?: string | null;
  /** False takes the cross away: then only the actions and the back button close the viewer. */
  closeable?: boolean;
  toolbarActionIcon?: ToolbarIcon;
  /** Labels of buttons; the one that is tapped is the result. */
  actions?: string[];
  /** Not shown. */
  buttonTitle?: string;
}

export interface WebWrapperModel {
  url: string;
  /** Not shown, as the page has a window of its own. */
  title?: string;
  errorMsg?: string;
}

export interface ListItemPickerModel {
  title?: string;
  subTitle?: string;
  belowTitle?: string;
  /** A list that scrolls, or a wheel. */
  display?: 'LIST' | 'PICKER';
  searchable?: boolean;
  items?: readonly unknown[];
  /** The position that is chosen at first. */
  index?: number | null;
  /** The entry that is chosen at first, when `index` names none. */
  selected?: unknown;
}

export interface LanguageListPickerModel {
  items: readonly LanguageInfo[];
  selected?: LanguageInfo | null;
  /** Not used. */
  routerPath?: string;
}

export interface CalendarDaySelectorModel {
  title?: string;
  /** "Range" for several days, "Regular" for one. */
  mode?: string;
  minDateFrom?: DateValue;
  dateFrom?: DateValue;
  dateTo?: DateValue;
  maxDateTo?: DateValue;
}

export interface UserPasswordModel {
  title?: string;
}

/** A component that closes the modal around it, with the payload as the result. */
export interface ModalContent {
  Actions: Observable<{ action: ToolbarActions; payload?: unknown }>;
}

export interface ModalBaseModel {
  /** Makes the component that the modal is to show and gives its instance. */
  setRoot(container: ViewContainerRef, host: unknown): ModalContent;
}

export interface ModalRootModel {
  routerPath?: string;
}
