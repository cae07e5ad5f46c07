/*
 * Checks when the map component asks for a map, tries again and speaks up, as the network and its
 * page come and go. Each call of the replaced `open` leaves a pending promise in `attempts`, which
 * a test settles by hand, and `heard` collects what the component emits.
 */
import { TestBed } from '@angular/core/testing';
import { ConnectivityTypes } from '@app/model';
import { Subject } from 'rxjs';
import { Network } from '../device/network';
import { PageLife, PageLifeSource } from '../pages/page-life';
import { MapViewComponent } from './map-view-component';
import { MapViews } from './map-views';
import { FakeMapView } from './testing/fake-map-view';

const changes$ = new Subject<{ kind: ConnectivityTypes; hasInternet: boolean }>();
const network = (hasInternet: boolean) =>
  changes$.next({ kind: ConnectivityTypes[hasInternet ? 'wifi' : 'none'], hasInternet });

let map: FakeMapView;
let page: PageLifeSource;
let heard: string[];
let attempts: { resolve(map: FakeMapView): void; reject(): void }[];

async function settle(): Promise<void> {
  // A timer fires only after the promise callbacks already waiting, so the component has got past
  // its `await` by then.
  await new Promise((resolve) => setTimeout(resolve));
}

beforeEach(() => {
  [map, page, heard, attempts] = [new FakeMapView(), new PageLifeSource(), [], []];
  const open = () =>
    new Promise<FakeMapView>((resolve, reject) => attempts.push({ resolve, reject }));
  TestBed.configureTestingModule({
    providers: [
      { provide: Network, useValue: { changes$ } },
      { provide: PageLife, useValue: page },
      { provide: MapViews, useValue: { open } },
    ],
  });
  const fixture = TestBed.createComponent(MapViewComponent);
  fixture.componentInstance.ready.subscribe(() => heard.push('ready'));
  fixture.componentInstance.failed.subscribe(() => heard.push('failed'));
  // Runs `ngOnInit`, which makes the first attempt; `attempts[0]` exists from here on.
  fixture.detectChanges();
  page.show();
});

it('asks for the ground again when the network is back, and keeps it when it goes', async () => {
  attempts[0].resolve(map);
  await settle();
  const refreshed = vi.spyOn(map, 'refreshPictures');
  network(false);
  expect(refreshed).not.toHaveBeenCalled();
  network(true);
  expect(refreshed).toHaveBeenCalledOnce();
});

it('tries once more when the network came back before the attempt had failed', async () => {
  network(false);
  // The first attempt is still pending, so this starts no second one. The component only remembers
  // that another is worth while.
  network(true);
  attempts[0].reject();
  await settle();
  // The first failure is kept quiet, because a second attempt has taken its place.
  expect([heard, attempts.length]).toEqual([[], 2]);
  attempts[1].reject();
  await settle();
  expect([heard, attempts.length]).toEqual([['failed'], 2]);
  network(true);
  // The third attempt was made synchronously by the line above, so it can be settled without
  // waiting.
  attempts[2].resolve(map);
  await settle();
  expect(heard).toEqual(['failed', 'ready']);
});

it('says nothing of a map to a page that has been covered meanwhile, until it is back', async () => {
  page.hide();
  attempts[0].resolve(map);
  await settle();
  // The map is there, but the component waits for the page to be shown before it emits.
  expect(heard).toEqual([]);
  page.show();
  await settle();
  expect(heard).toEqual(['ready']);
});
