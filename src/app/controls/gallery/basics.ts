import { Component } from '@angular/core';
import { Sample } from './sample';

/** The looks that all screens share; a few global classes and their markup. */
@Component({
  selector: 'app-basics',
  imports: [Sample],
  templateUrl: './basics.html',
  styles: `
    :host {
      display: block;
      columns: 320px;
    }

    :host > * {
      margin-bottom: var(--space-4);
      break-inside: avoid;
    }

    .line {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      align-items: center;
    }

    .list {
      padding: 0;
      overflow: hidden;
    }

    .bar {
      color: var(--on-brand);
      background: var(--brand);
      border-radius: var(--radius-s);
    }

    .field + .field,
    app-sample + app-sample {
      margin-top: var(--space-4);
    }
  `,
})
export class Basics {}
