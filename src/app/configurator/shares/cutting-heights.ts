/*
 * Lists the areas that have a cutting height and lets the user change each one in place. When the
 * modal is shown, it builds the rows from the configuration document and takes a snapshot of their
 * heights. Each change then writes straight into the record behind a row and passes the new height
 * on through the shared configuration code. Closing compares a second snapshot with the first, and
 * that comparison is the modal's result.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ConfigurationHandler, ConfigurationShared } from '@app/config-model';
import { AppToolbarComponent, ModalComponent } from '@app/controls';
import { cuttingHeightPercent, text, unitText } from '@app/core';
import { ParameterEditorComponent, writeValue } from '@app/editors';
import {
  ClaimKeys,
  type Descriptor,
  ModalKey,
  RobotType,
  ToolbarActions,
  VisualElementType,
} from '@app/model';
import { pictureUrl } from '@app/platform';
import { type AreaRow, areaRows, isWired, lookOfRow, snapshot } from './area-rows';

const user = 'NavigationProfileInstance.UserParameters';

interface HeightRow extends AreaRow {
  Descriptor?: Descriptor;
}

/**
 * How high the grass stays in each area. It changes the records of the document themselves and has no way back; its
 * result tells whether a height has changed.
 */
@Component({
  selector: 'cutting-heights',
  imports: [AppToolbarComponent, ParameterEditorComponent],
  templateUrl: './cutting-heights.html',
  styleUrls: ['../page/kinds.scss', './areas.scss', './cutting-heights.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CuttingHeightsComponent extends ModalComponent<object, boolean> {
  protected readonly key = ModalKey.ConfiguratorCuttingHeightsComponent;

  DataSources: HeightRow[] = [];
  EditMode = false;

  protected readonly PageTitle = text('configurator.cutting.heights.title', 'All Cutting Heights');
  protected BelowTitle: string | null = null;
  protected readonly lookOf = lookOfRow;
  protected readonly isWired = isWired;
  protected readonly unit = unitText;
  protected readonly covered = cuttingHeightPercent;
  protected readonly grass = pictureUrl('~/assets/images/configurator/grass_cutting_height.png');
  /**
   * State of the heights at opening. It is taken once the rows exist and compared again in Close.
   */
  private InitialDataSources = '';

  override whenShown(): void {
    super.whenShown();
    this.EditMode = this.verifyClaim(ClaimKeys.CanEditMobileConfigurator);
    const handler = ConfigurationHandler.GetInstance();
    this.BelowTitle = handler.GetRobot()?.CleanedName ?? null;
    this.setSliders(handler);
  }

  private setSliders(handler: ConfigurationHandler): void {
    const config = handler.GetConfigData();
    // The {0} stays in the path as it is, so one descriptor serves a whole list instead of one
    // record.
    const descriptorOf = (list: string) =>
      ConfigurationShared.GetDescriptor(`${user}.${list}[{0}].CuttingHeight`, config);
    const [ofParcels, ofZones] = [descriptorOf('Parcels'), descriptorOf('GpsDefinedZones')];
    // A configuration without Infos passes as a mower; for a Retrivo the filter below drops every
    // row and the list stays empty.
    const isMower = config.Infos?.Type !== RobotType.Retrivo;
    // Areas whose height is missing or 0 are left out. The spread copies only the row: its Source
    // is still the same record, so an edit reaches the document without a separate save.
    this.DataSources = areaRows(handler.GetSchemaHandler().visualElementsSorted, config)
      .filter(({ Source }) => isMower && !!Source.CuttingHeight)
      .map((row) => ({
        ...row,
        Descriptor: row.Type === VisualElementType.GPSDZone ? ofZones : ofParcels,
      }));
    this.InitialDataSources = snapshot(this.DataSources, 'CuttingHeight');
  }

  protected nameOf({ Title, Descriptor }: HeightRow): string {
    return `${Title} ${text(Descriptor?.Label ?? '')}`;
  }

  /** The zones inside an area follow it, one level down. */
  protected change({ Source, Descriptor }: HeightRow, value: unknown): void {
    writeValue(Source, 'CuttingHeight', value, Descriptor);
    const config = ConfigurationHandler.GetInstance().GetConfigData();
    // The height is read back from the record, so the zones get what writeValue left there and not
    // the raw value of the editor. The write must therefore come first.
    ConfigurationShared.CuttingHeightParcelUpdate(config, Source.ParcelId, Source.CuttingHeight!);
  }

  override setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.Close || action === ToolbarActions.GoBack) this.Close();
  }

  override Close(): void {
    // The end state counts, not the number of edits.
    super.Close(snapshot(this.DataSources, 'CuttingHeight') !== this.InitialDataSources);
  }
}
