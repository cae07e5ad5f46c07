import type { NgZone } from '@angular/core';
import type { Feature } from 'geojson';
import type {
  GeoJSONSource,
  GeoJSONSourceSpecification,
  LayerSpecification,
  Map as LibraryMap,
  PointLike,
} from 'maplibre-gl';
import { isArea, isMarker, type MapArea, type MapShape } from './shapes';
import { Level, StrokeLayer } from './stroke-layer';
import { strokesOf } from './strokes';

const AREAS = 'areas';

/**
 * Shapes that the map draws by itself, by the thousand if need be. Only what has changed is looked at again, and several
 * changes in one go are drawn together.
 */
export class Features {
  /** What stands on each level, in the order in which it came. */
  private readonly levels = new Map(
    [Level.Lines, Level.Patterns, Level.Dots].map((level) => [level, new Set<MapShape>()]),
  );
  private readonly layer = new StrokeLayer();
  private readonly strokes = new WeakMap<MapShape, Float32Array>();
  private areas: MapArea[] = [];
  /** What has to be drawn again. */
  private readonly changed = new Set<Level | typeof AREAS>();

  constructor(
    private readonly map: LibraryMap,
    private readonly zone: NgZone,
  ) {
    // Again whenever the graphics card has forgotten everything: phones take it away from applications in the background.
    map.on('style.load', () => {
      map.addLayer(this.layer);
      this.draw();
    });
  }

  get all(): MapShape[] {
    return [...this.levels.values()].flatMap((shapes) => [...shapes]);
  }

  add(shape: MapShape): void {
    this.change(shape, levelOf(shape));
  }

  redraw(shape: MapShape): void {
    const isThere = [...this.levels.values()].some((shapes) => shapes.has(shape));
    if (isThere) this.change(shape, levelOf(shape));
  }

  remove(shape: MapShape): void {
    this.change(shape, null);
  }

  /** The uppermost one that wants taps. */
  areaAt(point: PointLike): MapArea | undefined {
    return (
      this.map
        .queryRenderedFeatures(point, { layers: [AREAS] })
        .map(({ id }) => this.areas[Number(id)])
        // One that has just been taken away may still be in sight.
        .find((area?: MapArea) => area?.tappable)
    );
  }

  private change(shape: MapShape, now: Level | null): void {
    const { changed, levels, strokes } = this;
    if (!changed.size) this.zone.runOutsideAngular(() => queueMicrotask(() => this.draw()));
    strokes.delete(shape);
    for (const [level, shapes] of levels) {
      if (level === now) shapes.add(shape);
      else if (!shapes.delete(shape)) continue;
      changed.add(level);
    }
    if (isArea(shape)) changed.add(AREAS);
  }

  private draw(): void {
    const { map, changed, layer } = this;
    // The map may have ended meanwhile, or waits for the graphics card.
    if (!map.style?.getLayer(layer.id)) return;
    const news = [...changed];
    changed.clear();
    for (const what of news) {
      if (what === AREAS) this.drawAreas();
      else this.drawLevel(what);
    }
    map.triggerRepaint();
  }

  private drawLevel(level: Level): void {
    const { levels, strokes, layer } = this;
    const shown = [...levels.get(level)!]
      .filter(({ visible }) => visible !== false)
      .sort((a, b) => (a.zIndex ?? 0) - (b.zIndex ?? 0));
    for (const shape of shown) if (!strokes.has(shape)) strokes.set(shape, strokesOf(shape));
    layer.show(
      level,
      shown.map((shape) => strokes.get(shape)!),
    );
  }

  private drawAreas(): void {
    const { map } = this;
    this.areas = this.all.filter(isArea);
    const features = this.areas.map(areaFeature);
    void map.getSource<GeoJSONSource>(AREAS)?.setData({ type: 'FeatureCollection', features });
    // Without areas, the map needn't look after them in each frame.
    map.setLayoutProperty(AREAS, 'visibility', features.length ? 'visible' : 'none');
  }
}

function levelOf(shape: MapShape): Level {
  if (isMarker(shape)) return Level.Dots;
  return shape.pattern ? Level.Patterns : Level.Lines;
}

function areaFeature({ points, fillColor, zIndex = 0, visible = true }: MapArea, id: number) {
  return {
    type: 'Feature',
    id,
    properties: { color: cssColor(fillColor), zIndex, visible },
    geometry: { type: 'Polygon', coordinates: [points.map(({ lat, lng }) => [lng, lat])] },
  } satisfies Feature;
}

/** Colours of eight digits have the opacity first; style sheets want it last. */
function cssColor(color: string): string {
  return color.replace(/^#([\da-f]{2})([\da-f]{6})$/i, '#$2$1');
}

export const sources: Record<string, GeoJSONSourceSpecification> = {
  [AREAS]: {
    type: 'geojson',
    data: { type: 'FeatureCollection', features: [] },
    // A centimetre, as exact as robots know their place. Closer, the map would cut areas into more and more squares.
    maxzoom: 18,
    tolerance: 0.1,
  },
};

export const layers: LayerSpecification[] = [
  {
    id: AREAS,
    type: 'fill',
    source: AREAS,
    filter: ['get', 'visible'],
    layout: { 'fill-sort-key': ['get', 'zIndex'], visibility: 'none' },
    paint: { 'fill-color': ['get', 'color'], 'fill-antialias': false },
  },
];
