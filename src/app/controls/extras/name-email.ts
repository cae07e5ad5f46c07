import { Component, computed, input, signal } from '@angular/core';
import { TapDirective } from '@app/platform';

/** A person's name; a tap shows the e-mail address, the next one the name. */
@Component({
  selector: 'name-email',
  imports: [TapDirective],
  template: '<span (appTap)="toggle()">{{ shown() }}</span>',
  styles: 'span { white-space: nowrap; }',
})
export class NameEmailComponent {
  readonly name = input('');
  readonly email = input('');
  readonly textColour = input('DARK');

  /** Nothing before the first tap. */
  private readonly chosen = signal<'name' | 'email' | null>(null);
  private readonly showing = computed(
    () => this.chosen() ?? (this.name() || !this.email() ? 'name' : 'email'),
  );
  protected readonly shown = computed(() => this[this.showing()]());

  protected toggle(): void {
    const both = this.name() && this.email();
    this.chosen.set(this.showing() === 'name' && both ? 'email' : 'name');
  }
}
