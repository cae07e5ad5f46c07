import { Component, input } from '@angular/core';

/** One state of a control, with a few words on what is shown, and what the control has told its host last. */
@Component({
  selector: 'app-sample',
  template: `
    <span class="caption">{{ caption() }}</span>
    <ng-content />
    @if (told() !== undefined) {
      <output>{{ shown() }}</output>
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
      padding: var(--space-4);
      background: var(--card);
      border-radius: var(--radius);
      box-shadow: var(--shadow);
    }

    .caption {
      display: block;
      margin-bottom: var(--space-2);
      font-size: var(--text-s);
      color: var(--text-soft);
    }

    output {
      display: block;
      margin-top: var(--space-1);
      font-size: var(--text-s);
      color: var(--text-soft);
      overflow-wrap: anywhere;
    }
  `,
})
export class Sample {
  readonly caption = input.required<string>();
  /** What the control has emitted; browser tests read it. */
  readonly told = input<unknown>();

  protected shown(): string {
    return JSON.stringify(this.told()) ?? '';
  }
}
