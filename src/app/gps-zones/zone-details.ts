/*
 * Holds the state of the form from opening to saving. `whenShown` puts the given item aside as the
 * original and edits a copy, and choosing a kind swaps the shown item for a rebuilt record or for
 * that copy. The drop-down handlers write ties into the current record at once, while a comparison
 * with the original and a snapshot tells whether there is something to lose. Saving hands a
 * callback to `GpsObjects`, which settles the number, stores the object, checks its parent and
 * remembers what was sent. The page closes with the object only after a result that counts as
 * stored; otherwise the draft stays for another try.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
  ViewChild,
} from '@angular/core';
import {
  type AnyGPSObject,
  ConfigurationGroupSettings,
  ConfigurationHandler,
  ConfigurationShared,
  type DescriptorGroup,
  type GPSZoneItem,
} from '@app/config-model';
import {
  CustomDropdownComponent,
  CustomLayerComponent,
  CustomStepperComponent,
  CustomSwitchComponent,
  CustomTextfieldComponent,
} from '@app/controls';
import {
  keepEdits,
  NsBaseComponent,
  takeBackButton,
  text,
  UnsavedEdits,
  unitText,
} from '@app/core';
import {
  ParameterEditorComponent,
  ParameterEditorConverterBaseComponent,
  writeValue,
} from '@app/editors';
import { AppToolbarComponent } from '@app/frame';
import {
  type DefinedPath,
  type FieldValidator,
  type FormField,
  FormFieldType,
  type GPSDefinedZone,
  GPSZoneType,
  type ParcelRecord,
  PropertyEditorType,
  RegexUtils,
  SpecialValues,
  StringUtils,
  ToolbarActions,
  ToolbarIcon,
} from '@app/model';
import { TapDirective } from '@app/platform';
import { type Choice, choicesFor } from './choices';
import { giveNumber, GpsObjects, gpsObjects, isStored } from './gps-objects';
import { pictureOf } from './look';
import { storeObject } from './store-object';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

/**
 * Makes a GPS object, or edits one: its kind first, then its name and what it is tied to. All of it happens to a draft,
 * which stays until the robot has it.
 */
@Component({
  selector: 'discovery-zone-details',
  imports: [
    AppToolbarComponent,
    CustomDropdownComponent,
    CustomLayerComponent,
    CustomStepperComponent,
    CustomSwitchComponent,
    CustomTextfieldComponent,
    NgTemplateOutlet,
    ParameterEditorComponent,
    ParameterEditorConverterBaseComponent,
    TapDirective,
  ],
  providers: gpsObjects,
  templateUrl: './zone-details.html',
  styleUrl: './zone-details.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DiscoveryZoneDetailsComponent extends NsBaseComponent {
  /** The object to edit, null for a new one. Another one takes its place when the user chooses a kind. */
  @Input() GPSItem: GPSZoneItem | null = null;
  /** What may be offered, in this order. */
  @Input() GPSToDisplay = [
    GPSDZ_NO_WIRE,
    GPSDZ_NO_WIRE_CHILD,
    GPSDZ_WIRE,
    GPSNOGOZ,
    GPSDEFINEDPATH,
  ];
  /** The saved object, or null. */
  @Output() readonly Close = new EventEmitter<GPSZoneItem | null>();

  GPSTypes: GPSZoneItem[] = [];
  Param: DescriptorGroup = {};
  /**
   * Paths have a field of their own because their rules differ: "ab" is long enough for a zone but
   * too short for a path.
   */
  GPSZoneName = nameField(text('robot.direct.link.set.gps.name', 'GPS Zone Name'), [atLeast(2)]);
  DefinedPathNameFormField = nameField(text('robot.direct.link.set.path.name', 'GPS Path Name'), [
    {
      type: FormFieldType.Regex,
      params: { regex: RegexUtils.Create(`[${RegexUtils.BASE}-_.]`) },
      errorMsg: text('global.messages.field.format.invalid', 'Invalid format!'),
    },
    atLeast(3),
    {
      type: FormFieldType.MaximumLength,
      params: { maxLength: 32 },
      errorMsg: text(
        'global.messages.field.length.max',
        'This field should not exceed {0} characters!',
        '32',
      ),
    },
  ]);

  /**
   * Not set before `whenShown` has run. It holds the lists on offer together with what is selected
   * in them.
   */
  protected choices!: ReturnType<typeof choicesFor>;
  protected readonly kinds = GPSZoneType;
  protected readonly closeIcon = [ToolbarIcon.close];
  protected readonly text = text;
  protected readonly unitOf = unitText;
  protected readonly pictureOf = pictureOf;
  protected readonly pathValues = ['Width', 'MaxSpeed'] as const;
  /**
   * The item as it was handed in, null for a new one. Edits, permitted kinds and the kept share
   * are judged by it, so it must not be replaced while the form is open.
   */
  private original: GPSZoneItem | null = null;
  /** The original with what was edited. It stays while another kind is tried. */
  private draft: GPSZoneItem | null = null;
  /** The object as it may have reached the robot, although nobody has heard of it. */
  private sent: GPSZoneItem | null = null;
  /** The draft without its name, before anybody has edited it. */
  private begun = '';
  private readonly objects = inject(GpsObjects);
  private readonly edits = inject(UnsavedEdits);
  private readonly handler = ConfigurationHandler.GetInstance();
  @ViewChild(CustomStepperComponent) private readonly stepper!: CustomStepperComponent;

  constructor() {
    super();
    keepEdits(() => this.isEdited);
    takeBackButton(() => this.setIconActions(ToolbarActions.GoBack));
  }

  /**
   * The name is compared as typed and apart from the settings, because the record gets it
   * capitalized and only on validation. A new object has no original, so its name is compared with
   * an empty one.
   */
  private get isEdited(): boolean {
    const { original, GPSItem, name, settings, begun } = this;
    const known: AnyGPSObject = original?.data ?? {};
    const isOther = !!original && GPSItem?.type !== original.type;
    return isOther || settings !== begun || name.Data !== (known.Name ?? known._name ?? '');
  }

  /**
   * Both names are blanked, so that renaming alone leaves this string as it was.
   */
  private get settings(): string {
    return JSON.stringify({ ...this.record, Name: null, _name: null });
  }

  get IsNewZone(): boolean {
    return !this.original;
  }

  protected get isPath(): boolean {
    return this.GPSItem?.type === GPSDEFINEDPATH;
  }

  /**
   * Follows the kind on display, so its text has to be filled in again whenever the kind changes.
   */
  protected get name(): FormField {
    return this.isPath ? this.DefinedPathNameFormField : this.GPSZoneName;
  }

  /**
   * Without data this is a new empty object each time, and whatever is written to it is lost.
   */
  private get record(): AnyGPSObject {
    return this.GPSItem?.data ?? {};
  }

  protected get path(): DefinedPath {
    return this.record as DefinedPath;
  }

  override whenShown(): void {
    super.whenShown();
    const { GPSItem: item } = this;
    // An item without data counts as new: it gets no original and no draft.
    if (item?.data) {
      this.original = item;
      // Copies one level deep. Lists inside, such as the coordinates, are still shared with the
      // stored record, so they have to be replaced and not changed in place. The name below is
      // read through `record`, so this has to come first.
      this.GPSItem = this.draft = { ...item, data: { ...item.data } };
      this.name.Data = this.record.Name ?? this.record._name ?? '';
    }
    this.begun = this.settings;
    this.setContent();
  }

  private setContent(): void {
    const config = this.handler.GetConfigData();
    this.choices = choicesFor(config, this.GPSItem);
    if (this.isPath) this.Param = new ConfigurationGroupSettings().Path(config, this.path);
    // This object is shared through `SpecialValues`, so the values outlast the page. They are set
    // again each time it is shown.
    Object.assign(SpecialValues.ClaimsToVerify, {
      CanEditGPSDZInsideWired: this.verifyClaim(this.ClaimKeys.CanEditGPSDZInsideWired),
      CanEditGPSDZNoWire: this.verifyClaim(this.ClaimKeys.CanEditGPSDZNoWire),
      CanEditGPSDZNoWireChild: this.verifyClaim(this.ClaimKeys.CanEditGPSDZNoWireChild),
      CanEditGPSNoGoZone: this.verifyClaim(this.ClaimKeys.CanEditGPSNoGoZone),
      HasWiredParentParcel: ConfigurationShared.HasWiredParentParcel(config),
      HasNoWireParentParcel: ConfigurationShared.HasNoWireParentParcel(config),
    });
    this.GPSTypes = this.handler.setAvailableGPSTypes(
      this.GPSToDisplay.filter((kind) => this.mayBecome(kind)),
    );
  }

  /** Paths are counted and stored apart from all others, and zones inside a zone need it as it is. */
  private mayBecome(kind: GPSZoneType): boolean {
    const { original } = this;
    // Keeping the kind is possible in any case, also for a path or for an area with zones inside.
    if (!original || kind === original.type) return true;
    if (kind === GPSDEFINEDPATH || original.type === GPSDEFINEDPATH) return false;
    const { ParcelId } = original.data as GPSDefinedZone;
    const { GPSDZones } = this.handler.GetConfigData();
    // If zone 102 names 101 as its parent, 101 can't change its kind, while 102 can as long as it
    // isn't a parent itself. For other kinds the search is skipped.
    return (
      original.type !== GPSDZ_NO_WIRE ||
      !GPSDZones.some(({ ParentParcelId }) => ParentParcelId === ParcelId)
    );
  }

  onSelectGpsType(option: GPSZoneItem): void {
    const { draft, GPSItem } = this;
    // True when the user returns to the original kind after trying another. New objects have no
    // draft, so their record is built anew with each choice.
    if (draft && draft !== GPSItem && draft.type === option.type) {
      // The name is the one thing taken over from the kind that was tried; ties and settings are
      // those of the draft. A path's `Name` needs no care here, since `mayBecome` keeps paths
      // apart from the other kinds.
      Object.assign(draft.data!, { _name: this.record._name });
      this.GPSItem = draft;
    } else {
      const { HasGpsRtk, NormalSpeed } = this.handler.GetConfigData().Infos;
      this.GPSItem = this.handler.onBuildPartialGPSZone(
        GPSItem,
        option,
        HasGpsRtk === true,
        NormalSpeed,
      );
    }
    // Has to follow the change of `GPSItem`, because the field and the property it is read from
    // depend on the new kind. The old error goes too, as it may come from the other field's rules.
    this.name.Data = (this.isPath ? this.record.Name : this.record._name) ?? '';
    this.name.Error = '';
    // The defaults of a kind are no edits of the user, so a new object starts afresh here. With an
    // original, the first snapshot must stay, or earlier edits would no longer count.
    if (!this.original) this.begun = this.settings;
    this.choices = choicesFor(this.handler.GetConfigData(), this.GPSItem);
    this.stepper.slideTo('left');
  }

  // Handed to the drop-downs as they are.

  readonly onSetParentParcelId = (choice: Choice): void => {
    // Saving is held back until this is set for kinds that need a parent.
    this.choices.SelectedParent = choice;
    this.tie((zone) =>
      this.handler.SetGPSDZAttributesFromParent(zone, choice.data as ParcelRecord),
    );
  };

  readonly onSetNoWireParentParcelId = (choice: Choice): void => {
    this.choices.SelectedParent = choice;
    this.tie((zone) =>
      this.handler.SetGPSDZAttributesFromNoWireParent(zone, choice.data as GPSDefinedZone),
    );
  };

  /**
   * Unlike a parent, a neighbour is not required for saving.
   */
  readonly onSetNeighborsParcelsId = (choice: Choice): void => {
    this.choices.SelectedNeighbor = choice;
    this.tie((zone) => this.handler.SetGPSDZAttributesFromNeighbor(zone, choice.data));
  };

  /**
   * Writes nothing into the path yet. The number of this area is handed on when the path is
   * stored.
   */
  readonly onSetWireParcelId = (choice: Choice): void => {
    this.choices.SelectedWiredParcel = choice;
  };

  /** New zones begin without a share of the work. One that is tied to another area keeps its own. */
  private tie(toArea: (zone: GPSDefinedZone) => void): void {
    const zone = this.GPSItem?.data as GPSDefinedZone;
    toArea(zone);
    // Read from the original and not from the draft, since `toArea` has just had the chance to
    // overwrite the draft's share. A zone with 10 percent thus still has 10 in its new area.
    const { Percentage }: AnyGPSObject = this.original?.data ?? {};
    // Compared with undefined because zero is a share as well, and has to be kept.
    if (Percentage !== undefined) zone.Percentage = Percentage;
  }

  protected setPathValue(field: 'Width' | 'MaxSpeed', value: unknown): void {
    writeValue(this.path, field, value, this.Param[field]);
  }

  /**
   * A field without a descriptor is no slider.
   */
  protected isSlider(field: string): boolean {
    return this.Param[field]?.ValueContext?.Editor === PropertyEditorType.SLIDER;
  }

  protected type(name: string): void {
    this.name.Data = name;
    // Until it is looked at again.
    this.name.Error = '';
  }

  /** Tells what is wrong with the name. It is taken as it is. */
  onValidateZoneName(): void {
    const { name, record } = this;
    this.validateField(name);
    // Only the record gets the capital letter: "practice green" stays in the field while "Practice
    // green" is stored.
    record[this.isPath ? 'Name' : '_name'] = StringUtils.Capitalize(name.Data);
  }

  onEnableSaveSettings(): boolean {
    const { name, choices } = this;
    // Has to come first, because `needsParent` relies on an item being there.
    if (!this.GPSItem || !name.Data || name.Error) return false;
    return !this.needsParent || !!choices.SelectedParent;
  }

  private get needsParent(): boolean {
    return [GPSDZ_WIRE, GPSDZ_NO_WIRE_CHILD].includes(this.GPSItem!.type!);
  }

  async onSaveSettings(): Promise<void> {
    const { GPSItem: item, original, record, choices } = this;
    if (!item?.data || !this.onEnableSaveSettings()) return;
    this.onValidateZoneName();
    // An area numbered -1 means that none is chosen, and is handed on as undefined.
    const { ParcelId } = choices.SelectedWiredParcel.data;
    const from = ParcelId === -1 ? undefined : ParcelId;
    // Both are set inside the callback and read after the wait.
    let stored: GPSZoneItem | null = null;
    let isOrphan = false;
    const result = await this.objects.change({
      known: original,
      sent: this.sent,
      // The number is settled in here and not before, because another phone may have stored
      // something in the meantime. If it has taken 105, the new object gets 106.
      write: (isThere, known) => {
        // An object that is no longer there has no number to keep.
        const id = isThere ? Number(known!.id) : undefined;
        // An old no-go zone may have the number of a wired area, an area may not.
        const mayKeep = known?.type === item.type || !this.handler.GetParcelById(id);
        // A no-go zone numbered 1 keeps that number when it is renamed. If it becomes an area
        // while a wired area 1 exists, it gets another one. This has to happen before storing,
        // which uses the number in the record.
        giveNumber(record, item.type!, mayKeep ? id : undefined);
        stored = storeObject(this.handler, item, known, from);
        const zone = stored.data as GPSDefinedZone;
        isOrphan =
          this.needsParent && !this.handler.presentParent(zone, this.handler.GetConfigData());
        // Tells `change` not to go on with the write. What was sent before stays as it is, so the
        // next try starts from the same state.
        if (isOrphan) return false;
        // As long as the robot may still have the original, that tells what has been edited.
        const isEdited = isThere && original?.type === item.type;
        // After a change within the same kind, the known data stay the basis for telling edits
        // apart, under the new label. A new or converted object has no such basis, so a deep copy
        // of it is kept, which later changes to the stored one can't reach.
        this.sent = isEdited ? { ...known!, label: stored.label } : structuredClone(stored);
        return true;
      },
    });
    if (isOrphan) this.askForParent();
    // Any other result leaves the page open with the draft, and saving can be tried again.
    if (isStored(result)) this.Close.emit(stored);
  }

  /** Another phone has deleted the one that was chosen. */
  private askForParent(): void {
    // Reads the label of the lost area, so it has to come before the choices are replaced.
    this.toast.WarningTranslated(
      'robot.direct.link.gps.parent.gone',
      this.choices.SelectedParent?.label,
      'The robot no longer has "{0}". Please choose another area for this zone.',
    );
    // The null has to follow the spread to override a selection made from the record. Saving stays
    // held back until another area is chosen.
    this.choices = {
      ...choicesFor(this.handler.GetConfigData(), this.GPSItem),
      SelectedParent: null,
    };
  }

  async setIconActions(action: ToolbarActions): Promise<void> {
    const leaves = action === ToolbarActions.Close || action === ToolbarActions.GoBack;
    // Null tells the listener that nothing was saved. Other actions do nothing here, and the
    // question about unsaved edits comes only when the page would be left.
    if (leaves && (await this.edits.mayLeave(this.page))) this.Close.emit(null);
  }
}

/**
 * The limit itself is allowed: with 2, "ab" passes and "a" doesn't.
 */
function atLeast(minLength: number): FieldValidator {
  const errorMsg = text(
    'global.messages.field.length.min',
    'This field must contain at least {0} characters!',
    String(minLength),
  );
  return { type: FormFieldType.MinimumLength, params: { minLength }, errorMsg };
}

function nameField(Label: string, rules: FieldValidator[]): FormField {
  const errorMsg = text('global.messages.textfield.not.empty', 'This field should not be empty!');
  // The rule against an empty field stands before the others, so that an empty name gets its
  // message and not the one about length.
  return {
    Data: '',
    Label,
    Error: '',
    Validators: [{ type: FormFieldType.NonEmpty, params: {}, errorMsg }, ...rules],
  };
}
