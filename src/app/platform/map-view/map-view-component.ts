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
import { filter, firstValueFrom, Subscription } from 'rxjs';
import { Network } from '../device/network';
import { PageLife } from '../pages/page-life';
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
  private readonly page = inject(PageLife, { optional: true });
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private map?: OpenedMap;
  private opening = false;
  /** The network has come back during an attempt, which may fail all the same. */
  private isWorthAnother = false;
  private ended = false;
  private back = Subscription.EMPTY;

  ngOnInit(): void {
    const isBack = this.network.changes$.pipe(filter(({ hasInternet }) => hasInternet));
    this.back = isBack.subscribe(() => {
      if (this.map) this.map.refreshPictures();
      else void this.open();
    });
    void this.open();
  }

  ngOnDestroy(): void {
    this.ended = true;
    this.back.unsubscribe();
    this.map?.end();
  }

  private async open(): Promise<void> {
    this.isWorthAnother = this.opening;
    if (this.opening || this.map) return;
    this.opening = true;
    const { Lat, Lon } = ApplicationEnvironment.MapDefaultCenter;
    const target = this.start() ?? { lat: Lat, lng: Lon };
    const camera: Camera = { target, zoom: this.start() ? 19 : 9, bearing: 0, tilt: 0 };
    try {
      const map = await this.views.open(this.element.firstElementChild as HTMLElement, camera);
      if (this.ended) return map.end();
      this.map = map;
      // The page above may have a map, too, and must not find this one's screen drawing on it.
      if (this.page && !this.page.shown) await firstValueFrom(this.page.shown$);
      this.ready.emit(map);
    } catch (error) {
      this.opening = false;
      if (this.ended) return;
      if (this.isWorthAnother) return this.open();
      this.failed.emit(error);
    }
  }
}
