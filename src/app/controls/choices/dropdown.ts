/*
 * Shows the chosen item in a field and creates the list of choices on demand in the container of
 * the given layer. Opening copies the inputs into a new list component, renders it at once and
 * then places it by measured sizes. A choice comes back as an index, is shown immediately and is
 * told to the host after a short wait. The list lives outside this component's own view, so close
 * has to destroy it, and the constructor ties that to the component's end and to turns of the
 * device.
 */
import {
  Component,
  type ComponentRef,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Logger } from '@app/core';
import { Orientation } from '@app/platform';
import { toLength } from '../lengths';
import { CustomDropdownListComponent } from './dropdown-list';
import { textOf } from './item-text';
import type { CustomLayerComponent } from './layer';

/** Between the field and its list. */
const gap = 3;

/**
 * A choice from a list in place. The list floats in the host's layer and stays inside its layout; it closes with a
 * choice, and when the device is turned.
 */
@Component({
  selector: 'custom-dropdown',
  templateUrl: './dropdown.html',
  styleUrl: './dropdown.scss',
  host: {
    '[style.margin]': 'toLength(Margin())',
    // The field inside has it.
    '[attr.aria-label]': 'null',
  },
})
export class CustomDropdownComponent {
  readonly Items = input<unknown[]>([]);
  /** The field of an item that is shown. */
  readonly Field = input<string | null>(null);
  readonly Selected = input<unknown>(null);
  /** The list never reaches beyond it. */
  readonly Parent = input.required<HTMLElement | null | undefined>();
  readonly Layer = input.required<CustomLayerComponent | null | undefined>();
  readonly Title = input<string | null>(null);
  /** For screen readers, where no title says what is chosen. */
  readonly label = input('', { alias: 'aria-label' });
  readonly Width = input<number | string>('95%');
  readonly minWidth = input<number | string>(120);
  readonly Margin = input<number | string | null>();
  readonly BorderColor = input('#666666');
  readonly BorderWidth = input(1);
  readonly Locked = input<boolean | null | undefined>(false);

  readonly onSelect = output<unknown>();
  readonly onTap = output<string>();
  readonly onLongTap = output<string>();

  private readonly logger = inject(Logger);
  private readonly fieldBox = viewChild.required<ElementRef<HTMLElement>>('field');
  private list?: ComponentRef<CustomDropdownListComponent>;
  private picked?: ReturnType<typeof setTimeout>;

  protected readonly toLength = toLength;
  protected readonly opened = signal(false);
  /**
   * Null or undefined from the host keeps the last lock state: true followed by null stays locked,
   * while null at the start means unlocked.
   */
  protected readonly isLocked = linkedSignal<boolean | null | undefined, boolean>({
    source: this.Locked,
    computation: (locked, previous) => locked ?? previous?.value ?? false,
  });
  /**
   * A pick overwrites this locally, so the field shows it before the host reacts; the next change
   * of Selected wins again.
   */
  protected readonly chosen = linkedSignal(() => this.Selected());
  protected readonly text = computed(() => textOf(this.chosen(), this.Field()) || '...');
  protected readonly name = computed(() => {
    const name = this.label() || this.Title();
    return name ? `${name} ${this.text()}` : null;
  });

  constructor() {
    inject(Orientation)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.close());
    // A pending choice is dropped here, as its timer would otherwise emit from a destroyed
    // component. The list must be removed by hand because it sits in the layer's container.
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.picked);
      this.close();
    });
  }

  /** Not before the finger is lifted: it may be about to scroll, and must not land on the list. */
  protected tap(): void {
    if (this.isLocked()) return;
    this.onTap.emit('onClick');
    this.open();
  }

  protected hold(event: Event): void {
    event.preventDefault();
    if (!this.isLocked()) this.onLongTap.emit('onLongClick');
  }

  protected press(event: Event): void {
    event.preventDefault();
    if (this.isLocked()) return;
    this.open();
    // Opening by this way moves the focus into the list, which tap does not do. If open gave up
    // for want of a parent or layer, there is no list and nothing happens.
    this.list?.instance.focus();
  }

  private open(): void {
    // An earlier list goes first, so there is at most one, and a failed opening below leaves none
    // behind.
    this.close();
    const [parent, container] = [this.Parent(), this.Layer()?.vcRef];
    if (!parent || !container) {
      this.logger.error(
        'CustomDropdownComponent Missing Parent Layout or <custom-layer> element!!!',
      );
      return;
    }
    const list = container.createComponent(CustomDropdownListComponent);
    this.list = list;
    this.opened.set(true);
    list.setInput('Items', this.Items());
    list.setInput('Field', this.Field());
    list.setInput('Selected', this.chosen());
    list.instance.onSelect.subscribe((index) => this.pick(this.Items()[index]));
    list.instance.closed.subscribe(() => this.close());
    // Renders the rows now. Without it the list would have no content to measure in place, and
    // press would find no row to focus.
    list.changeDetectorRef.detectChanges();
    this.place(list.instance.element, parent);
  }

  private place(list: HTMLElement, parent: HTMLElement): void {
    const field = this.fieldBox().nativeElement.getBoundingClientRect();
    const bounds = parent.getBoundingClientRect();
    const layer = (list.offsetParent ?? parent).getBoundingClientRect();
    // Has to come before the measuring below, since it can widen the list.
    list.style.minWidth = `${field.width}px`;
    // Viewport coordinates: the list starts at the field's left edge unless it would pass the
    // right edge of the parent. With the field at 200, the parent's right edge at 300 and a list
    // 120 wide, left is 180. The top is limited in the same way by the parent's bottom edge.
    const left = Math.min(field.left, bounds.right - list.offsetWidth);
    const top = Math.min(field.bottom + gap, bounds.bottom - list.offsetHeight);
    // Style positions count from the offset parent, so its own place is taken off: 180 in a layer
    // that begins at 10 becomes 170px.
    list.style.left = `${left - layer.left}px`;
    list.style.top = `${top - layer.top}px`;
  }

  private pick(item: unknown): void {
    this.chosen.set(item);
    // Another tap during the wait replaces the earlier one, so the host hears one choice, the
    // last. Closing the list by other means leaves the timer running, and the choice is still
    // told.
    clearTimeout(this.picked);
    this.picked = setTimeout(() => {
      this.close();
      this.onSelect.emit(item);
    }, 150);
  }

  private close(): void {
    this.opened.set(false);
    // Checked before destroying, because removing the focused row would lose the focus; it goes
    // back to the field instead. Without a list the field is not read, so an early close works
    // before the view exists.
    if (this.list?.instance.element.contains(document.activeElement)) {
      this.fieldBox().nativeElement.focus({ preventScroll: true });
    }
    this.list?.destroy();
    this.list = undefined;
  }
}
