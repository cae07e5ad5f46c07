import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input, viewChild } from '@angular/core';
import { CircularProgressBarComponent } from '@app/controls';
import { cuttingHeightPercent } from '@app/core';
import { CustomButton, PropertyEditorType } from '@app/model';
import { pictureUrl } from '@app/platform';
import { ParameterEditorArrayComponent } from '../value/array';
import { ParameterEditorConverterBaseComponent } from '../value/converter';
import { ParameterEditorComponent } from '../value/parameter-editor';
import { ParameterEditorWrapperBaseComponent } from '../value/wrapper';
import type { BoundRow } from './bound-row';

type Around = ParameterEditorConverterBaseComponent | ParameterEditorWrapperBaseComponent;

/**
 * One row with its editor. All that can change from outside is bound, so a row is looked at again
 * only when something of its own has changed: at each keystroke that is one row of thirty.
 */
@Component({
  selector: 'setting-row',
  imports: [
    CircularProgressBarComponent,
    NgTemplateOutlet,
    ParameterEditorArrayComponent,
    ParameterEditorComponent,
    ParameterEditorConverterBaseComponent,
    ParameterEditorWrapperBaseComponent,
  ],
  templateUrl: './setting-row.html',
  styleUrl: './setting-row.scss',
  host: { '[class]': 'row.look' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingRow {
  @Input({ required: true }) row!: BoundRow;
  @Input() value: unknown;
  @Input() isLocked = false;
  @Input() isRequired: boolean | undefined;
  @Input() lowest: number | null = null;
  @Input() highest: number | null = null;

  private readonly editor = viewChild(ParameterEditorComponent);

  protected readonly CustomButton = CustomButton;
  protected readonly toggle = PropertyEditorType.TOGGLE;
  protected readonly pictureUrl = pictureUrl;
  protected readonly grass = pictureUrl('~/assets/images/configurator/grass_cutting_height.png');

  /** It shows a text that isn't in the configuration. */
  get isRefused(): boolean {
    return !!this.editor()?.isRefused;
  }

  /** How much of the grass is gone. */
  protected get cutAway(): string {
    const height = this.value as number | null | undefined;
    if (this.row.row.shows) return height == null ? '0%' : cuttingHeightPercent(height);
    return cuttingHeightPercent(height ?? 0, this.row.descriptor);
  }

  /** What the editor works with: the value in another unit, or the record's own. */
  protected valueOf(around?: Around): unknown {
    if (!around) return this.value;
    return 'convertedValue' in around ? around.convertedValue : around.Value;
  }

  protected shownValue(around?: Around): string {
    const value = this.valueOf(around);
    return String(around ? value || 0 : (value ?? ''));
  }

  protected change(around: Around | undefined, value: unknown): void {
    if (around) around.onValueChange(value);
    else this.row.write(value);
  }
}
