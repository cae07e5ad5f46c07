import type { NgZone } from '@angular/core';
import type { Feature } from 'geojson';
import type {
  GeoJSONSource,
  GeoJSONSourceSpecification,
  LayerSpecification,
  Map as LibraryMap,
} from 'maplibre-gl';
import {
  isArea,
  isMarker,
  type MapArea,
  type MapLine,
  type MapMarker,
  type MapShape,
} from './shapes';

/** Shapes that stay, and those that change with each step of a robot: the map then looks at the few of them alone. */
const SHAPES = 'shapes';
const LIVE = 'live shapes';

/**
 * Shapes that the map draws by itself, by the thousand if need be: only what has changed is handed over to it, and
 * several changes in one go together.
 */
export class Features {
  private readonly ids = new Map<MapShape, number>();
  private readonly shapes = new Map<number, MapShape>();
  /** Where the map has them. */
  private readonly places = new Map<number, string>();
  private readonly changed = new Set<number>();
  private next = 1;

  constructor(
    private readonly map: LibraryMap,
    private readonly zone: NgZone,
  ) {}

  get all(): MapShape[] {
    return [...this.ids.keys()];
  }

  withId(id: string | number | undefined): MapShape | undefined {
    return this.shapes.get(Number(id));
  }

  add(shape: MapShape): void {
    const id = this.next++;
    this.ids.set(shape, id);
    this.shapes.set(id, shape);
    this.change(id);
  }

  redraw(shape: MapShape): void {
    const id = this.ids.get(shape);
    if (id !== undefined) this.change(id);
  }

  remove(shape: MapShape): void {
    const id = this.ids.get(shape);
    if (id === undefined) return;
    this.ids.delete(shape);
    this.shapes.delete(id);
    this.change(id);
  }

  private change(id: number): void {
    if (!this.changed.size) {
      this.zone.runOutsideAngular(() => queueMicrotask(() => this.tell()));
    }
    this.changed.add(id);
  }

  private tell(): void {
    const { map, places, changed } = this;
    const news = new Map<string, { remove: number[]; add: Feature[] }>();
    const newsOf = (source: string) => {
      if (!news.has(source)) news.set(source, { remove: [], add: [] });
      return news.get(source)!;
    };
    for (const id of changed) {
      const shape = this.shapes.get(id);
      const [before, now] = [places.get(id), shape && (shape.live ? LIVE : SHAPES)];
      if (before && before !== now) newsOf(before).remove.push(id);
      if (shape && now) {
        newsOf(now).add.push(isMarker(shape) ? dotFeature(shape, id) : lineFeature(shape, id));
        places.set(id, now);
      } else places.delete(id);
    }
    changed.clear();
    // The map may have ended meanwhile.
    if (!map.style) return;
    for (const [source, diff] of news) void map.getSource<GeoJSONSource>(source)?.updateData(diff);
  }
}

/** Colours of eight digits have the opacity first; style sheets want it last. */
function cssColor(color: string): string {
  return color.replace(/^#([\da-f]{2})([\da-f]{6})$/i, '#$2$1');
}

function lineFeature(shape: MapLine | MapArea, id: number): Feature {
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

function dotFeature({ position, dot, zIndex = 0, visible = true }: MapMarker, id: number) {
  return {
    type: 'Feature',
    id,
    properties: { color: dot, zIndex, visible },
    geometry: { type: 'Point', coordinates: [position.lng, position.lat] },
  } satisfies Feature;
}

const nothing: GeoJSONSourceSpecification = {
  type: 'geojson',
  data: { type: 'FeatureCollection', features: [] },
  // A centimetre, as exact as robots know their place. Closer, the map would cut the shapes into more and more squares.
  maxzoom: 18,
  tolerance: 0.1,
};

export const sources = { [SHAPES]: nothing, [LIVE]: nothing };

function linesOf(source: string): LayerSpecification[] {
  const line: LayerSpecification & { type: 'line' } = {
    id: `${source}: lines`,
    type: 'line',
    source,
    filter: ['all', ['get', 'visible'], ['has', 'width'], ['!', ['has', 'pattern']]],
    layout: { 'line-join': 'round', 'line-cap': 'round', 'line-sort-key': ['get', 'zIndex'] },
    paint: { 'line-color': ['get', 'color'], 'line-width': ['get', 'width'] },
  };
  return [
    line,
    {
      ...line,
      id: `${source}: dashed lines`,
      filter: ['all', ['get', 'visible'], ['==', ['get', 'pattern'], 'dashed']],
      layout: { ...line.layout, 'line-cap': 'butt' },
      paint: { ...line.paint, 'line-dasharray': [4, 4] },
    },
    {
      ...line,
      id: `${source}: dotted lines`,
      filter: ['all', ['get', 'visible'], ['==', ['get', 'pattern'], 'dotted']],
      paint: { ...line.paint, 'line-dasharray': [0, 2] },
    },
  ];
}

const dotsOf = (source: string): LayerSpecification => ({
  id: `${source}: dots`,
  type: 'circle',
  source,
  filter: ['all', ['get', 'visible'], ['!', ['has', 'width']]],
  layout: { 'circle-sort-key': ['get', 'zIndex'] },
  paint: {
    'circle-color': ['get', 'color'],
    'circle-radius': 6,
    'circle-stroke-color': '#fff',
    'circle-stroke-width': 2,
  },
});

const dots = [SHAPES, LIVE].map(dotsOf);
export const DOTS = dots.map(({ id }) => id);

export const layers: LayerSpecification[] = [
  {
    id: 'areas',
    type: 'fill',
    source: SHAPES,
    filter: ['all', ['get', 'visible'], ['has', 'fill']],
    layout: { 'fill-sort-key': ['get', 'zIndex'] },
    paint: { 'fill-color': ['get', 'fill'], 'fill-antialias': false },
  },
  ...[SHAPES, LIVE].flatMap(linesOf),
  ...dots,
];
