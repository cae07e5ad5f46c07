import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  output,
  type OnDestroy,
  type OnInit,
  ViewEncapsulation,
} from '@angular/core';
import { ApplicationEnvironment } from '@app/model';
import { Subscription } from 'rxjs';
import { Network } from '../device/network';
import type { Camera, MapView, OpenedMap } from './map-view';
import { MapViews } from './map-views';
import type { LatLng } from './shapes';

/** The place of a map on a screen. */
@Component({
  selector: 'map-view',
  template: '<div class="map-view__canvas"></div>',
  styleUrl: './map-view.scss',
  // The library makes the elements inside.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapViewComponent implements OnInit, OnDestroy {
  /** Where the camera stands at first; the middle of the maker's country when missing. */
  readonly start = input<LatLng | null>(null);
  readonly ready = output<MapView>();
  /** There is no map, and nothing to draw on. It is tried again when the network is back. */
  readonly failed = output<unknown>();

  private readonly views = inject(MapViews);
  private readonly network = inject(Network);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private map?: OpenedMap;
  private opening = false;
  private ended = false;
  private back = Subscription.EMPTY;

  ngOnInit(): void {
    this.back = this.network.changes$.subscribe((kind) => {
      if (kind && this.map) this.map.refreshTiles();
      else if (kind) void this.open();
    });
    void this.open();
  }

  ngOnDestroy(): void {
    this.ended = true;
    this.back.unsubscribe();
    this.map?.end();
  }

  private async open(): Promise<void> {
    if (this.opening || this.map) return;
    this.opening = true;
    const { Lat, Lon } = ApplicationEnvironment.MapDefaultCenter;
    const target = this.start() ?? { lat: Lat, lng: Lon };
    const camera: Camera = { target, zoom: this.start() ? 19 : 9, bearing: 0, tilt: 0 };
    try {
      const map = await this.views.open(this.element.firstElementChild as HTMLElement, camera);
      if (this.ended) return map.end();
      this.map = map;
      this.ready.emit(map);
    } catch (error) {
      if (!this.ended) this.failed.emit(error);
    } finally {
      this.opening = false;
    }
  }
}
