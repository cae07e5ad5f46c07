import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

/** Stands where a screen is still to come. */
@Component({
  selector: 'app-placeholder',
  template: `
    <i class="fa fa-leaf" aria-hidden="true"></i>
    <h1>{{ name }}</h1>
    @if (subject) {
      <p>{{ subject }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      align-content: center;
      justify-content: center;
      justify-items: center;
      gap: var(--space-2);
      padding: var(--space-6);
      text-align: center;
    }
    i {
      color: var(--brand);
      font-size: 3rem;
    }
    h1 {
      margin: var(--space-4) 0 0;
      font-size: var(--text-xl);
    }
    p {
      margin: 0;
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Placeholder {
  private readonly route = inject(ActivatedRoute).snapshot;
  /** "robot-map/:serial" is the robot map. */
  readonly name = this.route
    .routeConfig!.path!.split('/:')[0]
    .replaceAll('-', ' ')
    .replace(/^./, (letter) => letter.toUpperCase());
  readonly subject = Object.values(this.route.params).join(', ');
}
