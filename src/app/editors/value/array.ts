/*
 * Shows a list as one editor per element and edits the host's array in place. A value goes from
 * the array through a converter into its field; an edit returns through onArrayChange, which
 * writes it into the same array and emits it. Adding, removing and the size check at the start
 * change the length without emitting. The next read of AllDescriptors notices that length and
 * makes new element descriptors, and since rows are tracked by descriptor, they are rebuilt. Lists
 * with fixed sizes move from one size to another; the others grow and shrink by one.
 */
import {
  ChangeDetectionStrategy,
  Component,
  inject,
  Input,
  type OnInit,
  output,
} from '@angular/core';
import { text, TranslationPipe } from '@app/core';
import type { Descriptor } from '@app/model';
import { TapDirective } from '@app/platform';
import { EditModeToken } from '../settings/edit-mode';
import { ParameterEditorConverterBaseComponent } from './converter';
import { elementDescriptors, resize, sizesOf } from './list-sizes';
import { ParameterEditorComponent } from './parameter-editor';
import { writeValue } from './write-value';

/**
 * A list of values under one descriptor. It changes the host's own list: `valuesChange` tells of changed values alone,
 * not of added or removed ones.
 */
@Component({
  selector: 'parameter-editor-array',
  imports: [
    ParameterEditorComponent,
    ParameterEditorConverterBaseComponent,
    TapDirective,
    TranslationPipe,
  ],
  template: `
    @if (Descriptor?.IsValueContextValid === true) {
      @for (descriptor of AllDescriptors; track descriptor; let place = $index) {
        <parameter-editor-converter
          #converter
          [Descriptor]="descriptor"
          [value]="values[place]"
          (valueChange)="onArrayChange($event, place, descriptor)"
        >
          <parameter-editor
            [Descriptor]="converter.Descriptor"
            [value]="converter.convertedValue"
            [DefaultTranslation]="DefaultTranslation"
            [aria-label]="nameOf(place)"
            [Log]="Log"
            [ShowDeleteBtn]="isRemovable(place)"
            (valueChange)="converter.onValueChange($event)"
            (onDeleteBtn)="onRemove(place)"
          />
        </parameter-editor-converter>
      }
      @if (More && mayEdit) {
        <button
          type="button"
          class="icon-button add"
          [attr.aria-label]="'global.buttons.add' | tr: null : 'Add'"
          (appTap)="onAdd()"
        >
          <i class="fa fa-plus-circle" aria-hidden="true"></i>
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      /* Large letters put the buttons below a field; they don't push them out of the page. */
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-1);
    }

    .add {
      justify-self: center;
      font-size: var(--text-xl);
      color: var(--brand);
    }
  `,
  host: { class: 'parameter-editor parameter-editor-array' },
  // Adding and removing changes the list in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ParameterEditorArrayComponent implements OnInit {
  @Input({ required: true }) values: unknown[] = [];
  /** Of one element. */
  @Input() Descriptor: Descriptor | null | undefined = null;
  /** Which elements offer to be removed. */
  @Input() delCondition: 'all' | 'onlyLast' | 'onlyFirst' = 'all';
  @Input() DefaultTranslation: string | null = null;
  @Input() Log = false;
  readonly valuesChange = output<unknown[]>();

  /**
   * Without a provider this is null, and mayEdit then rests on CanEdit alone: an EditMode of
   * exactly false is what blocks editing.
   */
  private readonly mode = inject(EditModeToken, { optional: true });
  private descriptors: Descriptor[] = [];

  /** Made anew when the list has another length, and the rows with them. */
  get AllDescriptors(): Descriptor[] {
    const { length } = this.values;
    // The result is kept because the template reads it at each change detection: new objects each
    // time would be new track keys, and a row would be torn down while somebody types in it.
    if (this.Descriptor && this.descriptors.length !== length) {
      this.descriptors = elementDescriptors(this.Descriptor, length);
    }
    return this.descriptors;
  }

  get More(): boolean {
    const { Occurences } = this.Descriptor?.ValueContext ?? {};
    // The last entry counts as the largest, so the sizes have to ascend. With sizes 2 and 4, a
    // list of 2 may still grow and a list of 4 may not. No entry at all means no upper limit.
    const most = Array.isArray(Occurences) ? Occurences.at(-1)?.Size : Occurences;
    return this.values.length < (most ?? Infinity);
  }

  protected get mayEdit(): boolean {
    return !!this.Descriptor?.CanEdit && this.mode?.EditMode !== false;
  }

  ngOnInit(): void {
    // Whoever only looks leaves a list as it is.
    if (this.mayEdit) this.CheckSize();
  }

  onAdd(): void {
    const { Descriptor, values } = this;
    if (!Descriptor) return;
    const sizes = sizesOf(Descriptor);
    // With sizes 2, 4 and 8, a list of 4 goes straight to 8. At the largest size nothing is found,
    // and the list stays as it is.
    const next = sizes.find(({ Size }) => Size > values.length);
    if (next) resize(values, next.Size, Descriptor);
    else if (!sizes.length) values.push(Descriptor.DefaultValue || 0);
  }

  /** A list of fixed sizes loses its last elements, whichever was meant. */
  onRemove(place: number): void {
    const { Descriptor, values, smallerSize } = this;
    if (!Descriptor) return;
    if (!sizesOf(Descriptor).length) values.splice(place, 1);
    else if (smallerSize) resize(values, smallerSize, Descriptor);
  }

  protected onArrayChange(value: unknown, place: number, descriptor: Descriptor): void {
    // The last correction of a row that goes, because the list has another length, has no place there any more.
    if (this.AllDescriptors[place] !== descriptor) return;
    const { Type } = this.Descriptor ?? {};
    // An empty value, or one of a type that can't be written, is dropped: the element keeps what
    // it had and the host hears nothing.
    if (value == null || Type === 'Unknown' || Type === 'Null') return;
    writeValue(this.values, place, Type === 'String' ? String(value) : value, this.Descriptor);
    // It is the same array that the host bound, so a host that compares references sees no
    // difference.
    this.valuesChange.emit(this.values);
  }

  protected nameOf(place: number): string {
    return `${text(this.Descriptor?.Label ?? '', this.DefaultTranslation ?? '')} ${place + 1}`;
  }

  protected isRemovable(place: number): boolean {
    // With onlyLast or onlyFirst one element has to stay: in a list of one, last is 0 and no row
    // offers removal. Under "all" even that one may go, unless fixed sizes forbid it.
    const last = this.values.length - 1;
    if (!this.Descriptor?.CanEdit) return false;
    if (sizesOf(this.Descriptor).length && !this.smallerSize) return false;
    if (this.delCondition === 'onlyLast') return place === last && last > 0;
    if (this.delCondition === 'onlyFirst') return place === 0 && last > 0;
    return true;
  }

  private get smallerSize() {
    const { Descriptor, values } = this;
    return Descriptor && sizesOf(Descriptor).findLast(({ Size }) => Size < values.length)?.Size;
  }

  /** A list of fixed sizes is filled up to the next one. */
  private CheckSize(): void {
    const { Descriptor, values } = this;
    // Three values with sizes 2 and 4 are filled up to 4; exactly 4 stay untouched. More values
    // than the largest size find no match, and none of them is cut off.
    const size = Descriptor && sizesOf(Descriptor).find(({ Size }) => Size >= values.length)?.Size;
    if (size && size > values.length) resize(values, size, Descriptor);
  }
}
