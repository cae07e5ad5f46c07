import { inject, Injectable } from '@angular/core';
import { firstValueFrom, forkJoin, take, tap } from 'rxjs';
import {
  CommonService,
  type UserSettingsDTO,
  UserSettingsService,
  UsersService,
  type UserTitle,
} from '@app/cloud';
import { ApplicationContext, NetworkDown, StorageService } from '@app/core';
import { type LanguageInfo, LanguageUtils } from '@app/model';
import { InterfaceLanguage } from '../interface-language';

/** As the cloud has them. */
export interface CurrentUser {
  Id: number;
  FirstName: string;
  LastName: string;
  Email: string;
  Title?: Partial<UserTitle> | null;
  Language?: Partial<LanguageInfo> | null;
  TimeZone?: string | null;
}

/** The account as the cloud has it. What is saved there holds in this session, too. */
@Injectable({ providedIn: 'root' })
export class AccountRecord {
  private readonly ctx = inject(ApplicationContext);
  private readonly storage = inject(StorageService);
  private readonly common = inject(CommonService);
  private readonly users = inject(UsersService);
  private readonly settings = inject(UserSettingsService);
  private readonly language = inject(InterfaceLanguage);

  /** Nothing when it was cancelled. */
  load() {
    return firstValueFrom(
      forkJoin({
        titles: this.common.GetTitles().pipe(take(1)),
        user: this.users.GetCurrentUserInfo<CurrentUser | null>(),
        settings: this.settings.GetCurrentUserSettings(),
      }).pipe(
        // Without a network the device itself answers, with nothing.
        tap(() => {
          if (!this.ctx.ConnectivityIsEnabled) throw new NetworkDown();
        }),
      ),
      { defaultValue: null },
    );
  }

  async saveUser(user: CurrentUser): Promise<CurrentUser> {
    const saved = await firstValueFrom(this.users.UpdateUser(user));
    this.hold(saved);
    return saved;
  }

  async saveSettings(settings: UserSettingsDTO): Promise<void> {
    await firstValueFrom(this.settings.UpdateCurrentUserSettings(settings));
    this.hold(null, settings);
  }

  /** From now on, this session goes by it. Its language comes with `speak`. */
  hold(user: CurrentUser | null, settings?: UserSettingsDTO): void {
    const { sessionInfo } = this.ctx;
    if (user) {
      const { FirstName, LastName: Name, Email: Login, TimeZone: Timezone } = user;
      Object.assign(sessionInfo, { FirstName, Name, Login, Timezone });
      if (Login) void this.storage.setSecureString('email', Login);
    }
    if (settings) {
      const { DateFormat, TimeFormat } = settings;
      Object.assign(sessionInfo, { DateFormat, TimeFormat });
    }
  }

  /** In the language of the account, if it is another one now. */
  async speak(languageId?: number): Promise<void> {
    const language = LanguageUtils.GetLanguageInfosById(languageId);
    if (language && !this.speaks(language)) await this.language.choose(language);
  }

  speaks({ Id }: LanguageInfo): boolean {
    return Id === this.ctx.sessionInfo.LanguageId;
  }
}
