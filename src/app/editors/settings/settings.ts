import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  forwardRef,
  inject,
  viewChild,
} from '@angular/core';
import { AppToolbarComponent, ModalComponent, ModalOpener } from '@app/controls';
import { ConfigurationShared } from '@app/config-model';
import { text, TranslationPipe } from '@app/core';
import {
  ClaimKeys,
  DateTimeUtils,
  type DefinedPath,
  type DocumentTree,
  LanguageUtils,
  ModalKey,
  RoleId,
  StringUtils,
  VisualElementType,
} from '@app/model';
import { pictureUrl, TapDirective } from '@app/platform';
import { kinds } from '../sections/kinds';
import type { Settings } from '../sections/row';
import { SettingsRows } from '../sections/rows';
import { Typing } from '../value/typing';
import { type EditMode, EditModeToken } from './edit-mode';
import type { EditedElement, SettingsModel } from './model';

/** The picker waits until the finger has gone. */
const beforePicker = 250;

/**
 * The settings of one element of the configuration. Every change is in the configuration at once:
 * there is no cancel, and whoever has opened it draws the element anew.
 */
@Component({
  selector: 'settings',
  imports: [AppToolbarComponent, SettingsRows, TapDirective, TranslationPipe],
  templateUrl: './settings.html',
  styleUrl: './settings.scss',
  providers: [{ provide: EditModeToken, useExisting: forwardRef(() => SettingsComponent) }],
  // Records change in place.
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SettingsComponent
  extends ModalComponent<SettingsModel, EditedElement>
  implements EditMode, Settings<DocumentTree>
{
  protected readonly key = ModalKey.ConfiguratorSettingsComponent;
  private readonly opener = inject(ModalOpener);
  private readonly typing = inject(Typing);
  private readonly view = inject(ChangeDetectorRef);
  private readonly rows = viewChild(SettingsRows);
  private timer?: ReturnType<typeof setTimeout>;

  private readonly edited = this.context!.element;
  private readonly askedForPin = this.edited.config.Infos?.PINCodeActivated;
  readonly Robot = this.context!.robot ?? null;
  readonly EditMode = this.context!.editMode;
  readonly ConfigData = this.edited.config;
  readonly DataSource: DocumentTree = this.edited.data;
  readonly EditorType = this.edited.type;
  protected readonly kind = kinds[this.EditorType];
  readonly Param = this.kind.describe(this.ConfigData, this.DataSource);

  readonly PageTitle = text('component.robot.configurator.title', 'Robot Parameters Editor');
  readonly RDRole = this.ctx.sessionInfo.hasRole(RoleId[RoleId.RD]);
  readonly TechnicianRole = this.ctx.sessionInfo.hasRole(RoleId[RoleId.Technician]);
  readonly CanEditGPSPattern = this.verifyClaim(ClaimKeys.CanEditGPSPatternMapEditor);

  LangInfos = this.ConfigData.Infos?.Language ?? null;
  /** The robot's own; the document may know one that has another name by now. */
  readonly TimeZone = this.zoneOf(this.ConfigData.Infos?.TimeZone);

  readonly fromParcel: string = '';
  readonly toParcels: readonly string[] = [];
  readonly pathLength: number = 0;

  protected readonly isRobot = this.EditorType === VisualElementType.Infos;
  protected readonly pictureUrl = pictureUrl;

  constructor() {
    super();
    if (this.EditorType !== VisualElementType.DefinedPath) return;
    const { FromIds, ToIds, Points } = this.DataSource as DefinedPath;
    this.fromParcel = this.parcelName(FromIds?.[0]) ?? '';
    this.toParcels = (ToIds ?? []).flatMap((id) => {
      const name = this.parcelName(id) ?? this.zoneName(Number(id));
      return name === undefined ? [] : [StringUtils.Capitalize(name)];
    });
    this.pathLength = ConfigurationShared.ComputePathLengthApp(Points ?? []);
  }

  /** Names the element; its kind alone would be the same for many. */
  get BelowTitle(): string {
    const kind = VisualElementType[this.EditorType];
    const { _name, Name, _num } = this.DataSource;
    const name = this.isRobot ? this.Robot?.CleanedName : (_name ?? Name);
    if (name) return `${name} · ${kind}`;
    return _num ? `${kind} #${_num}` : kind;
  }

  /** Whatever closes it, the opener gets its element back. */
  override Close(): void {
    clearTimeout(this.timer);
    // While the editors are there: those beside a typed value hear of it, and give way as they go.
    this.typing.finish();
    this.view.detectChanges();
    this.checkPin();
    super.Close(this.edited);
  }

  /**
   * A robot that asks for a PIN which nobody has set either lets everybody in or nobody. One that asks for its old PIN,
   * because the new one couldn't be stored, keeps out who has typed the new one.
   */
  private checkPin(): void {
    const { Infos } = this.ConfigData;
    if (!Infos?.PINCodeActivated) return;
    const isRefused = this.rows()?.isRefused('PINCode');
    if (this.askedForPin) {
      const kept = 'The new PIN was not complete. The robot keeps its old one.';
      if (isRefused) this.toast.WarningTranslated('configurator.messages.oldPin', null, kept);
      return;
    }
    if (Infos.PINCode && !isRefused) return;
    Infos.PINCodeActivated = this.askedForPin;
    const english = 'The robot will not ask for a PIN, because none has been set.';
    this.toast.WarningTranslated('configurator.messages.noPin', null, english);
  }

  openLanguageSelectionModal(): void {
    clearTimeout(this.timer);
    if (this.EditMode) this.timer = setTimeout(() => void this.pickLanguage(), beforePicker);
  }

  private async pickLanguage(): Promise<void> {
    const selected = LanguageUtils.GetLanguageInfosById(this.LangInfos?.Id);
    const language = await this.opener.openLanguagePicker(selected);
    if (!language) return;
    this.LangInfos = language;
    Object.assign(this.ConfigData.Infos, { Language: { ...language }, Culture: language.Culture });
  }

  private zoneOf(name: string | undefined): string | undefined {
    if (!name) return undefined;
    return DateTimeUtils.TimeZones.find(({ Timezone }) => Timezone.includes(name))?.Timezone;
  }

  private parcelName(id: number | undefined): string | undefined {
    return this.ConfigData.Parcels.find(({ ParcelId }) => ParcelId === id)?._name;
  }

  private zoneName(id: number): string | undefined {
    return this.ConfigData.GPSDZones.find(({ ParcelId }) => ParcelId === id)?._name;
  }
}
