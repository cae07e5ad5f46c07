/*
 * Lets the user tick field types in a modal and saves the choice for one robot. The ticks are set
 * on a copy of the items from the context, and a text snapshot of that copy tells whether anything
 * has changed. Save sends the chosen ids through Writes and closes with the whole edited list once
 * they are stored. When the outcome stays unclear, it warns the opener through onUnclear instead.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { FieldTypesService } from '@app/cloud';
import { AppToolbarComponent, ModalComponent } from '@app/controls';
import { keepEdits, text, Writes } from '@app/core';
import { ModalKey } from '@app/model';
import { TapDirective } from '@app/platform';

export interface SelectedFieldType {
  /** The name is a translation key. */
  FieldType: { Id: number; ResourceKey: string };
  IsSelected: boolean;
}

interface Context {
  serial: string;
  items: SelectedFieldType[];
  title: string;
  /** What the robot has is no longer known. */
  onUnclear: () => void;
}

/** Chooses a robot's field types on a copy. The result is the choice once it is saved. */
@Component({
  selector: 'field-types-edit',
  imports: [AppToolbarComponent, TapDirective],
  template: `
    <app-toolbar
      id="RobotFieldTypes"
      [isLocal]="true"
      [PageTitle]="context!.title"
      [BelowTitle]="context!.serial"
      [currentActionIcon]="ToolbarIcon.close"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="content">
      @for (type of AllFieldTypes; track type.FieldType.Id) {
        <button
          type="button"
          role="checkbox"
          [attr.aria-checked]="type.IsSelected"
          (appTap)="toggle(type)"
        >
          <i
            class="fa fa-fw {{ type.IsSelected ? 'fa-check-square-o' : 'fa-square-o' }}"
            aria-hidden="true"
          ></i>
          {{ text(type.FieldType.ResourceKey) }}
        </button>
      }
    </div>
    <div class="actions">
      <button type="button" class="button" [disabled]="!IsModified" (appTap)="Save()">
        {{ text('global.messages.modal.buttons.save', 'Save') }}
      </button>
    </div>
  `,
  styleUrl: '../../controls/modals/modal.scss',
  styles: `
    .content {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      align-content: start;

      > button {
        min-height: var(--touch);
        padding: var(--space-1) var(--space-4) var(--space-1) var(--space-2);
        font: inherit;
        color: inherit;
        text-align: start;
        overflow-wrap: anywhere;
        background: var(--card);
        border: 1px solid var(--edge);
        border-radius: 24px;
      }

      > [aria-checked='true'] {
        background: var(--brand-soft);
        border-color: var(--brand);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FieldTypesEditComponent extends ModalComponent<Context, SelectedFieldType[]> {
  protected readonly key = ModalKey.FieldTypesEditComponent;

  /**
   * A deep copy, because toggle changes the items in place: without it, the opener's list would
   * change even when the editor is left without saving.
   */
  readonly AllFieldTypes = this.deepClone(this.context!.items);
  protected readonly text = text;
  /**
   * Fields are initialised from top to bottom, so this has to stay below AllFieldTypes and be
   * taken before the first toggle.
   */
  private readonly AllFieldTypesInit = JSON.stringify(this.AllFieldTypes);
  private readonly fieldTypes = inject(FieldTypesService);
  private readonly writes = inject(Writes);

  constructor() {
    super();
    // Given as a function, so that the state is read when it is asked for, not when the editor is
    // created.
    keepEdits(() => this.IsModified);
  }

  /**
   * Compares contents, not clicks: a type ticked and then unticked gives the same text again, and
   * Save is disabled once more.
   */
  get IsModified(): boolean {
    return JSON.stringify(this.AllFieldTypes) !== this.AllFieldTypesInit;
  }

  toggle(type: SelectedFieldType): void {
    type.IsSelected = !type.IsSelected;
  }

  /** After a failure the choice stays on screen for another attempt. */
  async Save(): Promise<void> {
    if (!this.IsModified) return;
    const { serial, onUnclear } = this.context!;
    const chosen = this.AllFieldTypes.filter(({ IsSelected }) => IsSelected);
    // With types 1, 2 and 3 and ticks on 1 and 3, this is [1, 3]. Nothing ticked gives an empty
    // list, which is sent as well.
    const ids = chosen.map(({ FieldType }) => FieldType.Id);
    // Tells whether the cloud already holds this choice, whatever the order: for [1, 3] a stored
    // [3, 1] matches, while [1] fails on the length and [1, 2] on the 3.
    const find = async () => {
      const stored = await firstValueFrom(this.fieldTypes.GetForRobot<number[]>(serial));
      return stored.length === ids.length && ids.every((id) => stored.includes(id));
    };
    const saved = await this.writes.send(this.fieldTypes.UpdateForRobot(serial, ids), { find });
    // The opener then no longer relies on its own list and reads it again if the editor is left
    // without a save.
    if (saved.is === 'unknown') onUnclear();
    // Whatever the reason, without 'done' the editor stays open with its ticks.
    if (saved.is !== 'done') return;
    this.toast.GenericSuccess();
    // Hands back every type with its tick, not just the chosen ones, since the opener puts this
    // list in place of its own.
    this.Close(this.AllFieldTypes);
  }
}
