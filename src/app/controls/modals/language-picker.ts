/*
 * Offers the languages of the context by name, with the flag of the one that was turned to. The
 * wheel knows only positions, so `names` has to keep the order of `items` for `turn` to find the
 * language. Turning records it and changes the flag at once, but the opener hears of it only when
 * `Ok` closes the modal.
 */
import { Component, signal } from '@angular/core';
import { TranslationPipe } from '@app/core';
import type { LanguageInfo } from '@app/model';
import { TapDirective } from '@app/platform';
import { ImageViewerComponent } from '../extras/image-viewer';
import { AppToolbarComponent } from '../toolbar/toolbar';
import { Wheel } from '../wheel';
import { ModalComponent } from './modal';
import type { LanguageListPickerModel } from './models';

/** The languages of the interface on a wheel. A wheel that nobody has turned gives null, also by its button. */
@Component({
  selector: 'language-list-picker',
  imports: [AppToolbarComponent, ImageViewerComponent, TapDirective, TranslationPipe, Wheel],
  template: `
    @let title = 'registration.titles.languageSelection' | tr: null : 'Language selection';
    <app-toolbar
      [isLocal]="true"
      [PageTitle]="title"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="content">
      <image-viewer [path]="flag()" />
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
  styleUrls: ['./modal.scss', './language-picker.scss'],
})
export class LanguageListPickerComponent extends ModalComponent<
  LanguageListPickerModel,
  LanguageInfo
> {
  protected readonly key = null;

  private readonly items = this.context?.items ?? [];
  protected readonly names = this.items.map(({ Name }) => Name);
  /**
   * Compared by code, so a different object for the same language is found too. A language that
   * isn't in the list gives -1, which becomes 0: the wheel begins at the first name.
   */
  protected readonly currentSelection = Math.max(
    0,
    this.items.findIndex(({ ISOCode }) => ISOCode === this.context?.selected?.ISOCode),
  );
  /**
   * Follows the context and not the wheel at first: without a selected language the path is empty
   * until the first turn, although the wheel stands on a name.
   */
  protected readonly flag = signal(flagOf(this.context?.selected));
  /**
   * Filled by `turn` alone. Turning away and back again records the language of the start, so the
   * result is no longer null then.
   */
  private selected: LanguageInfo | null = null;

  protected turn(index: number): void {
    this.selected = this.items[index];
    this.flag.set(flagOf(this.selected));
  }

  Ok(): void {
    this.Close(this.selected);
  }
}

/**
 * The code goes into the file name unchanged, including upper and lower case.
 */
function flagOf(language?: LanguageInfo | null): string {
  return language ? `~/assets/images/countries/flags/square/${language.ISOCode}.png` : '';
}
