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
import type { Strokes } from './strokes';

const AREAS = 'areas';

/** Shapes that the map draws by itself, by the thousand if need be. Several changes in one go are drawn together. */
export class Features {
  private readonly layer = new StrokeLayer();
  /** With the level on which each stands. */
  private readonly shapes = new Map<MapShape, Strokes>();
  private areas: MapArea[] = [];
  private isChanged = false;
  private areAreasChanged = false;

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
    return [...this.shapes.keys()];
  }

  add(shape: MapShape): void {
    const level = this.layer.levels[levelOf(shape)];
    this.shapes.set(shape, level);
    level.add(shape);
    this.noteChange(shape);
  }

  redraw(shape: MapShape): void {
    const level = this.shapes.get(shape);
    if (!level) return;
    if (level === this.layer.levels[levelOf(shape)]) level.change(shape);
    else {
      this.remove(shape);
      this.add(shape);
    }
    this.noteChange(shape);
  }

  remove(shape: MapShape): void {
    this.shapes.get(shape)?.remove(shape);
    if (this.shapes.delete(shape)) this.noteChange(shape);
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

  private noteChange(shape: MapShape): void {
    this.areAreasChanged ||= isArea(shape);
    if (this.isChanged) return;
    this.isChanged = true;
    this.zone.runOutsideAngular(() => queueMicrotask(() => this.draw()));
  }

  private draw(): void {
    const { map, layer } = this;
    // The map may have ended meanwhile, or waits for the graphics card.
    if (!map.style?.getLayer(layer.id)) return;
    if (this.areAreasChanged) this.drawAreas();
    this.isChanged = this.areAreasChanged = false;
    map.triggerRepaint();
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
  return !shape.pattern || shape.pattern === 'edged' ? Level.Lines : Level.Patterns;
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
