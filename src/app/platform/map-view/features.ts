import type { Feature } from 'geojson';
import type {
  GeoJSONSource,
  GeoJSONSourceSpecification,
  LayerSpecification,
  Map as LibraryMap,
} from 'maplibre-gl';
import { isArea, type MapArea, type MapLine, type MapMarker } from './shapes';

/**
 * Shapes that the map draws by itself, by the thousand if need be: only what has changed is handed over to it, and
 * several changes in one go together.
 */
export class Features<Shape> {
  private readonly ids = new Map<Shape, number>();
  private readonly shapes = new Map<number, Shape>();
  private readonly changed = new Map<number, Feature | null>();
  private next = 1;

  constructor(
    private readonly map: LibraryMap,
    private readonly source: string,
    private readonly draw: (shape: Shape, id: number) => Feature,
  ) {}

  get all(): Shape[] {
    return [...this.ids.keys()];
  }

  withId(id: string | number | undefined): Shape | undefined {
    return this.shapes.get(Number(id));
  }

  add(shape: Shape): void {
    const id = this.next++;
    this.ids.set(shape, id);
    this.shapes.set(id, shape);
    this.redraw(shape);
  }

  redraw(shape: Shape): void {
    const id = this.ids.get(shape);
    if (id !== undefined) this.change(id, this.draw(shape, id));
  }

  /** False when it isn't there. */
  remove(shape: Shape): boolean {
    const id = this.ids.get(shape);
    if (id === undefined) return false;
    this.ids.delete(shape);
    this.shapes.delete(id);
    this.change(id, null);
    return true;
  }

  private change(id: number, feature: Feature | null): void {
    if (!this.changed.size) queueMicrotask(() => this.tell());
    this.changed.set(id, feature);
  }

  private tell(): void {
    const changes = [...this.changed];
    this.changed.clear();
    // The map may have ended meanwhile.
    const source = this.map.style && this.map.getSource<GeoJSONSource>(this.source);
    void source?.updateData({
      remove: changes.filter(([, feature]) => !feature).map(([id]) => id),
      add: changes.flatMap(([, feature]) => feature ?? []),
    });
  }
}

/** Colours of eight digits have the opacity first; style sheets want it last. */
function cssColor(color: string): string {
  return color.replace(/^#([\da-f]{2})([\da-f]{6})$/i, '#$2$1');
}

export function lineFeature(shape: MapLine | MapArea, id: number): Feature {
  const { points, width, color, zIndex = 0, visible = true, pattern } = shape;
  const coordinates = points.map(({ lat, lng }) => [lng, lat]);
  const properties = { width, color: cssColor(color), zIndex, visible, pattern };
  if (!isArea(shape))
    return { type: 'Feature', id, properties, geometry: { type: 'LineString', coordinates } };
  return {
    type: 'Feature',
    id,
    properties: { ...properties, fill: cssColor(shape.fillColor) },
    geometry: { type: 'Polygon', coordinates: [coordinates] },
  };
}

export function dotFeature({ position, dot, zIndex = 0, visible = true }: MapMarker, id: number) {
  return {
    type: 'Feature',
    id,
    properties: { color: dot, zIndex, visible },
    geometry: { type: 'Point', coordinates: [position.lng, position.lat] },
  } satisfies Feature;
}

export const SHAPES = 'shapes';
export const DOTS = 'dots';

const nothing: GeoJSONSourceSpecification = {
  type: 'geojson',
  data: { type: 'FeatureCollection', features: [] },
  // Robots know their place to a centimetre, and people look that closely.
  maxzoom: 22,
  tolerance: 0.1,
};

export const sources = { [SHAPES]: nothing, [DOTS]: nothing };

const line: LayerSpecification & { type: 'line' } = {
  id: 'lines',
  type: 'line',
  source: SHAPES,
  filter: ['all', ['get', 'visible'], ['!', ['has', 'pattern']]],
  layout: { 'line-join': 'round', 'line-cap': 'round', 'line-sort-key': ['get', 'zIndex'] },
  paint: { 'line-color': ['get', 'color'], 'line-width': ['get', 'width'] },
};

export const layers: LayerSpecification[] = [
  {
    id: 'areas',
    type: 'fill',
    source: SHAPES,
    filter: ['all', ['get', 'visible'], ['has', 'fill']],
    layout: { 'fill-sort-key': ['get', 'zIndex'] },
    paint: { 'fill-color': ['get', 'fill'], 'fill-antialias': false },
  },
  line,
  {
    ...line,
    id: 'dashed lines',
    filter: ['all', ['get', 'visible'], ['==', ['get', 'pattern'], 'dashed']],
    layout: { ...line.layout, 'line-cap': 'butt' },
    paint: { ...line.paint, 'line-dasharray': [4, 4] },
  },
  {
    ...line,
    id: 'dotted lines',
    filter: ['all', ['get', 'visible'], ['==', ['get', 'pattern'], 'dotted']],
    paint: { ...line.paint, 'line-dasharray': [0, 2] },
  },
  {
    id: DOTS,
    type: 'circle',
    source: DOTS,
    filter: ['get', 'visible'],
    layout: { 'circle-sort-key': ['get', 'zIndex'] },
    paint: {
      'circle-color': ['get', 'color'],
      'circle-radius': 6,
      'circle-stroke-color': '#fff',
      'circle-stroke-width': 2,
    },
  },
];
