/*
 * Shows a bare form for e-mail address and password and hands what was typed to `SignInService`.
 * Building the component already resets the session fields that belong to a signed-in user and
 * settles the language, so creating it has effects beyond the screen. The toasts of the shared
 * `ToastsService` are listed under the button, which is also where the answer to a refused attempt
 * appears.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ArticleService } from '@app/cloud';
import {
  ApplicationContext,
  ToastsService,
  TranslationDirective,
  TranslationStoreService,
} from '@app/core';
import { SignInService } from './sign-in';

/** The way in, as plain as can be. */
@Component({
  selector: 'app-login',
  imports: [AsyncPipe],
  template: `
    <form (submit)="onLogin(); $event.preventDefault()">
      <label for="InputLogin">{{ text('login.labels.username', null, 'E-mail address') }}</label>
      <input
        #email
        id="InputLogin"
        type="email"
        autocomplete="username"
        [value]="Email"
        (input)="Email = email.value"
      />
      <label for="InputPassword">{{ text('login.labels.password', null, 'Password') }}</label>
      <input
        #password
        id="InputPassword"
        type="password"
        autocomplete="current-password"
        [value]="Password"
        (input)="Password = password.value"
      />
      <button>{{ text('login.buttons.login', null, 'Login') }}</button>
      <output>
        @for (toast of toasts.Collection$ | async; track toast.Id) {
          <p>{{ toast.Message }}</p>
        }
      </output>
    </form>
  `,
  styles: `
    form {
      display: grid;
      gap: var(--space-2);
      max-width: 400px;
      margin: 20vh auto 0;
      padding: var(--space-4);
    }
    input,
    button {
      height: var(--touch);
      padding: 0 var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-s);
    }
    button {
      margin-top: var(--space-4);
      border: 0;
      background: var(--brand);
      color: var(--on-brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LoginComponent {
  protected readonly text = TranslationDirective.Translate;
  protected readonly toasts = inject(ToastsService);
  private readonly context = inject(ApplicationContext);
  private readonly flow = inject(SignInService);
  private readonly articles = inject(ArticleService);

  Email = '';
  Password = '';

  constructor() {
    Object.assign(this.context.sessionInfo, {
      Token: '',
      HasAcceptedGDPR: false,
      HasSeenWelcomeStandardUser: false,
    });
    // The second argument is true when no texts are loaded or when they belong to another language
    // than the session's: loaded 2 with session 5 gives true, 5 with 5 gives false. The null check
    // is needed for a session whose `LanguageId` is null too, as the two would otherwise count as
    // equal.
    const { CurrentLanguageId } = TranslationStoreService;
    void this.flow.setCurrentLanguageCode(
      this.flow.getCurrentLanguageInfos(),
      CurrentLanguageId === null || CurrentLanguageId !== this.context.sessionInfo.LanguageId,
    );
    // Set without waiting for the language call above.
    this.context.IsFullyLoaded = true;
  }

  async onLogin(): Promise<void> {
    const refusal = await this.flow.signIn(this.Email.trim().toLowerCase(), this.Password);
    if (refusal) {
      this.articles
        .GetPublicArticle('LoginUserUnvalidated', this.context.sessionInfo.LanguageCode ?? 'eng')
        .subscribe(({ Title }) => this.toasts.Warning(Title, false));
    }
  }
}
