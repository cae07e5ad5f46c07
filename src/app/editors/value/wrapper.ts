import {
  ChangeDetectorRef,
  Component,
  inject,
  Input,
  type OnDestroy,
  type OnInit,
  output,
} from '@angular/core';
import { ConfigurationHandler, type Subscription } from '@app/config-model';
import type { Descriptor, ValueOption, ValueOptions } from '@app/model';
import { EditModeToken } from '../settings/edit-mode';

/**
 * Takes the options from the selector inside it that other values of the robot exclude:
 *
 *     <parameter-editor-wrapper #offer [Descriptor]="..." [value]="..." (valueChange)="...">
 *       <parameter-editor [DescriptorModelShared]="true" [Descriptor]="offer.Descriptor" [value]="offer.Value"
 *         (valueChange)="offer.onValueChange($event)" />
 *     </parameter-editor-wrapper>
 */
@Component({
  selector: 'parameter-editor-wrapper',
  template: '<ng-content />',
  styles: ':host { display: block; }',
  host: { class: 'parameter-editor' },
})
export class ParameterEditorWrapperBaseComponent implements OnInit, OnDestroy {
  /** Becomes a copy with the options that are left. */
  @Input() Descriptor: Descriptor | null | undefined = null;
  @Input('value') Value: unknown = null;
  @Input() SelectorItems: ValueOption[] | null = null;
  @Input() IsTranslated: boolean | null = null;
  readonly ValueChange = output<unknown>({ alias: 'valueChange' });

  private readonly mode = inject(EditModeToken, { optional: true });
  private readonly view = inject(ChangeDetectorRef);
  private readonly subscriptions: Subscription[] = [];
  private selectorInitialItems: readonly ValueOption[] = [];
  /** The options that are excluded now, by the exclusion that says so. */
  private readonly excluded = new Map<object, unknown>();
  private timer?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    const { Descriptor: given, SelectorItems, IsTranslated } = this;
    if (!given?.ValueContext) return;
    const offered = SelectorItems && { IsTranslated: !!IsTranslated, Items: SelectorItems };
    const Options = given.ValueContext.Options ?? offered;
    this.Descriptor = {
      ...given,
      ValueContext: { ...given.ValueContext, ...(Options && { Options: { ...Options } }) },
    };
    if (Options?.Items?.length) this.follow(this.Descriptor.ValueContext!.Options!);
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    for (const subscription of this.subscriptions) subscription.unsubscribe();
  }

  onValueChange(value: unknown): void {
    if (value == null || String(value) === String(this.Value)) return;
    this.Value = value;
    this.ValueChange.emit(value);
  }

  private follow(options: ValueOptions): void {
    this.selectorInitialItems = options.Items;
    for (const exclusion of options.Exclusions ?? []) {
      const { ItemRef, From, Key, Value } = exclusion;
      if (ItemRef == null || !From || !Key) continue;
      const stream = ConfigurationHandler.GetInstance().GetEditorValue(Key, From);
      const listen = (value: unknown) => {
        if (value === Value) this.excluded.set(exclusion, ItemRef);
        else this.excluded.delete(exclusion);
        this.offer(options);
      };
      if (stream) this.subscriptions.push(stream.subscribe(listen));
    }
  }

  private offer(options: ValueOptions): void {
    const excluded = [...this.excluded.values()];
    options.Items = this.selectorInitialItems.filter(({ Value }) => !excluded.includes(Value));
    this.view.markForCheck();
    clearTimeout(this.timer);
    // The record that hears of it may be being drawn.
    if (excluded.length) this.timer = setTimeout(() => this.leaveExcluded(options.Items), 5);
  }

  /** A robot must not be told to use what it lacks, nor a configuration change for somebody who only looks at it. */
  private leaveExcluded(items: ValueOption[]): void {
    const { Descriptor, Value } = this;
    const isOffered = (value: unknown) => items.some((item) => item.Value === value);
    const mayEdit = Descriptor?.CanEdit !== false && this.mode?.EditMode !== false;
    if (!items.length || isOffered(Value) || !mayEdit) return;
    this.onValueChange(
      isOffered(Descriptor?.DefaultValue) ? Descriptor?.DefaultValue : items[0].Value,
    );
  }
}
