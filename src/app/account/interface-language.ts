import { inject, Injectable } from '@angular/core';
import { EmptyError, firstValueFrom, Subject, takeUntil } from 'rxjs';
import { TranslationService } from '@app/cloud';
import {
  AppBaseService,
  ApplicationContext,
  Logger,
  PlatformService,
  text,
  ToastsService,
  TranslationStoreService,
} from '@app/core';
import { type LanguageInfo, LanguageUtils } from '@app/model';

/** The language in which the application speaks, before and after signing in. */
@Injectable({ providedIn: 'root' })
export class InterfaceLanguage {
  private readonly context = inject(ApplicationContext);
  private readonly translations = inject(TranslationService);
  private readonly platform = inject(PlatformService);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);
  /** Of two changes that run at the same time, the later one counts. */
  private readonly replaced = new Subject<void>();

  /** That of the session, before the first one that of the device. */
  get current(): LanguageInfo {
    const code = this.context.sessionInfo.LanguageCode || this.platform.languageISOCode();
    return LanguageUtils.GetLanguageInfosByIso(code);
  }

  /**
   * The session takes the language over at once. False when its texts can't be had: then those of before stay. Fresh
   * ones come from the cloud even if the device has them.
   */
  async use(
    { Id, ISOCode }: LanguageInfo,
    fresh = false,
    tell: (failure: unknown) => void = () => {},
  ): Promise<boolean> {
    const { sessionInfo: session } = this.context;
    session.LanguageId = Id;
    session.LanguageCode = ISOCode;
    this.replaced.next();
    if (!fresh && TranslationStoreService.CurrentLanguageId === Id) return true;
    try {
      const change = this.translations.ChangeLanguageData(Id, fresh);
      await firstValueFrom(change.pipe(takeUntil(this.replaced)));
      AppBaseService.message.next({ target: 'translations', action: 'reload' });
      return true;
    } catch (error) {
      this.logger.debug(error as object, `InterfaceLanguage ${ISOCode}: `);
      if (!(error instanceof EmptyError)) tell(error);
      return false;
    }
  }

  /** For who has just chosen it: he waits for its texts, and learns why they don't come. */
  async choose(language: LanguageInfo): Promise<void> {
    const caption = `${text('global.messages.downloading', 'Downloading')} ${language.Name}`;
    const tell = (failure: unknown) => this.toasts.Failure(failure);
    await this.context.busy.during(caption, this.use(language, true, tell));
  }
}
