import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonContent } from '@app/platform/ionic';
import { ApplicationContext, TranslationStoreService, type TranslationTable } from '@app/core';
import { LanguageUtils } from '@app/model';
import { type Section, sections } from './sections';

/** Every control in every state, for the eye and for the browser tests. `?language=6` shows it in German. */
@Component({
  selector: 'app-gallery',
  imports: [IonContent, NgComponentOutlet, RouterLink],
  templateUrl: './gallery.html',
  styleUrl: './gallery.scss',
  // The sections are components of their own; their samples are laid out from here.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class Gallery {
  private readonly route = inject(ActivatedRoute);
  private readonly session = inject(ApplicationContext).sessionInfo;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Later folders bring sections of their own, at an address of their own. */
  protected readonly home: string = this.route.snapshot.data['home'] ?? '/gallery';
  protected readonly all: Section[] = this.route.snapshot.data['sections'] ?? sections;
  protected readonly alone: string | undefined = this.route.snapshot.params['section'];
  protected readonly shown = this.all.filter(({ name }) => !this.alone || name === this.alone);
  /** The controls ask for their texts when they are made, so they wait for them. */
  protected readonly ready = signal(false);

  constructor() {
    const language = Number(this.route.snapshot.queryParams['language'] ?? 1);
    void this.readTexts(language).then(() => this.ready.set(true));
    this.route.fragment.pipe(takeUntilDestroyed()).subscribe((name) => {
      // The sections above it have to be there first.
      if (name) setTimeout(() => this.element.querySelector(`#${name}`)?.scrollIntoView(), 300);
    });
  }

  private async readTexts(language: number): Promise<void> {
    try {
      const answer = await fetch(`/api/translation/${language}`);
      if (!answer.ok) return;
      TranslationStoreService.TranslationValues = (await answer.json()) as TranslationTable;
      TranslationStoreService.CurrentLanguageId = language;
      const { ISOCode, Culture } =
        LanguageUtils.GetLanguageInfosById(language) ?? LanguageUtils.languagesInfos[0];
      this.session.LanguageCode = ISOCode;
      document.documentElement.lang = Culture;
    } catch {
      // Served without a cloud, the controls show their own English texts.
    }
  }
}
