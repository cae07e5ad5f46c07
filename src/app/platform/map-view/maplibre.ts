import type { NgZone } from '@angular/core';
import { ApplicationEnvironment, MapType } from '@app/model';
import {
  AttributionControl,
  Map as LibraryMap,
  NavigationControl,
  prewarm,
  getVersion,
  setWorkerUrl,
  type StyleSpecification,
} from 'maplibre-gl';
import { Subject } from 'rxjs';
import { Dots } from './dots';
import { coveredMargins, leavingRoom } from './covered';
import { Features, layers, sources } from './features';
import { MapPins } from './map-pins';
import type { Camera, MapControls, MapNames, Margins, OpenedMap } from './map-view';
import {
  type AreaOptions,
  drawn,
  isMarker,
  type LatLng,
  type LineOptions,
  type MapArea,
  type MapLine,
  type MapMarker,
  type MapShape,
  type MarkerOptions,
  toLatLng,
} from './shapes';

/** The library's tiles are twice as large. */
const ZOOM_OFFSET = 1;
/** How close `fit` goes when the points lie in one place. */
const CLOSEST_FIT = 20;
const ANIMATION = 350;

/** The style sheet and the worker stand beside the application, where they can be had one by one. */
const fileOfLibrary = (name: string) =>
  new URL(`maplibre/${name}?v=${getVersion()}`, document.baseURI).href;

let prepared: Promise<void> | undefined;

/** Fetches what the first map needs besides this code, and keeps it: later maps can do without a network. */
export function prepare(): Promise<void> {
  return (prepared ??= new Promise<void>((resolve, reject) => {
    setWorkerUrl(fileOfLibrary('maplibre-gl-worker.mjs'));
    prewarm();
    const sheet = document.createElement('link');
    sheet.rel = 'stylesheet';
    sheet.href = fileOfLibrary('maplibre-gl.css');
    sheet.onload = () => resolve();
    sheet.onerror = () => {
      sheet.remove();
      prepared = undefined;
      reject(new Error(`${sheet.href} cannot be loaded`));
    };
    // First, so that the application's own rules hold over the library's.
    document.head.prepend(sheet);
  }));
}

/** A map drawn by MapLibre. Create it outside Angular's zone, in which it would have every frame checked. */
export class LibreView implements OpenedMap {
  readonly mapTap$ = new Subject<LatLng>();
  readonly shapeTap$ = new Subject<MapShape>();
  readonly dragEnd$ = new Subject<MapMarker>();
  readonly cameraChange$ = new Subject<Camera>();
  covers = (): Iterable<Element> => [];

  private readonly map: LibraryMap;
  private readonly pins: MapPins;
  private readonly features: Features;
  private readonly dots: Dots;
  private navigation?: NavigationControl;
  private readonly controls: MapControls = {
    compass: false,
    zoomButtons: false,
    zoomGestures: true,
    moveGestures: true,
    turnGestures: true,
    tiltGestures: true,
  };
  private type?: MapType;
  private ended = false;

  constructor(
    container: HTMLElement,
    { target, zoom, bearing, tilt }: Camera,
    names: MapNames,
    private readonly zone: NgZone,
  ) {
    this.map = new LibraryMap({
      container,
      // As everything is framed later on: by then, that code has run once and is fast.
      bounds: [target, target],
      fitBoundsOptions: { maxZoom: zoom - ZOOM_OFFSET, linear: true },
      bearing,
      pitch: tilt,
      maxZoom: 24,
      attributionControl: false,
      locale: {
        'Map.Title': names.map,
        'NavigationControl.ZoomIn': names.closer,
        'NavigationControl.ZoomOut': names.wider,
        'NavigationControl.ResetBearing': names.north,
        'AttributionControl.ToggleAttribution': names.sources,
      },
      // Nothing fades on these maps, and a move would be followed by frames for it.
      fadeDuration: 0,
      style: {
        version: 8,
        sources,
        layers,
      },
    });
    // Whoever moves the camera or draws does it inside the zone, and the frames that follow would be there, too.
    const { triggerRepaint } = this.map;
    this.map.triggerRepaint = () => zone.runOutsideAngular(() => triggerRepaint.call(this.map));
    this.map.on('style.load', () => {
      if (this.type !== undefined) this.setType(this.type);
    });
    this.features = new Features(this.map, zone);
    this.pins = new MapPins(this.map, zone, (pin) => this.tell(this.dragEnd$, pin));
    this.dots = new Dots(this.map, this.features, (dot) => this.tell(this.dragEnd$, dot));
    const { attribution } = ApplicationEnvironment.MapTiles;
    if (attribution) {
      const control = new AttributionControl({ compact: true, customAttribution: attribution });
      this.map.addControl(control, 'bottom-left');
    }
    // A picture of the ground that can't be had leaves its square empty, which is nothing to complain about.
    this.map.on('error', (event) => {
      if (!('tile' in event)) console.warn(event.error);
    });
    this.map.on('click', (event) => {
      const pin = this.pins.of(event.originalEvent.target as Element);
      const marker = pin ?? this.dots.at(event.point);
      if (marker) return this.tapMarker(marker);
      this.showWindow(null);
      const area = this.features.areaAt(event.point);
      if (area) this.tell(this.shapeTap$, area);
      else this.tell(this.mapTap$, toLatLng(event.lngLat));
    });
    this.map.on('moveend', () => this.tell(this.cameraChange$, this.camera));
  }

  /** When shapes can be drawn; tiles come later, or never. */
  ready(): Promise<void> {
    return new Promise((resolve) => {
      if (this.map.isStyleLoaded()) resolve();
      else this.map.once('style.load', () => resolve());
    });
  }

  end(): void {
    if (this.ended) return;
    this.ended = true;
    this.pins.end();
    this.map.remove();
  }

  refreshPictures(): void {
    this.pins.refreshPictures();
    // There is no style while the graphics card is away, and the next one fetches its pictures itself.
    const style = this.ended ? undefined : (this.map.getStyle() as StyleSpecification | undefined);
    for (const id of Object.keys(style?.sources ?? {}))
      if (!(id in sources)) this.map.refreshTiles(id);
  }

  get camera(): Camera {
    const { map } = this;
    return {
      target: toLatLng(map.getCenter()),
      zoom: map.getZoom() + ZOOM_OFFSET,
      bearing: map.getBearing(),
      tilt: map.getPitch(),
    };
  }

  get covered(): Margins {
    const container = this.map.getContainer();
    const own = container.querySelectorAll('.maplibregl-ctrl');
    const boxes = [...own, ...this.covers()].map((element) => element.getBoundingClientRect());
    return coveredMargins(container.getBoundingClientRect(), boxes);
  }

  moveCamera({ target, zoom, bearing, tilt }: Partial<Camera>, animated = true): void {
    if (this.ended) return;
    this.map.easeTo({
      ...(target && { center: target }),
      ...(zoom !== undefined && { zoom: zoom - ZOOM_OFFSET }),
      ...(bearing !== undefined && { bearing }),
      ...(tilt !== undefined && { pitch: tilt }),
      duration: this.durationOf(animated),
    });
  }

  fit(points: readonly LatLng[], margin: number | Margins, animated = true): void {
    if (this.ended || !points.length) return;
    let [west, south, east, north] = [Infinity, Infinity, -Infinity, -Infinity];
    // Without an iterator, which takes ten times as long for the thousands of points of a first path.
    points.forEach(({ lat, lng }) => {
      if (lng < west) west = lng;
      if (lng > east) east = lng;
      if (lat < south) south = lat;
      if (lat > north) north = lat;
    });
    const edges = typeof margin === 'number' ? [margin, margin, margin, margin] : margin;
    const { clientWidth, clientHeight } = this.map.getContainer();
    const [top, bottom] = leavingRoom(edges[0], edges[2], clientHeight);
    const [left, right] = leavingRoom(edges[3], edges[1], clientWidth);
    this.map.fitBounds([west, south, east, north], {
      padding: { top, right, bottom, left },
      maxZoom: CLOSEST_FIT - ZOOM_OFFSET,
      linear: true,
      duration: this.durationOf(animated),
    });
  }

  /** No frames come while the graphics card is away, and a tap would end the move before its first one. */
  private durationOf(animated: boolean): number {
    return animated && this.map.style ? ANIMATION : 0;
  }

  setZoomLimits(smallest: number, largest: number): void {
    if (this.ended) return;
    this.map.setMinZoom(Math.max(0, smallest - ZOOM_OFFSET));
    this.map.setMaxZoom(largest - ZOOM_OFFSET);
  }

  /** The style stays the same, for a new one would drop the shapes. */
  setType(type: MapType): void {
    const { map } = this;
    this.type = type;
    // There is no style while the graphics card is away; the next one gets the type when it is there.
    if (this.ended || !map.getLayer(layers[0].id)) return;
    const wanted = MapType[type] as keyof typeof MapType;
    const { addresses, closest } = ApplicationEnvironment.MapTiles;
    for (const [name, address] of Object.entries(addresses)) {
      const isShown = name === wanted && !!address;
      if (map.getLayer(name))
        map.setLayoutProperty(name, 'visibility', isShown ? 'visible' : 'none');
      else if (isShown) {
        map.addSource(name, {
          type: 'raster',
          tiles: [tileAddress(address)],
          tileSize: 256,
          maxzoom: closest,
        });
        map.addLayer(
          // Fading in would have the whole map drawn anew for each of its pictures.
          { id: name, type: 'raster', source: name, paint: { 'raster-fade-duration': 0 } },
          layers[0].id,
        );
      }
    }
  }

  setControls(changes: Partial<MapControls>): void {
    const { map, controls } = this;
    if (this.ended) return;
    Object.assign(controls, changes);
    const { compass, zoomButtons, zoomGestures, moveGestures, turnGestures, tiltGestures } =
      controls;
    if (this.navigation) map.removeControl(this.navigation);
    this.navigation = undefined;
    if (compass || zoomButtons) {
      const options = { showCompass: compass, showZoom: zoomButtons, visualizePitch: true };
      this.navigation = new NavigationControl(options);
      map.addControl(this.navigation, 'bottom-right');
    }
    const set = (handler: { enable(): void; disable(): void }, on: boolean) =>
      on ? handler.enable() : handler.disable();
    set(map.touchZoomRotate, zoomGestures || turnGestures);
    set(map.scrollZoom, zoomGestures);
    set(map.doubleClickZoom, zoomGestures);
    set(map.dragPan, moveGestures);
    set(map.dragRotate, turnGestures);
    set(map.touchPitch, tiltGestures);
    if (turnGestures) map.touchZoomRotate.enableRotation();
    else map.touchZoomRotate.disableRotation();
  }

  addMarker(options: MarkerOptions): MapMarker {
    const shape = drawn(options, (changed) => {
      if (this.pins.has(changed)) this.pins.redraw(changed);
      else this.features.redraw(changed);
    });
    if (this.ended) return shape;
    if (options.dot) this.features.add(shape);
    else this.pins.add(shape);
    return shape;
  }

  addLine(options: LineOptions): MapLine {
    return this.addLines(drawn(options, (line) => this.features.redraw(line)));
  }

  addArea(options: AreaOptions): MapArea {
    return this.addLines(drawn(options, (area) => this.features.redraw(area)));
  }

  remove(shape: MapShape): void {
    if (this.ended) return;
    if (isMarker(shape) && this.pins.has(shape)) this.pins.remove(shape);
    else this.features.remove(shape);
  }

  clear(): void {
    for (const shape of [...this.pins.all, ...this.features.all]) this.remove(shape);
  }

  get openWindow(): MapMarker | null {
    return this.pins.open;
  }

  showWindow(marker: MapMarker | null): void {
    this.pins.showWindow(marker);
  }

  private tapMarker(marker: MapMarker): void {
    this.showWindow(marker);
    this.tell(this.shapeTap$, marker);
  }

  private tell<T>(listeners: Subject<T>, event: T): void {
    if (listeners.observed && !this.ended) this.zone.run(() => listeners.next(event));
  }

  private addLines<T extends MapLine>(shape: T): T {
    if (!this.ended) this.features.add(shape);
    return shape;
  }
}

function tileAddress(address: string): string {
  const { HostApiUrl, MapsApiKey } = ApplicationEnvironment;
  const host = address.startsWith('/') ? HostApiUrl : '';
  return host + address.replace('{key}', encodeURIComponent(MapsApiKey));
}
