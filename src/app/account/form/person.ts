/*
 * Keeps three choices about a person as positions in lists and builds the form rows that show
 * them. The functions in a row read the position whenever they are called, so a row built once
 * keeps up with later choices. A tap leads to a menu or a picker, whose answer is written back as
 * a position. The titles are fetched when their list is still empty; the other two lists are there
 * from the start.
 */
import { Directive, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CommonService, type UserTitle } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import { isOnline, MobileUtils, NsBaseComponent, text } from '@app/core';
import { DateTimeUtils, LanguageUtils } from '@app/model';
import { PopupMenu } from '@app/platform';
import type { ChoiceRow } from './rows';

/** The cloud lists its forms of address in English. */
const titleText = (title?: UserTitle) =>
  title ? text(`userTitle.${title.Title}`, title.Title) : '';

/** What registration and profile ask alike: how to address somebody, in which language, and by which clock. */
@Directive()
export abstract class PersonForm extends NsBaseComponent {
  protected readonly common = inject(CommonService);
  protected readonly modals = inject(ModalOpener);
  protected readonly device = inject(MobileUtils);
  private readonly menu = inject(PopupMenu);

  Titles: UserTitle[] = [];
  readonly Languages = LanguageUtils.languagesInfos;
  readonly Timezones = DateTimeUtils.TimeZones;

  // Positions in their lists.
  Title = 0;
  Language = 0;
  TimeZone = 0;
  TitlesMenuOpened = false;

  protected readonly text = text;

  override whenHidden(): void {
    super.whenHidden();
    this.device.dismissSoftKeyboard();
  }

  protected titleRow(id: string): ChoiceRow {
    return {
      id,
      label: () => text('profile.labels.title', 'Title'),
      // Until the titles are fetched there is no entry at this position, and the text is empty.
      chosen: () => titleText(this.Titles[this.Title]),
      open: (tap) => this.showTitlesMenu(tap),
    };
  }

  protected languageRow(id: string, open: () => unknown): ChoiceRow {
    return {
      id,
      label: () => text('profile.labels.language', 'Language'),
      chosen: () => this.Languages[this.Language]?.Name,
      open,
    };
  }

  protected timeZoneRow(id: string, open: () => unknown): ChoiceRow {
    return {
      id,
      label: () => text('profile.labels.timezone', 'Time zone'),
      // Where a narrow screen may break the line.
      chosen: () => this.Timezones[this.TimeZone]?.DisplayName.replace(/[/_]/g, '$&\u200b'),
      open,
    };
  }

  /** Without a list it is asked for again. */
  async showTitlesMenu(tap: Event): Promise<void> {
    // The flag also covers the time of loading, so a second tap cannot open a second menu. Being
    // offline matters only while the list has still to be fetched.
    if (this.TitlesMenuOpened || (!this.Titles.length && !isOnline(this))) return;
    this.TitlesMenuOpened = true;
    try {
      if (!this.Titles.length) this.Titles = await this.titlesOfCloud();
      const titles = this.Titles.map(titleText);
      if (titles.length) this.Title = await this.chooseFrom(titles, this.Title, tap);
      else this.toast.InfoTranslated('global.messages.noDataFound', null, 'No data found!');
    } catch (error) {
      this.toast.Failure(error);
    } finally {
      // Reset on failure too, as otherwise one failed request would keep the menu from ever
      // opening again.
      this.TitlesMenuOpened = false;
    }
  }

  protected async titlesOfCloud(): Promise<UserTitle[]> {
    // A stream that ends without a value would make firstValueFrom reject; the default turns that,
    // like an answer of null, into an empty list. Errors still reach the caller.
    return (await firstValueFrom(this.common.GetTitles(), { defaultValue: null })) ?? [];
  }

  /** Gives the position that was there when somebody cancels. */
  protected async chooseFrom(entries: string[], position: number, tap: Event): Promise<number> {
    const cancel = text('global.messages.modal.buttons.cancel', 'Cancel');
    const chosen = await this.menu.choose(tap, entries, cancel);
    // Compared with zero because 0 is the first entry and a real choice; only a negative answer
    // keeps the old position.
    return chosen < 0 ? position : chosen;
  }

  protected async chooseLanguage(): Promise<void> {
    const chosen = await this.modals.openLanguagePicker(this.Languages[this.Language]);
    // Ids count from one and positions from zero: the language with Id 3 is kept as 2. This needs
    // the list to stay in the order of its ids without gaps.
    if (chosen) this.Language = chosen.Id - 1;
  }

  protected async chooseTimeZone(): Promise<void> {
    const chosen = await this.modals.openListPicker({
      title: text('profile.labels.timezone', 'Time zone'),
      items: this.Timezones.map(({ DisplayName }) => DisplayName),
      index: this.TimeZone,
    });
    // Only null or undefined keeps the old position. With 5 chosen before, an answer of 0 gives 0,
    // where a test for truth would wrongly stay at 5.
    this.TimeZone = chosen ?? this.TimeZone;
  }
}
