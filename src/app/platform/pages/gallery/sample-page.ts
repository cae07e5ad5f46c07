/*
 * A page for trying out the page history by hand: its buttons open further sample pages in
 * different ways, go back, or store a text and reload. The control inside it and the page's own
 * back handler write to one log shared by all sample pages, which each page shows. The count of
 * built pages is shared in the same way, so both outlive a single page but start afresh on a
 * reload.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  type OnDestroy,
  ViewChild,
  inject,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '../../ionic';
import { Orientation } from '../../device/orientation';
import { PlainStore } from '../../stores/plain-store';
import { BackButton } from '../back-button';
import { PageLife } from '../page-life';
import type { PageOptions } from '../page-options';
import { Pages } from '../pages';

/**
 * Shown as `number` beside the name: the same number on returning means the page was kept, a
 * higher one that it was built anew.
 */
let built = 0;

/** What happened to the sample pages, in order. */
const told: string[] = [];

/** Inside the page, as every control is: it hears of the page without the page's help. */
@Component({ selector: 'app-sample-control', template: '' })
export class SampleControl {
  constructor() {
    const life = inject(PageLife);
    // Read once, so the log entries keep the name this control was built with.
    const name: string = inject(ActivatedRoute).snapshot.params['name'];
    life.shown$.subscribe(() => told.push(`${name} shown`));
    life.hidden$.subscribe(() => told.push(`${name} hidden`));
  }
}

/** A page to try the page history with. */
@Component({
  selector: 'app-sample-page',
  imports: [IonContent, SampleControl],
  template: `
    <ion-content>
      <app-sample-control />
      <h1>{{ route.snapshot.params['name'] }} {{ number }}</h1>
      <p><input #text aria-label="Text" /> <input #stay type="checkbox" aria-label="Stay" /></p>
      <p>
        @for (target of targets; track target.label) {
          <button type="button" (click)="pages.open(target.to, target.options)">
            {{ target.label }}
          </button>
        }
        <button type="button" (click)="pages.back()">Back</button>
        <button type="button" (click)="keep(text.value)">Keep and reload</button>
      </p>
      <p>Kept: {{ store.get('sample') }}; held: {{ orientation.current }}</p>
      @for (row of rows; track row) {
        <p>Row {{ row }}</p>
      }
      <p role="log">{{ told.join(', ') }}</p>
    </ion-content>
  `,
  styles: 'button { min-height: var(--touch); margin: var(--space-1); }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SamplePage implements OnDestroy {
  protected readonly route = inject(ActivatedRoute);
  protected readonly pages = inject(Pages);
  protected readonly store = inject(PlainStore);
  protected readonly orientation = inject(Orientation);
  /**
   * The shared array itself, not a copy, so entries pushed by other pages appear here too once
   * this page is checked again.
   */
  protected readonly told = told;
  protected readonly number = ++built;
  protected readonly rows = Array.from({ length: 50 }, (_, index) => index + 1);
  /**
   * The three ways to C differ only in their options, so their effects on the history can be
   * compared.
   */
  protected readonly targets: { label: string; to: string[]; options?: PageOptions }[] = [
    { label: 'A', to: ['gallery/pages/A'] },
    { label: 'B', to: ['gallery/pages/B'], options: { transition: { name: 'slideLeft' } } },
    { label: 'C', to: ['gallery/pages/C'], options: { transition: { name: 'slideRight' } } },
    { label: 'C instead', to: ['gallery/pages/C'], options: { replaceUrl: true } },
    { label: 'C alone', to: ['gallery/pages/C'], options: { clearHistory: true } },
    { label: 'Home', to: ['gallery/home/H'] },
    { label: 'Refused', to: ['gallery/refused/R'] },
  ];
  private readonly life = inject(PageLife);
  private readonly presses = inject(BackButton).pressed$.subscribe(() => this.onBack());

  @ViewChild('stay') private readonly stay!: ElementRef<HTMLInputElement>;

  ngOnDestroy(): void {
    // The subject belongs to a service that lives as long as the application, and would otherwise
    // go on calling a destroyed page.
    this.presses.unsubscribe();
  }

  protected keep(text: string): void {
    this.store.set('sample', text);
    // Everything in memory is lost here, so whatever "Kept" shows afterwards has come through the
    // store.
    location.reload();
  }

  private onBack(): void {
    // Each sample page that still exists hears every press, even while another covers it; without
    // this check several would answer one press.
    if (!this.life.shown) return;
    told.push(`${this.route.snapshot.params['name']} asked to go back`);
    // With "Stay" ticked, the press is logged but the page remains, as nothing navigates unless a
    // page asks for it.
    if (!this.stay.nativeElement.checked) void this.pages.back();
  }
}
