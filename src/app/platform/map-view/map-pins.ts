/*
 * Shows pins as MapLibre markers made of ordinary elements, and shares one popup among them. `add`
 * builds the element and leaves its looks to `redraw`, which runs again with each later change of
 * the pin. `redraw`, `remove` and the loading of a picture all go through `showWindow`, the one
 * place that sets `open`, so the window and the marker's `open` class stay in step. After `end`,
 * changes to pins and windows no longer reach the library.
 */
import type { NgZone } from '@angular/core';
import { type Map as LibraryMap, Marker, Popup } from 'maplibre-gl';
import { pictureUrl } from '../pictures';
import { type MapMarker, toLatLng } from './shapes';

/** The markers that are pictures above the map, and the one window that tells about one of them. */
export class MapPins {
  /** Whose window is open. */
  open: MapMarker | null = null;
  private readonly markers = new Map<MapMarker, Marker>();
  private readonly window = new Popup({
    closeButton: false,
    closeOnClick: false,
    focusAfterOpen: false,
    maxWidth: '280px',
    className: 'map-window',
  });
  /**
   * Whoever added a pin may still hold and change it after the map has gone, so `redraw` and
   * `showWindow` ask this first.
   */
  private ended = false;

  constructor(
    private readonly library: LibraryMap,
    private readonly zone: NgZone,
    private readonly onDragged: (pin: MapMarker) => void,
  ) {}

  get all(): MapMarker[] {
    return [...this.markers.keys()];
  }

  has(pin: MapMarker): boolean {
    return this.markers.has(pin);
  }

  /** The one to which an element belongs. */
  of(element: Element): MapMarker | undefined {
    // A click usually hits the image inside the marker's element, hence `contains` and not a
    // comparison.
    return this.all.find((pin) => this.markers.get(pin)?.getElement().contains(element));
  }

  add(pin: MapMarker): void {
    const element = document.createElement('div');
    const image = new Image();
    // The window stands above the picture, whose height is known only then. No screen changes with it.
    this.zone.runOutsideAngular(() => {
      image.onload = () => this.open === pin && this.showWindow(pin);
    });
    element.append(image);
    const marker = new Marker({ element, anchor: pin.anchor ?? 'bottom' });
    marker.setLngLat(pin.position);
    marker.on('dragend', () => {
      // Written straight into the pin and not through its `change`: the marker already stands
      // there, so nothing has to be redrawn. It comes before `onDragged`, so that listeners read
      // the new position.
      Object.assign(pin, { position: toLatLng(marker.getLngLat()) });
      this.onDragged(pin);
    });
    // `redraw` finds the marker through this map, so the entry has to come first.
    this.markers.set(pin, marker);
    this.redraw(pin);
    marker.addTo(this.library);
  }

  redraw(pin: MapMarker): void {
    const marker = this.markers.get(pin);
    if (this.ended || !marker) return;
    const { position, icon, color = 'red', title, rotation = 0, flat, draggable = false } = pin;
    const { visible = true, zIndex = 0 } = pin;
    const element = marker.getElement();
    const picture = pictureUrl(icon ?? `assets/images/maps/pins/pin-${color}.png`);
    const image = element.firstElementChild as HTMLImageElement;
    // The attribute holds what was assigned, while the `src` property gives the full address and
    // would differ from a relative one. Assigning an equal address would load the picture again.
    if (image.getAttribute('src') !== picture) image.src = picture;
    image.alt = title ?? '';
    element.hidden = !visible;
    // In steps of a metre.
    const south = flat ? 0 : 90 - position.lat;
    // `south` runs from 0 at the north pole to 180 at the south pole, so a step of `zIndex`
    // outweighs latitude. At latitude 50, `zIndex` 1 gives (180 + 40) * 1e5 = 22,000,000. With the
    // greatest `zIndex` of 100 the result stays below 1.82e9, which still fits a signed 32-bit
    // number.
    element.style.zIndex = `${Math.round((zIndex * 180 + south) * 1e5)}`;
    marker
      .setLngLat(position)
      .setRotation(rotation)
      .setRotationAlignment(flat ? 'map' : 'viewport')
      .setPitchAlignment(flat ? 'map' : 'viewport')
      .setDraggable(!!draggable);
    // An open window follows the new position, title and picture, and closes when the pin is
    // hidden.
    if (this.open === pin) this.showWindow(visible ? pin : null);
  }

  remove(pin: MapMarker): void {
    if (this.open === pin) this.showWindow(null);
    this.markers.get(pin)?.remove();
    this.markers.delete(pin);
  }

  end(): void {
    this.ended = true;
    this.window.remove();
  }

  /** Asks again for those that couldn't be had. */
  refreshPictures(): void {
    for (const marker of this.markers.values()) {
      const image = marker.getElement().firstElementChild as HTMLImageElement;
      const { complete, naturalWidth, src } = image;
      // A finished image without width is one that failed; assigning the same address starts the
      // loading anew.
      if (complete && !naturalWidth) image.src = src;
    }
  }

  /** Null closes it. Without a title there is nothing to tell. */
  showWindow(pin: MapMarker | null): void {
    if (this.ended) return;
    // A dot is not among the markers, so asking for its window closes the one that is open.
    const marker = pin && this.markers.get(pin);
    if (this.open) this.markers.get(this.open)?.removeClassName('open');
    this.open = marker && pin.title ? pin : null;
    if (!this.open || !marker) {
      this.window.remove();
      return;
    }
    marker.addClassName('open');
    const { position, title = '', snippet = '', anchor = 'bottom' } = this.open;
    const { offsetWidth: width, offsetHeight: height } = marker.getElement();
    // For a picture 40 pixels high, `bottom` gives `above` 40 and `middle` 20, `center` gives 20
    // and 0. The window thus clears the upper edge, or points at the middle from the side.
    const above = anchor === 'center' ? height / 2 : height;
    const middle = above - height / 2;
    this.window
      .setOffset({
        top: [0, height - above],
        'top-left': [0, height - above],
        'top-right': [0, height - above],
        bottom: [0, -above],
        'bottom-left': [0, -above],
        'bottom-right': [0, -above],
        left: [width / 2, -middle],
        right: [-width / 2, -middle],
        center: [0, 0],
      })
      .setDOMContent(windowContent(title, typeof snippet === 'string' ? snippet : snippet()))
      .setLngLat(position)
      .addTo(this.library);
  }
}

/** Title and text as text: both may come from an address, a robot or the cloud. */
function windowContent(title: string, snippet: string): HTMLElement {
  const content = document.createElement('div');
  for (const [name, text] of [
    ['strong', title],
    ['p', snippet],
  ]) {
    if (!text) continue;
    const part = document.createElement(name);
    part.textContent = text;
    content.append(part);
  }
  return content;
}
