/*
 * Shows the share of work of each area, lets the user slide or step it, and keeps the total up to
 * date. Opening the modal fetches the descriptors, builds the rows from the configuration document
 * and takes a snapshot of the shares. Slider and step buttons both write into the record behind
 * the row and then add up the total again. Closing sends the total through a subject and hands the
 * comparison with the snapshot to the base class.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ConfigurationHandler, ConfigurationShared } from '@app/config-model';
import { AppToolbarComponent, ModalComponent } from '@app/controls';
import { text, truncate } from '@app/core';
import { ParameterEditorComponent, writeValue } from '@app/editors';
import {
  ClaimKeys,
  type Descriptor,
  ModalKey,
  PropertyEditorType,
  ToolbarActions,
  VisualElementType,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { Subject } from 'rxjs';
import { type AreaRow, areaRows, lookOfRow, snapshot } from './area-rows';

const user = 'NavigationProfileInstance.UserParameters';

interface ShareRow extends AreaRow {
  /**
   * Taken from the descriptor when the rows are built; isEditable combines it with the user's
   * claim.
   */
  Editable: boolean;
}

/**
 * How the areas share the robot's work. It changes the records of the document themselves and has no way back; its
 * result tells whether a share has changed. Inside another modal the result is the total.
 */
@Component({
  selector: 'work-percentages',
  imports: [AppToolbarComponent, ParameterEditorComponent, TapDirective],
  templateUrl: './work-percentages.html',
  styleUrls: ['../page/kinds.scss', './areas.scss', './work-percentages.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class WorkPercentagesComponent extends ModalComponent<object, boolean> {
  protected readonly key = ModalKey.ConfiguratorWorkPercentagesComponent;

  DataSources: ShareRow[] = [];
  TotalWork = 0;
  EditMode = false;
  /**
   * A plain Subject keeps nothing for late subscribers, so a host must subscribe before the modal
   * closes to get the total.
   */
  readonly Actions = new Subject<{ action: ToolbarActions; payload?: unknown }>();

  protected readonly PageTitle = text(
    'configurator.work.percentage.distribution.title',
    'Distribution of work',
  );
  protected BelowTitle: string | null = null;
  protected ParamEditorParcel?: Descriptor;
  protected ParamEditorGPSDZ?: Descriptor;
  protected readonly text = text;
  protected readonly lookOf = lookOfRow;
  protected readonly slider = PropertyEditorType.SLIDER;
  private InitialDataSources = '';

  override whenShown(): void {
    super.whenShown();
    this.EditMode = this.verifyClaim(ClaimKeys.CanEditMobileConfigurator);
    this.setSliders();
  }

  private setSliders(): void {
    const handler = ConfigurationHandler.GetInstance();
    const config = handler.GetConfigData();
    const descriptorOf = (list: string) =>
      ConfigurationShared.GetDescriptor(`${user}.${list}[{0}].Percentage`, config);
    this.BelowTitle = handler.GetRobot()?.CleanedName ?? null;
    // Both descriptors must be set before the rows are built, because descriptorOf reads them to
    // work out Editable.
    this.ParamEditorParcel = descriptorOf('Parcels');
    this.ParamEditorGPSDZ = descriptorOf('GpsDefinedZones');
    // The property only has to exist: an area with a share of 0 stays in the list, so that it can
    // be given work again.
    this.DataSources = areaRows(handler.GetSchemaHandler().visualElementsSorted, config)
      .filter(({ Source }) => 'Percentage' in Source)
      .map((row) => ({ ...row, Editable: !!this.descriptorOf(row)?.CanEdit }));
    this.InitialDataSources = snapshot(this.DataSources, 'Percentage');
    this.updateContent();
  }

  private descriptorOf({ Type }: AreaRow): Descriptor | undefined {
    return Type === VisualElementType.GPSDZone ? this.ParamEditorGPSDZ : this.ParamEditorParcel;
  }

  private updateContent(): void {
    // Summed afresh from the records each time, so the total can't drift from the rows. Shares of
    // 50, 30 and 0 give 80; no rows give 0.
    this.TotalWork = this.DataSources.reduce((sum, row) => sum + this.shareOf(row), 0);
  }

  protected shareOf({ Source }: AreaRow): number {
    // A missing share counts as 0. Number also guards the arithmetic in step: a share held as the
    // text "30" plus 1 gives 31, where joining the texts would give "301".
    return Number(Source.Percentage ?? 0);
  }

  protected titleOf({ Title }: AreaRow): string {
    return truncate(Title.toUpperCase(), [this.isTablet ? 50 : 25, '…']);
  }

  protected isEditable({ Editable }: ShareRow): boolean {
    return this.EditMode && Editable;
  }

  /** A loop with a share is mowed, and looks so at once. */
  protected slide(row: ShareRow, value: unknown): void {
    writeValue(row.Source, 'Percentage', value, this.descriptorOf(row));
    // The share is read after the write. A Loop slid to 15 becomes a MowedLoop and turns back into
    // a Loop at 0. Only the type of the row changes here, not the record, and both types use the
    // parcel descriptor, so later edits find the same one.
    const { Loop, MowedLoop } = VisualElementType;
    if (row.Type === Loop || row.Type === MowedLoop)
      row.Type = this.shareOf(row) === 0 ? Loop : MowedLoop;
    this.updateContent();
  }

  protected step(row: ShareRow, difference: 1 | -1): void {
    row.Source.Percentage = this.shareOf(row) + difference;
    this.updateContent();
  }

  override setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Close || action === ToolbarActions.GoBack) this.Close();
  }

  override Close(): void {
    // The total goes out before the base class closes the modal.
    this.Actions.next({ action: ToolbarActions.Close, payload: this.TotalWork });
    super.Close(snapshot(this.DataSources, 'Percentage') !== this.InitialDataSources);
  }
}
