import { ArticleViewerComponent } from './article-viewer';
import { CalendarDaySelectorComponent } from './day-selector';
import { LanguageListPickerComponent } from './language-picker';
import { ListItemPickerComponent } from './list-picker';
import { ModalBaseComponent } from './modal-base';
import { ModalRootComponent } from './modal-root';
import { UserPasswordComponent } from './password';

/** All modals of the kit, for a template that places them. Screens open them with `ModalOpener`, which loads one at a time. */
export const ModalsModule = [
  ArticleViewerComponent,
  CalendarDaySelectorComponent,
  LanguageListPickerComponent,
  ListItemPickerComponent,
  ModalBaseComponent,
  ModalRootComponent,
  UserPasswordComponent,
] as const;
