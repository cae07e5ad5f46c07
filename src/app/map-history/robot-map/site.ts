import type { MapService } from '@app/map';
import type { LatLng } from '@app/platform';

const GREEN = '#33ff00';

interface Feature {
  type?: string;
  properties?: { strokeWidth?: number; color?: string } | null;
  geometry?: { coordinates?: unknown } | null;
}

/** The outlines of a robot's site, from a GeoJSON text. */
export class SiteDrawing {
  points: LatLng[] = [];
  private ids: string[] = [];

  constructor(private readonly map: MapService) {}

  /** Fails when the text can't be read. Without a text, or without outlines in it, the old ones stay. */
  draw(geoJson: string | null | undefined): void {
    if (!geoJson) return;
    const { type, features } = JSON.parse(geoJson) as { type?: string; features?: Feature[] };
    if (type !== 'FeatureCollection' || !features?.length) return;
    this.clear();
    features.forEach((feature, index) => {
      const points = feature.type === 'Feature' ? ringOf(feature) : [];
      const { strokeWidth, color } = feature.properties ?? {};
      const stroke = /^#[\da-f]{6}$/i.test(color ?? '') ? color! : GREEN;
      const id = `geojson${index}`;
      // A tenth of the colour lets the ground through.
      const fill = `#1a${stroke.slice(1)}`;
      if (!this.map.SetPolyGon(id, points, Number(strokeWidth) || undefined, 3, stroke, fill))
        return;
      this.ids.push(id);
      this.points.push(...points);
    });
  }

  clear(): void {
    for (const id of this.ids.splice(0)) this.map.forget(id);
    this.points = [];
  }
}

function ringOf({ geometry }: Feature): LatLng[] {
  const coordinates = geometry?.coordinates;
  if (!Array.isArray(coordinates) || !coordinates.length) return [];
  const ring: unknown = Array.isArray(coordinates[0]?.[0]) ? coordinates[0] : coordinates;
  return (ring as unknown[][]).map(([longitude, latitude]) => {
    const [lat, lng] = [Number(latitude), Number(longitude)];
    if (!Number.isFinite(lat) || !Number.isFinite(lng)) throw new Error('a point without a place');
    return { lat, lng };
  });
}
