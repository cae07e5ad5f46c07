import { inject, Injectable } from '@angular/core';
import { RecordedBorders } from '@app/core';
import {
  type AnyGPSObject,
  ConfigurationHandler,
  type GPSObject,
  type GPSZoneItem,
  nameOf,
} from '@app/config-model';
import { GPSZoneType } from '@app/model';
import { type DiscoveryHistory, readDiscoveryHistory, zoneIdOf } from './capture-record';

const { GPSDEFINEDPATH, GPSDZ_NO_WIRE, GPSNOGOZ } = GPSZoneType;

/** An object that the robot has now, as a recorded border names it. */
interface Present {
  place: string;
  name: string;
  id: number;
}

/**
 * Whose border a recorded one is. It lies at the number of its object, and others may have made that anew since, or given
 * its number to the next one.
 */
@Injectable({ providedIn: 'root' })
export class RecordedObjects {
  /** What lies at an object's place under another name: perhaps it has been renamed, perhaps this isn't its own. */
  private doubtful: DiscoveryHistory | null = null;
  /** Objects, with their robots, that the user has been told of in this run. */
  private readonly told = new Set<string>();
  private readonly borders = inject(RecordedBorders);

  /** What was recorded of this object last. It lies at its place from now on. */
  async find(
    zone: GPSZoneItem | null,
    serial: string,
    until?: AbortSignal,
  ): Promise<DiscoveryHistory | null> {
    const place = zoneIdOf(zone);
    const here = readDiscoveryHistory(await this.borders.read(serial, place, until));
    this.doubtful = null;
    if (!zone || here?.currentGpsZoneName === zone.label) return here;
    const others = (await this.all(serial)).filter((border) => border.currentGpsZoneId !== place);
    const named = others.find((border) => isNamed(border, zone));
    if (named && here) this.setAside(here);
    const there = named ?? (here ? null : others.find((border) => isOfOtherKind(border, zone)));
    const found = there ? await this.move(there, place) : here;
    if (!named) this.doubtful = found;
    return found;
  }

  private async all(serial: string): Promise<DiscoveryHistory[]> {
    const borders = await this.borders.readAll(serial);
    return borders.flatMap((border) => readDiscoveryHistory(border) ?? []);
  }

  private async move(border: DiscoveryHistory, place: string): Promise<DiscoveryHistory> {
    const { borders } = this;
    const { currentRobotSerial: serial, currentGpsZoneId: before } = border;
    const moved = { ...border, currentGpsZoneId: place };
    borders.write(moved);
    if (await borders.isKept(serial, place)) borders.forget(serial, before);
    return moved;
  }

  /** To a number that no object has. It is found again by its name. */
  private setAside(border: DiscoveryHistory): void {
    const place = `${kindOf(border.currentGpsZoneId)}/${Date.now()}`;
    this.borders.write({ ...border, currentGpsZoneId: place });
  }

  /** Before a border of this name is written there, or deleted: another object's stays. */
  makeRoom(place: string, name: string): void {
    const { doubtful } = this;
    this.doubtful = null;
    const isOther = doubtful?.currentGpsZoneId === place && doubtful.currentGpsZoneName !== name;
    if (isOther) this.setAside(doubtful);
  }

  /** Names of objects that the robot no longer has, although their borders were never saved. Each is told once in a run. */
  async missing(): Promise<string[]> {
    const robot = ConfigurationHandler.GetInstance().GetRobot();
    if (!robot) return [];
    const borders = await this.all(robot.SerialNumber);
    const objects = presentObjects();
    const missing: string[] = [];
    for (const border of borders.filter(isUnsaved)) {
      const { currentGpsZoneId: place, currentGpsZoneName: name } = border;
      const key = `${robot.SerialNumber}/${name}`;
      const isGone = !objects.some((object) => object.place === place || object.name === name);
      if (!isGone || this.told.has(key)) continue;
      this.told.add(key);
      missing.push(name);
    }
    return missing;
  }
}

function presentObjects(): Present[] {
  const { GPSDZones, GPSDNoGoZones, DefinedPaths } =
    ConfigurationHandler.GetInstance().GetConfigData();
  const as = (type: GPSZoneType) => (data: GPSObject) => {
    const { ParcelId, Id }: AnyGPSObject = data;
    const id = (ParcelId ?? Id)!;
    return { id, place: zoneIdOf({ id, type }), name: nameOf(data) };
  };
  return [
    ...GPSDZones.map(as(GPSDZ_NO_WIRE)),
    ...GPSDNoGoZones.map(as(GPSNOGOZ)),
    ...(DefinedPaths ?? []).map(as(GPSDEFINEDPATH)),
  ];
}

/** The robot still has the object as it was when it was recorded. */
const isThere = ({ currentGpsZoneId, currentGpsZoneName }: DiscoveryHistory): boolean =>
  presentObjects().some(
    ({ place, name }) => place === currentGpsZoneId && name === currentGpsZoneName,
  );

const kindOf = (place: string): string => place.split('/')[0];

/** As it was read, but with the number that it has now: others may have made it anew since. */
export function withPresentNumber(zone: GPSZoneItem): GPSZoneItem {
  const place = zoneIdOf(zone);
  const named = presentObjects().filter(
    (object) => object.name === zone.label && kindOf(object.place) === kindOf(place),
  );
  if (named.length !== 1 || named[0].place === place) return zone;
  const [{ id }] = named;
  const number = zone.data && 'ParcelId' in zone.data ? 'ParcelId' : 'Id';
  return { ...zone, id, data: { ...zone.data, [number]: id } as GPSObject };
}

/** The object has been made anew, under another number. */
const isNamed = (border: DiscoveryHistory, zone: GPSZoneItem): boolean =>
  border.currentGpsZoneName === zone.label &&
  kindOf(border.currentGpsZoneId) === kindOf(zoneIdOf(zone)) &&
  !isThere(border);

/**
 * An area that becomes a no-go zone keeps its number, and so does a no-go zone; an early version even had one place for
 * both. What lies at the other kind's place belongs to this object when the robot has no such other one, or when it was
 * recorded under the name of this one alone.
 */
function isOfOtherKind(border: DiscoveryHistory, zone: GPSZoneItem): boolean {
  if (zone.type === GPSDEFINEDPATH) return false;
  const type = zone.type === GPSNOGOZ ? GPSDZ_NO_WIRE : GPSNOGOZ;
  const place = zoneIdOf({ ...zone, type });
  if (border.currentGpsZoneId !== place) return false;
  const hasOther = presentObjects().some((object) => object.place === place);
  return !hasOther || (border.currentGpsZoneName === zone.label && !isThere(border));
}

/** Of what a version before has recorded, nobody knows it. */
const isUnsaved = ({ currentHistory, currentIndex, knownBorders }: DiscoveryHistory): boolean =>
  !!knownBorders && !currentHistory[currentIndex].saved;
