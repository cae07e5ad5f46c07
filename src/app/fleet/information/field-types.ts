/*
 * Shows the field types of a robot and opens the editor for them. Setting SerialNumber starts
 * load, which joins the robot's ids with the list of all types into AllFieldTypes. isRead tells
 * whether that list may be relied on, and edit does not open the editor before it is set. A saved
 * choice replaces the list; an unclear save clears isRead, so that the next step is a new read.
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { FieldTypesService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import { Logger, NetworkDown, PlatformService, text, ToastsService } from '@app/core';
import { ModalKey, ScreenOrientation } from '@app/model';
import { PageLife, TapDirective } from '@app/platform';
import type { SelectedFieldType } from './field-types-edit';

type FieldType = SelectedFieldType['FieldType'];

/** The kinds of field on which the robot works. */
@Component({
  selector: 'field-types',
  imports: [TapDirective],
  template: `
    <header>
      <h2>{{ text('robot.information.label.fieldTypes') }}</h2>
      @if (CanManageTypeOfField) {
        <button
          type="button"
          class="icon-button"
          [disabled]="isBusy"
          [attr.aria-label]="selectText"
          (appTap)="edit()"
        >
          <i class="fa fa-pencil" aria-hidden="true"></i>
        </button>
      }
    </header>
    @if (isRead && selected.length) {
      <ul>
        @for (type of selected; track type.FieldType.Id) {
          <li>{{ text(type.FieldType.ResourceKey) }}</li>
        }
      </ul>
    } @else if (isBusy) {
      <div class="spinner"></div>
    } @else {
      <button type="button" class="button button--outline" (appTap)="edit()">
        {{
          isRead
            ? text('global.messages.noDataFound', 'No data found!')
            : text('global.messages.retry', 'Retry')
        }}
      </button>
    }
  `,
  styleUrl: './block.scss',
  styles: `
    ul {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      padding: 0;
      margin: 0;
      list-style: none;
    }

    li {
      padding: var(--space-1) var(--space-3);
      overflow-wrap: anywhere;
      background: var(--brand-soft);
      border-radius: 16px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FieldTypesComponent {
  /**
   * Holds all known types with their ticks, not just the robot's own; `selected` picks those for
   * display.
   */
  AllFieldTypes: SelectedFieldType[] = [];
  @Input() CanManageTypeOfField = false;

  protected readonly text = text;
  protected readonly selectText = text(
    'robot.information.label.fieldTypes.select',
    'Select FieldTypes configuration',
  );
  protected isBusy = false;
  /** Who saves a choice that could not be read would wipe it out. */
  protected isRead = false;
  private serial = '';
  private readonly fieldTypes = inject(FieldTypesService);
  private readonly opener = inject(ModalOpener);
  private readonly device = inject(PlatformService);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);
  /**
   * Optional, so the block also works where no PageLife is provided. `page` is then null, and the
   * check in edit lets the opening go on.
   */
  private readonly page = inject(PageLife, { optional: true });

  /**
   * Each serial number that is set starts a read. An empty one is ignored and leaves the block as
   * it is.
   */
  @Input() set SerialNumber(serial: string) {
    if (!serial) return;
    this.serial = serial;
    void this.load();
  }

  protected get selected(): SelectedFieldType[] {
    return this.AllFieldTypes.filter(({ IsSelected }) => IsSelected);
  }

  /** Opens the editor; after a failed read, it reads again first. */
  async edit(): Promise<void> {
    // Keeps a tap during a read from starting a second one.
    if (this.isBusy) return;
    if (!this.isRead) {
      const failure = await this.load();
      // Another robot may be on screen by now.
      if (this.page?.shown === false) return;
      // The failure of a read is told only here, after a tap. The load that starts with the serial
      // number merely logs it, and the block offers a retry.
      if (failure) return this.toasts.Failure(failure);
    }
    // Without any types there would be nothing to tick.
    if (!this.AllFieldTypes.length) return;
    const { device } = this;
    // Only a tablet held in landscape gets the editor as a window; every other case fills the
    // screen.
    const isWide = device.CurrentOrientation.value.orientation === ScreenOrientation.landscape;
    const saved = await this.opener.open<SelectedFieldType[]>(
      ModalKey.FieldTypesEditComponent,
      () => import('./field-types-edit').then((m) => m.FieldTypesEditComponent),
      {
        context: {
          serial: this.serial,
          items: this.AllFieldTypes,
          title: this.selectText,
          // Called by the editor when it cannot tell whether its save got through.
          onUnclear: () => (this.isRead = false),
        },
        fullscreen: !(device.isTablet() && isWide),
        cancelable: 'back',
      },
    );
    // isRead is set again because an earlier attempt in the same editor may have cleared it. If
    // the editor is left without a save after such an attempt, the list is read anew.
    if (saved) {
      this.AllFieldTypes = saved;
      this.isRead = true;
    } else if (!this.isRead) await this.load();
  }

  private async readTypes(fresh = false): Promise<FieldType[]> {
    const types = await firstValueFrom(this.fieldTypes.GetAll<FieldType>(fresh));
    // Without this check an empty record would reach `types.some` in load and fail there with a
    // less telling error.
    if (!Array.isArray(types)) throw new NetworkDown();
    return types;
  }

  /** Gives what went wrong. */
  private async load(): Promise<unknown> {
    this.isBusy = true;
    try {
      const ids = await firstValueFrom(this.fieldTypes.GetForRobot<number[]>(this.serial));
      // Offline, the device answers with an empty record.
      if (!Array.isArray(ids)) throw new NetworkDown();
      // For ids [2, 9] and a kept list with type 1 only, the check below fails and a fresh list is
      // read. It is read afresh once at most, even if 9 is missing from that one too.
      let types = await this.readTypes();
      // The device may have kept a list that is older than the robot's choice: saving would drop what it lacks.
      if (!ids.every((id) => types.some(({ Id }) => Id === id))) types = await this.readTypes(true);
      this.AllFieldTypes = types.map((FieldType) => ({
        FieldType,
        IsSelected: ids.includes(FieldType.Id),
      }));
      this.isRead = true;
      // Failures are returned, not thrown, so the setter need not wait for the result, and edit
      // can tell success by the null.
      return null;
    } catch (failure) {
      this.logger.error(failure as object, 'FieldTypesComponent');
      return failure;
    } finally {
      // Runs on both ways out; otherwise edit would stay blocked after a failure.
      this.isBusy = false;
    }
  }
}
