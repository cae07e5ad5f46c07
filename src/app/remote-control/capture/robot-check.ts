import { text } from '@app/core';
import { ConfigurationShared, isGeoPoint } from '@app/config-model';
import { MapShapeType } from '@app/model';
import { type CapturedPoint, CaptureMode, type CoordinatesReply } from '@app/robot-link';
import { toGeoPoint } from './ring';
import type { FilterValue } from './settings';

/** From here on the robot thins out what the automatic capture has taken. */
const WORTH_FILTERING = 4;

export interface Checking {
  isArea: boolean;
  /** Of the object. */
  name: string;
  filter: FilterValue;
  /** `samples` are latitude, longitude, latitude, longitude and so on. */
  ask: (samples: number[], kind: MapShapeType, filter?: FilterValue) => Promise<CoordinatesReply>;
  /** What the robot does now. */
  tell: (caption: string) => void;
}

/** Points that a person took stand alone; those of the automatic capture belong together, up to the next gap. */
export function runsOf(points: readonly CapturedPoint[]): CapturedPoint[][] {
  const runs: CapturedPoint[][] = [];
  points.forEach((point, index) => {
    const isAuto = point.mode === CaptureMode.AUTO && !point.gap;
    const isGoingOn = isAuto && points[index - 1]?.mode === point.mode;
    if (isGoingOn) runs[runs.length - 1].push(point);
    else runs.push([point]);
  });
  return runs;
}

/** The points as the robot wants them. Fails with a text that can be shown when it doesn't want them at all. */
export async function checkPoints(
  points: readonly CapturedPoint[],
  checking: Checking,
): Promise<CapturedPoint[]> {
  const { isArea, name, ask, tell } = checking;
  const kept = await filterPath(runsOf(points), checking);
  if (isArea && !ConfigurationShared.IsPolygonValid(kept.map(toGeoPoint)).Validity) {
    throw new Error(
      text(
        'configurator.map.gps.coordinates.invalid',
        'GPS Zone coordinates are invalid! {0}',
        name,
      ),
    );
  }
  if (kept.length < (isArea ? 3 : 2)) {
    throw new Error(
      text(
        'robot.direct.link.discovery.gps.zone.filter.min.coordinates.invalid',
        'Not enough coordinates to validate the discovery! Please try add more points...',
      ),
    );
  }
  tell(
    text(
      'robot.direct.link.discovery.gps.zone.validating',
      'Robot is validating the new gps area...',
    ),
  );
  const verdict = isArea
    ? await ask(samplesOf([...kept, kept[0]]), MapShapeType.POLYGON)
    : await ask(samplesOf(kept), MapShapeType.TRAJECTORY);
  if (verdict.isValid === true) return kept;
  throw new Error(
    text(
      'robot.direct.link.discovery.gps.zone.polygon.invalid',
      'Provided coordinates are invalid! {0} Please retry with new ones...',
      reasonOf(verdict),
    ),
  );
}

async function filterPath(
  runs: CapturedPoint[][],
  { filter, ask, tell }: Checking,
): Promise<CapturedPoint[]> {
  tell(
    text(
      'robot.direct.link.discovery.gps.zone.robot.filtering',
      'Robot is filtering the trajectory...',
    ),
  );
  const kept: CapturedPoint[] = [];
  for (const run of runs) {
    if (run.length < WORTH_FILTERING) {
      kept.push(...run);
      continue;
    }
    const reply = await ask(samplesOf(run), MapShapeType.TRAJECTORY, filter);
    if (reply.isValid === false) {
      throw new Error(
        text(
          'robot.direct.link.discovery.gps.zone.filter.invalid',
          'Provided coordinates to filter are invalid! {0} Please retry with new ones...',
          reasonOf(reply),
        ),
      );
    }
    const filtered = reply.isValid === true && pointsIn(reply.filteredArray);
    if (filtered && run[0].gap) filtered[0].gap = true;
    kept.push(...(filtered || run));
  }
  return kept;
}

const samplesOf = (points: readonly CapturedPoint[]) =>
  points.flatMap(({ lat, lng }) => [lat, lng]);

const reasonOf = ({ msg }: CoordinatesReply) =>
  msg && typeof msg === 'string' ? `\n${msg}\n` : '\n';

/** Null when the robot has sent anything but pairs of places on earth. */
function pointsIn(samples: unknown): CapturedPoint[] | null {
  if (!Array.isArray(samples) || !samples.length || samples.length % 2) return null;
  const points: CapturedPoint[] = [];
  for (let index = 0; index < samples.length; index += 2) {
    const [lat, lng] = samples.slice(index, index + 2) as number[];
    if (!isGeoPoint({ Latitude: lat, Longitude: lng })) return null;
    points.push({ lat, lng, mode: CaptureMode.AUTO });
  }
  return points;
}
