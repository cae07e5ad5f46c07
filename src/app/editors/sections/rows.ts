import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input, type OnInit } from '@angular/core';
import { CircularProgressBarComponent } from '@app/controls';
import { cuttingHeightPercent } from '@app/core';
import { CustomButton, type DocumentTree, PropertyEditorType } from '@app/model';
import { pictureUrl } from '@app/platform';
import { ParameterEditorArrayComponent } from '../value/array';
import { ParameterEditorConverterBaseComponent } from '../value/converter';
import { ParameterEditorComponent } from '../value/parameter-editor';
import { ParameterEditorWrapperBaseComponent } from '../value/wrapper';
import { BoundGroup, type BoundRow, BoundWords, dialEnd } from './bound-row';
import type { Group, Settings } from './row';

type Around = ParameterEditorConverterBaseComponent | ParameterEditorWrapperBaseComponent;

/** Draws the table of an element, whichever it is. What is typed goes into the configuration at once. */
@Component({
  selector: 'settings-rows',
  imports: [
    CircularProgressBarComponent,
    NgTemplateOutlet,
    ParameterEditorArrayComponent,
    ParameterEditorComponent,
    ParameterEditorConverterBaseComponent,
    ParameterEditorWrapperBaseComponent,
  ],
  templateUrl: './rows.html',
  styleUrl: './rows.scss',
  // Records change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SettingsRows implements OnInit {
  @Input({ required: true }) settings!: Settings<DocumentTree>;
  @Input({ required: true }) table!: readonly Group<DocumentTree>[];

  protected groups: BoundGroup[] = [];
  protected dialEnd = 1;
  protected readonly CustomButton = CustomButton;
  protected readonly toggle = PropertyEditorType.TOGGLE;
  protected readonly pictureUrl = pictureUrl;
  protected readonly grass = pictureUrl('~/assets/images/configurator/grass_cutting_height.png');

  ngOnInit(): void {
    const { settings, table } = this;
    this.groups = table.map((group) => new BoundGroup(group, settings));
    this.dialEnd = dialEnd(settings.ConfigData);
  }

  protected asWords = (row: BoundRow | BoundWords) => (row instanceof BoundWords ? row : null);
  protected asRow = (row: BoundRow | BoundWords) => (row instanceof BoundWords ? null : row);

  /** What the editor works with: its own value in the unit of people, or the record's. */
  protected valueOf(row: BoundRow, around?: Around): unknown {
    if (!around) return row.value;
    return 'convertedValue' in around ? around.convertedValue : around.Value;
  }

  protected shownValue(row: BoundRow, around?: Around): string {
    const value = this.valueOf(row, around);
    return String(around ? value || 0 : (value ?? ''));
  }

  protected change(row: BoundRow, around: Around | undefined, value: unknown): void {
    if (around) around.onValueChange(value);
    else row.write(value);
  }

  /** The part of the grass that is cut away. */
  protected cutAway(row: BoundRow): string {
    const height = row.value as number | null | undefined;
    if (row.row.shows) return height == null ? '0%' : cuttingHeightPercent(height);
    return cuttingHeightPercent(height ?? 0, row.descriptor);
  }
}
