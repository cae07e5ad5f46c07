import {
  Component,
  computed,
  type ElementRef,
  EventEmitter,
  input,
  linkedSignal,
  type OnInit,
  output,
  Output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslationPipe } from '@app/core';
import { GuidUtils } from '@app/model';
import { TapDirective } from '@app/platform';

/** Which keyboard a phone shows, by the names that hosts use. */
const keyboards: Partial<Record<string, string>> = {
  email: 'email',
  number: 'decimal',
  integer: 'numeric',
  phone: 'tel',
  url: 'url',
};

/** One line of text with a label above and an error below. The host keeps the text and binds it back. */
@Component({
  selector: 'custom-textfield',
  imports: [TapDirective, TranslationPipe],
  templateUrl: './text-field.html',
  styleUrl: './text-field.scss',
  host: {
    class: 'custom-textfield',
    '[class.fixed]': 'fixed()',
    '[class.filled]': "variant() === 'filled'",
    // The field inside has it.
    '[attr.id]': 'null',
    '[class.custom-textfield-hide]': 'hide()',
  },
})
export class CustomTextfieldComponent implements OnInit {
  readonly id = input(GuidUtils.NewGuid().slice(0, 5));
  readonly hint = input('');
  readonly error = input('');
  readonly clearBtn = input(false);
  readonly eyeBtn = input(true);
  /** Hides the letters. Read once; afterwards the eye decides. */
  readonly secure = input(false);
  readonly disabled = input(false);
  readonly hide = input(false);
  readonly required = input(false);
  /** To be read, copied and heard, but not changed. */
  readonly fixed = input(false);
  readonly autocorrect = input(false);
  /** What password managers and browsers may fill in: "username", "current-password" ... */
  readonly autocomplete = input<string>();
  readonly maxLength = input(1000);
  readonly variant = input('outline');
  readonly keyboardType = input<string>();
  readonly returnKeyType = input('done');
  readonly autocapitalizationType = input('none');
  readonly value = input('');

  readonly valueChange = output<string>();
  // Later than what has caused them: a host may move the focus in answer.
  @Output() readonly onFocus = new EventEmitter<FocusEvent>(true);
  @Output() readonly onBlur = new EventEmitter<FocusEvent>(true);
  @Output() readonly onClear = new EventEmitter<void>(true);
  @Output() readonly onReturnPress = new EventEmitter<Event>(true);

  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  protected readonly text = linkedSignal(() => this.value() ?? '');
  protected readonly valueSecure = signal(false);
  protected readonly inputMode = computed(() => keyboards[this.keyboardType() ?? ''] ?? null);

  /** The field itself, to give it the focus or to take it away. */
  get nativeElement(): HTMLInputElement | null {
    return this.field()?.nativeElement ?? null;
  }

  ngOnInit(): void {
    this.valueSecure.set(!!this.secure());
  }

  protected type(event: Event): void {
    if (!this.disabled()) this.valueChange.emit((event.target as HTMLInputElement).value);
  }

  protected clear(): void {
    const field = this.nativeElement!;
    this.text.set('');
    field.value = '';
    // The button goes with the text.
    field.focus();
    this.valueChange.emit('');
    this.onClear.emit();
  }
}
