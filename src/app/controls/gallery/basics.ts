import { Component } from '@angular/core';
import { Sample } from './sample';

/** The looks that all screens share; a few global classes and their markup. */
@Component({
  selector: 'app-basics',
  imports: [Sample],
  templateUrl: './basics.html',
  styles: `
    .line {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      align-items: center;
    }

    /* As wide as the card around it. */
    .list {
      margin-inline: calc(-1 * var(--space-4));
    }

    .bar {
      color: var(--on-brand);
      background: var(--brand);
      border-radius: var(--radius-s);
    }

    .field + .field {
      margin-top: var(--space-4);
    }
  `,
})
export class Basics {}
