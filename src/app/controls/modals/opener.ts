import { inject, Injectable, type Type } from '@angular/core';
import { Logger, ModalSharedService, text, ToastsService } from '@app/core';
import { type LanguageInfo, LanguageUtils, ModalKey } from '@app/model';
import { Clipboard, type ModalOptions, Modals, openUrl } from '@app/platform';
import type { DateRange } from '../time/calendar-days';
import type {
  ArticleViewerModel,
  CalendarDaySelectorModel,
  ListItemPickerModel,
  ModalBaseModel,
  WebWrapperModel,
} from './models';

type Presentation = Omit<ModalOptions, 'context'>;

/** How screens open modals. Each is loaded when it is first wanted, and one of a kind is open at a time. */
@Injectable({ providedIn: 'root' })
export class ModalOpener {
  private readonly modals = inject(Modals);
  private readonly registry = inject(ModalSharedService);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);
  private readonly clipboard = inject(Clipboard);

  /**
   * The modal's result. Null when it was closed without one, when another of its kind is open, when the user has gone on
   * before it was loaded, and when it can't be shown, which the user is told.
   */
  async open<R>(
    key: ModalKey | null,
    load: () => Promise<Type<unknown>>,
    options?: ModalOptions,
  ): Promise<R | null> {
    try {
      return await this.show<R>(key, load, options);
    } catch (error) {
      this.logger.error(error, `showModal ${key}: `);
      this.toasts.GenericError();
      return null;
    }
  }

  /** A help article, a plain text, or both. The result is the label of the button that closed it. */
  openArticle(context: ArticleViewerModel, presentation?: Presentation): Promise<string | null> {
    return this.open(
      ModalKey.ArticleViewerComponent,
      () => import('./article-viewer').then((m) => m.ArticleViewerComponent),
      { ...presentation, context },
    );
  }

  /**
   * A page of another host opens in the system's browser: a frame of ours can't tell when a page refuses to be framed.
   * Where the browser doesn't open, the address can be pasted there.
   */
  async openWebPage({ url }: WebWrapperModel): Promise<void> {
    try {
      if (!/^https?:$/.test(new URL(url).protocol)) throw new Error('no address of the web');
      if (openUrl(url)) return;
      await this.clipboard.copy(url);
      this.toasts.SuccessTranslated('global.message.copyToClipboardSuccess', null, 'Copied');
    } catch (error) {
      this.logger.error(error, `openWebPage ${url}: `);
      this.toasts.GenericError();
    }
  }

  /** The position of the chosen entry: 0 is one, too. */
  openListPicker(
    context: ListItemPickerModel,
    presentation?: Presentation,
  ): Promise<number | null> {
    return this.pick(
      ModalKey.ListItemPickerComponent,
      () => import('./list-picker').then((m) => m.ListItemPickerComponent),
      { ...presentation, context: { display: 'LIST', searchable: true, ...context } },
    );
  }

  openLanguagePicker(selected?: LanguageInfo | null): Promise<LanguageInfo | null> {
    return this.pick(
      null,
      () => import('./language-picker').then((m) => m.LanguageListPickerComponent),
      { context: { selected, items: LanguageUtils.languagesInfos } },
    );
  }

  /** The new range, from the start of its first day to the end of its last. Null when it is the one given. */
  openDaySelector(
    context: CalendarDaySelectorModel,
    presentation?: Presentation,
  ): Promise<DateRange | null> {
    const title = text('range.date.selector.title', 'Date range selection');
    return this.open(
      ModalKey.CalendarDaySelectorComponent,
      () => import('./day-selector').then((m) => m.CalendarDaySelectorComponent),
      { ...presentation, context: { title, mode: 'Range', ...context } },
    );
  }

  /** For the signed-in user's own password; all of it happens in the modal. */
  async openPasswordChange(): Promise<void> {
    const title = text('profile.headers.password.change', 'Change your password');
    await this.open(
      ModalKey.UserPasswordComponent,
      () => import('./password').then((m) => m.UserPasswordComponent),
      { context: { title } },
    );
  }

  /** Any component that tells by its `Actions` when it is done; the payload that comes with it is the result. */
  openContent<R>(
    setRoot: ModalBaseModel['setRoot'],
    presentation?: Presentation,
  ): Promise<R | null> {
    return this.open(
      ModalKey.ModalBaseComponent,
      () => import('./modal-base').then((m) => m.ModalBaseComponent),
      { ...presentation, context: { setRoot } },
    );
  }

  /** One picker at a time, and none above a question. */
  private async pick<R>(...modal: Parameters<ModalOpener['open']>): Promise<R | null> {
    const { registry } = this;
    return registry.IsPopupOpened ? null : registry.popups.during(() => this.open<R>(...modal));
  }

  private async show<R>(
    key: ModalKey | null,
    load: () => Promise<Type<unknown>>,
    options?: ModalOptions,
  ): Promise<R | null> {
    const mayOpen = this.registry.expect(key);
    if (!mayOpen) return null;
    const isPlaceThere = this.modals.rememberPlace();
    let isWanted = false;
    const component = await load().finally(() => (isWanted = mayOpen()));
    return isWanted && isPlaceThere() ? this.modals.open<R>(component, options) : null;
  }
}
