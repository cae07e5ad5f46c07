/*
 * Builds the boxes of a configuration in two stages. PrepareSchema empties the lists and makes the
 * boxes at once; a timer then links them, sorts them for a list or places them for a diagram, and
 * calls back. A record keeps its box in `_ve`, which is how the linking stage finds both ends of a
 * line. The codes in `_boxid` make up the footprint, whose hash is the key of a stored layout.
 * References between records, such as the field of a parcel, are only read here, so they must be
 * set before a pass begins.
 */
import {
  ArrayUtils,
  Check,
  type ConfigData,
  ConfigSchemaModel,
  EncodeUtils,
  type FieldRecord,
  Severity,
  SpecialValues,
  ToastMessage,
  VisualElementType,
} from '@app/model';
import { surroundings } from '../surroundings';
import { Connection, type ElementRecord, type ViewLookup, VisualElement } from './visual-element';

/** Screens see the emptied list for a moment, and then the new one. */
const completionDelay = 10;

/**
 * `_ve` is written anew by each pass, while `_boxid` is only read here.
 */
type BoxedRecord = { _ve?: VisualElement; _boxid?: string } | null | undefined;

/** The box that a record has in the present list. */
export const boxOf = (record: object | null | undefined): VisualElement | undefined =>
  (record as BoxedRecord)?._ve;

const boxIdOf = (record: object): string => (record as { _boxid?: string })._boxid ?? '';

type Position = Pick<VisualElement, 'X' | 'Y'>;

/**
 * Turns the linked elements of a configuration into boxes, and those into the list of the configurator: parents before
 * their children, each with its depth. The lists stay the same objects; screens hold on to them.
 */
export class SchemaHandler {
  readonly visualElements: VisualElement[] = [];
  readonly connections: Connection[] = [];
  readonly visualElementsSorted: VisualElement[] = [];
  /**
   * Pairs of field boxes that already have a line, as "2_3".
   */
  readonly connectionsCaches: string[] = [];
  /**
   * Ids of the boxes that are already in the sorted list.
   */
  readonly visualElementsCaches: number[] = [];
  /** The shape of the tree in a text. */
  Footprint = '';
  /**
   * Stored layouts: the hash of a footprint leads to the positions by `_boxid`.
   */
  readonly Models = new Map<string, Map<string, Position>>();
  /**
   * Positions by `_boxid` that earlier passes found. Clear leaves them, so a box keeps its place
   * even when the footprint changes.
   */
  readonly modelsCache = new Map<string, Position>();

  /**
   * On return only `visualElements` is filled; links, order and footprint are there once `done` is
   * called. `done` gets true when no box lacks a place.
   */
  PrepareSchema(
    config: ConfigData,
    done: (allPlaced: boolean) => void,
    sortMode = false,
    ps?: ViewLookup,
  ): void {
    // Ids start at 1 in each pass. The caches of ids have to be emptied in the same pass, or a new
    // box 1 would count as listed already.
    VisualElement.nextId = 0;
    this.Clear();

    const add = (type: VisualElementType, record: ElementRecord) => {
      const box = new VisualElement(0, 0, type, record, ps);
      this.visualElements.push(box);
      return box;
    };
    const addBoxed = (type: VisualElementType, record: ElementRecord) =>
      Object.assign(record, { _ve: add(type, record) });

    for (const station of config.Stations) addBoxed(VisualElementType.Station, station);
    for (const field of config.Fields) {
      const type = kindOf(field);
      if (type === VisualElementType.Parcel && !hasFirstParcel(field, config)) {
        // Drops the box of an earlier pass; otherwise links would lead to a box that is no longer
        // in the list.
        Object.assign(field, { _ve: undefined });
      } else {
        addBoxed(type, field);
      }
    }
    for (const zone of config.GPSDZones) addBoxed(VisualElementType.GPSDZone, zone);
    for (const zone of config.GPSDNoGoZones) addBoxed(VisualElementType.GPSDNoGoZone, zone);
    // Paths appear in the list only, and a configuration may have none. Nothing links to them, so
    // their records get no `_ve`.
    for (const path of (sortMode && config.DefinedPaths) || []) {
      add(VisualElementType.DefinedPath, path);
    }

    setTimeout(() => {
      // Sizes come first because a Connection works out its ends as it is made. Sorting needs the
      // children that AnalyzeElements adds, and the lines are drawn again at the end because
      // placing moves the boxes.
      this.RefreshElements();
      this.AnalyzeElements(config);
      if (sortMode) this.SortVisualElements();
      const allPlaced = this.PlaceElements(sortMode);
      this.RefreshElements();
      this.RefreshConnections();
      done(allPlaced);
    }, completionDelay);
  }

  /** Empties the lists themselves, so that screens see it. */
  Clear(): void {
    for (const list of [
      this.visualElements,
      this.connections,
      this.visualElementsSorted,
      this.connectionsCaches,
      this.visualElementsCaches,
    ]) {
      ArrayUtils.Clear<unknown>(list);
    }
    this.Footprint = '';
  }

  /** Links the boxes and takes the footprint of what it links. */
  AnalyzeElements(config: ConfigData): void {
    const entries: string[] = [];
    // Joins two records if both have a box, and otherwise does nothing. `asChild` decides whether
    // the second is listed below the first; `isChild` only marks the line.
    const link = (from: object | undefined, to: object, isChild: boolean, asChild = true) => {
      const [one, two] = [boxOf(from), boxOf(to)];
      if (!from || !one || !two) return;
      if (asChild) one.Childs.push(two);
      this.connections.push(new Connection(one, two, isChild));
      entries.push(`${boxIdOf(from)}-${boxIdOf(to)}`);
    };

    for (const station of config.Stations) {
      // A station without parcels enters the footprint alone, as "MS1" instead of "MS1-F1", so
      // that it still counts in the shape.
      if (!station.HasConnectedParcels) entries.push(boxIdOf(station));
      for (const parcel of station.ConnectedParcels ?? []) {
        if (parcel.Field) link(station, parcel.Field, false);
      }
    }

    for (const field of config.Fields) {
      const first = field.Parcels?.[0];
      // Only an explicit false means no neighbours. If the flag is undefined, the loop runs over
      // whatever neighbours there are.
      if (!field.HasParcels || first?.HasNeighbors === false) entries.push(boxIdOf(field));
      else
        for (const neighbor of first?.NeighborsParcels ?? []) {
          if (neighbor.Field) this.linkFields(field, neighbor.Field, entries);
          else tellMissingField(neighbor);
        }
    }

    const parcelOf = (id: unknown) => config.Parcels.find(({ ParcelId }) => ParcelId === id);
    const zoneOf = (id: unknown) => config.GPSDZones.find(({ ParcelId }) => ParcelId === id);
    // The parent id of a zone may belong to a parcel or to another zone. Both are tried, and a
    // lookup that finds nothing makes no link.
    for (const zone of config.GPSDZones) {
      link(parcelOf(zone.ParentParcelId)?.Field, zone, true);
      link(zoneOf(zone.ParentParcelId), zone, true);
    }
    for (const zone of config.GPSDZones) {
      // Only zones with the highest 32-bit number as parent id, and so without a real parent, get
      // lines from their neighbours.
      if (zone.ParentParcelId !== SpecialValues.MaxUInt32) continue;
      if (!ArrayUtils.isNotEmpty(zone.NeighborsParcelsId)) continue;
      for (const id of zone.NeighborsParcelsId) {
        const parcel = parcelOf(id);
        // The line and its footprint entry are made, but the zone does not become a child and so
        // is not listed below the neighbour.
        link(parcel ? parcel.Field : zoneOf(id), zone, false, false);
      }
    }

    // Sorted, so that the order in which records are visited does not change the key of a layout.
    this.Footprint = entries.sort().join(';');
  }

  /** Neighbours list each other as children, but one line between them is enough. */
  private linkFields(field: FieldRecord, neighbor: FieldRecord, entries: string[]): void {
    const [one, two] = [boxOf(field), boxOf(neighbor)];
    if (!one || !two) return;
    // This comes before the check for a known line, so that each field gets the other as a child.
    // For boxes 2 and 3 the first visit stores "2_3"; the visit from 3 adds its child, finds the
    // pair turned round and stops.
    one.Childs.push(two);
    const key = `${one.Id}_${two.Id}`;
    if ([key, `${two.Id}_${one.Id}`].some((known) => this.connectionsCaches.includes(known)))
      return;
    this.connectionsCaches.push(key);
    this.connections.push(new Connection(one, two));
    // The codes are sorted within the pair, so F1-F2 comes out whichever field is visited first.
    entries.push([boxIdOf(field), boxIdOf(neighbor)].sort().join('-'));
  }

  SortVisualElements(): void {
    const { Station, Loop, MowedLoop, Parcel, GPSDZone, GPSDNoGoZone, DefinedPath } =
      VisualElementType;
    // A parcel box keeps its wired zones, then its parcel neighbours, and no other children. This
    // has to happen before the walk below, which follows the children in their order.
    for (const box of this.visualElements) {
      if (box.Type !== Parcel) continue;
      const zones = box.Childs.filter(
        ({ Type, Content }) => Type === GPSDZone && '_wired' in Content && Content._wired,
      );
      box.Childs = [...zones, ...box.Childs.filter(({ Type }) => Type === Parcel)];
    }
    // Each group takes only boxes that no earlier one has reached, and these stand at depth 1. A
    // parcel below a station is thus listed at 2 and skipped when its own group comes.
    for (const group of [
      [Station],
      [Loop, MowedLoop],
      [Parcel],
      [GPSDZone],
      [GPSDNoGoZone],
      [DefinedPath],
    ]) {
      for (const box of this.visualElements) {
        if (group.includes(box.Type)) this.BuildVisualElementHierarchyFrom(box);
      }
    }
  }

  /**
   * Goes depth first, and the first way to a box decides its depth. The check of the Id also ends
   * the recursion, since neighbouring fields are children of each other.
   */
  BuildVisualElementHierarchyFrom(box: VisualElement, depth = 1): void {
    if (this.visualElementsCaches.includes(box.Id)) return;
    box.DepthLevel = depth;
    this.visualElementsSorted.push(box);
    this.visualElementsCaches.push(box.Id);
    for (const child of box.Childs) this.BuildVisualElementHierarchyFrom(child, depth + 1);
  }

  RefreshElements(): void {
    for (const box of this.visualElements) box?.Refresh();
  }

  RefreshConnections(): void {
    for (const connection of this.connections) connection?.Refresh();
  }

  // A diagram with boxes where somebody put them. No screen shows one today.

  /** The key of a stored layout. */
  get FootprintHash(): string {
    // Worth reading only after AnalyzeElements, because Clear empties the footprint.
    return EncodeUtils.SHA1(this.Footprint);
  }

  /** True when every box has a place; a list needs none. */
  PlaceElements(sortMode = false): boolean {
    if (sortMode) return true;
    for (const [id, position] of this.Models.get(this.FootprintHash) ?? []) {
      // The first position known for a code wins over those of later layouts.
      if (!this.modelsCache.has(id)) this.modelsCache.set(id, position);
    }
    // No-go zones are neither placed nor counted. `map` runs to the end before `every` looks at
    // the results, so one box without a place does not keep the later ones from getting theirs.
    return this.visualElements
      .filter(({ Type }) => Type !== VisualElementType.GPSDNoGoZone)
      .map((box) => {
        const { X, Y } = this.modelsCache.get(boxIdOf(box.Content)) ?? {};
        const isPlaced = Check.IsNumber(X) && Check.IsNumber(Y);
        if (isPlaced) Object.assign(box, { X, Y });
        return isPlaced;
      })
      .every(Boolean);
  }

  GetModel(): ConfigSchemaModel {
    return Object.assign(new ConfigSchemaModel(), {
      Footprint: this.Footprint,
      Hash: this.FootprintHash,
      Data: this.visualElements.map(({ Content, X, Y }) => ({ Id: boxIdOf(Content), X, Y })),
    });
  }
}

/**
 * IsLoop is asked first, so a field with both flags is no busy loop, and IsMowedLoop counts only
 * together with IsLoop.
 */
function kindOf(field: FieldRecord): VisualElementType {
  if (field.IsLoop) return field.IsMowedLoop ? VisualElementType.MowedLoop : VisualElementType.Loop;
  return field.IsBusyLoop ? VisualElementType.BusyLoop : VisualElementType.Parcel;
}

/**
 * Looks at the first parcel id alone. If it is not found, the user gets a toast, with a dash where
 * the field has no id at all.
 */
function hasFirstParcel(field: FieldRecord, config: ConfigData): boolean {
  const id = field.ParcelsId?.[0];
  if (config.Parcels.some((parcel) => parcel?.ParcelId === id)) return true;
  tellMissing('parcel', [id ?? '–'], 'Missing Parcel Id {0} from configuration Parcels!');
  return false;
}

function tellMissingField(neighbor: { _name: string; FieldId?: number }): void {
  tellMissing(
    'field',
    [neighbor.FieldId ?? '–', neighbor._name],
    'Missing Field Id {0} from configuration Fields definition! Check configuration file for {1}.',
  );
}

/**
 * The text goes along with the key and the parameters, which fill {0} and {1}. The toast has no
 * time limit.
 */
function tellMissing(what: string, parameters: unknown[], text: string): void {
  const key = `configurator.parsing.error.missing.${what}.object`;
  const message = surroundings.translate(key, parameters, text);
  surroundings.notify(new ToastMessage(message, Severity.Error, ToastMessage.INFINITE_DURATION));
}
