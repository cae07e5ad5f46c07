import {
  ChangeDetectionStrategy,
  Component,
  Input,
  type OnInit,
  viewChildren,
} from '@angular/core';
import type { DocumentTree } from '@app/model';
import { BoundGroup, type BoundRow, BoundWords } from './bound-row';
import type { Group, Settings } from './row';
import { SettingRow } from './setting-row';

/** Draws the table of an element, whichever it is. What is typed goes into the configuration at once. */
@Component({
  selector: 'settings-rows',
  imports: [SettingRow],
  templateUrl: './rows.html',
  styleUrl: './rows.scss',
  // Records change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SettingsRows implements OnInit {
  @Input({ required: true }) settings!: Settings<DocumentTree>;
  @Input({ required: true }) table!: readonly Group<DocumentTree>[];

  protected groups: BoundGroup[] = [];
  private readonly rows = viewChildren(SettingRow);

  ngOnInit(): void {
    const { settings, table } = this;
    this.groups = table.map((group) => new BoundGroup(group, settings));
  }

  /** What stands in the field of that name can't be stored. */
  isRefused(field: string): boolean {
    return this.rows().some(({ row, isRefused }) => isRefused && row.row.field === field);
  }

  protected asWords = (row: BoundRow | BoundWords) => (row instanceof BoundWords ? row : null);
  protected asRow = (row: BoundRow | BoundWords) => (row instanceof BoundWords ? null : row);
}
