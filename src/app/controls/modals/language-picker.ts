import { Component, signal } from '@angular/core';
import { TranslationPipe } from '@app/core';
import type { LanguageInfo } from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { Wheel } from '../wheel';
import { ModalComponent } from './modal';
import type { LanguageListPickerModel } from './models';
import { ModalToolbar } from './toolbar';

/** The languages of the interface on a wheel. A wheel that nobody has turned gives null, also by its button. */
@Component({
  selector: 'language-list-picker',
  imports: [ModalToolbar, TapDirective, TranslationPipe, Wheel],
  template: `
    @let title = 'registration.titles.languageSelection' | tr: null : 'Language selection';
    <app-modal-toolbar [PageTitle]="title" (action)="setIconActions($event)" />
    <div class="choice">
      <img alt="" [src]="flag()" />
      <app-wheel
        [aria-label]="title"
        [items]="names"
        [index]="currentSelection"
        (indexChange)="turn($event)"
      />
    </div>
    <div class="actions">
      <button type="button" class="button" (appTap)="Ok()">
        {{ 'login.labels.changeLanguage' | tr: null : 'Apply Selected Language' }}
      </button>
    </div>
  `,
  styleUrl: './language-picker.scss',
})
export class LanguageListPickerComponent extends ModalComponent<
  LanguageListPickerModel,
  LanguageInfo
> {
  protected readonly key = null;

  private readonly items = this.context?.items ?? [];
  protected readonly names = this.items.map(({ Name }) => Name);
  protected readonly currentSelection = Math.max(
    0,
    this.items.findIndex(({ ISOCode }) => ISOCode === this.context?.selected?.ISOCode),
  );
  protected readonly flag = signal(flagOf(this.context?.selected));
  private selected: LanguageInfo | null = null;

  protected turn(index: number): void {
    this.selected = this.items[index];
    this.flag.set(flagOf(this.selected));
  }

  Ok(): void {
    this.Close(this.selected);
  }
}

function flagOf(language?: LanguageInfo | null): string | null {
  return language
    ? pictureUrl(`~/assets/images/countries/flags/square/${language.ISOCode}.png`)
    : null;
}
