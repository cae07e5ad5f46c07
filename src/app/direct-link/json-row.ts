import { AsyncPipe } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  input,
  output,
} from '@angular/core';
import { isObservable, map, type Observable, of } from 'rxjs';
import { cleanJson } from '@app/core';
import { TapDirective } from '@app/platform';
import { withoutSecrets } from '@app/robot-link';

/**
 * For staff's eyes: everything but what opens a door. Records of the model know one another, so
 * they are copied first.
 */
const readable = (value: unknown): string =>
  JSON.stringify(withoutSecrets(cleanJson(value ?? null)), null, 2) ?? '';

/** A name that opens into indented JSON. A stream is followed while it is open, and only then. */
@Component({
  selector: 'json-row',
  imports: [AsyncPipe, TapDirective],
  template: `
    <button type="button" class="row" [attr.aria-expanded]="visible()" (appTap)="toggled.emit()">
      <i class="fa fa-chevron-right" aria-hidden="true"></i>
      <span>{{ topic() }}</span>
    </button>
    @if (visible()) {
      <pre tabindex="0">{{ content() | async }}</pre>
    }
  `,
  styleUrl: './json-row.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class JsonRow {
  readonly topic = input.required<string>();
  /** A value, or the stream of its values. */
  readonly data = input<unknown>(null);
  readonly visible = input(false, { transform: booleanAttribute });
  readonly toggled = output<void>();

  protected readonly content = computed<Observable<string> | null>(() => {
    const data = this.data();
    return this.visible() ? (isObservable(data) ? data : of(data)).pipe(map(readable)) : null;
  });
}
