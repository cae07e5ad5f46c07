import { ChangeDetectionStrategy, Component, type OnDestroy, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular';
import type { Subscription } from 'rxjs';
import { BackButton } from '../back-button';
import { PageLife } from '../page-life';
import type { PageOptions } from '../page-options';
import { Pages } from '../pages';

let built = 0;

/** What happened to the sample pages, in order, for the one who looks and for the browser tests. */
export const told: string[] = [];

/** Inside the page, as every control is: it hears of the page without the page's help. */
@Component({ selector: 'app-sample-control', template: '' })
export class SampleControl {
  constructor() {
    const life = inject(PageLife);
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
      <h1>{{ route.snapshot.params['name'] }}</h1>
      <p>Page {{ number }}, query {{ route.snapshot.queryParams['q'] ?? 'none' }}</p>
      <p><input aria-label="Text" /></p>
      <p>
        <label><input type="checkbox" #stay /> Stay on back</label>
      </p>
      <p>
        @for (target of targets; track target.label) {
          <button type="button" (click)="pages.open(target.to, target.options)">
            {{ target.label }}
          </button>
        }
        <button type="button" (click)="pages.back()">Back</button>
      </p>
      <p class="told">{{ told.join(', ') }}</p>
      @for (row of rows; track row) {
        <p>Row {{ row }}</p>
      }
    </ion-content>
  `,
  styles: 'button { min-height: var(--touch); margin: var(--space-1); }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SamplePage implements OnDestroy {
  readonly route = inject(ActivatedRoute);
  readonly pages = inject(Pages);
  readonly told = told;
  readonly number = ++built;
  readonly rows = Array.from({ length: 100 }, (_, index) => index + 1);
  readonly targets: { label: string; to: string[]; options?: PageOptions }[] = [
    { label: 'A', to: ['gallery/pages/A'] },
    { label: 'B', to: ['gallery/pages/B'], options: { transition: { name: 'slideLeft' } } },
    { label: 'C', to: ['gallery/pages/C'], options: { transition: { name: 'slideRight' } } },
    { label: 'B?q=1', to: ['gallery/pages/B'], options: { queryParams: { q: 1 } } },
    { label: 'C instead', to: ['gallery/pages/C'], options: { replaceUrl: true } },
    { label: 'C alone', to: ['gallery/pages/C'], options: { clearHistory: true } },
    { label: 'Home', to: ['gallery/home/H'] },
    { label: 'Refused', to: ['gallery/refused/R'] },
  ];
  private readonly presses: Subscription = inject(BackButton).pressed$.subscribe(() => {
    if (this.life.shown) told.push('back pressed');
  });
  private readonly life = inject(PageLife);

  ngOnDestroy(): void {
    this.presses.unsubscribe();
    told.push(`${this.route.snapshot.params['name']} destroyed`);
  }
}
