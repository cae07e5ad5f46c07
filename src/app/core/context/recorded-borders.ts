import { inject, Injectable } from '@angular/core';
import { fromEvent, Subject, takeUntil, timer } from 'rxjs';
import { holdAlone, KEPT, PlainStore } from '@app/platform';
import { ApplicationSessionInfos } from './session-infos';

/** So many steps lie in one entry. */
const PIECE = 50;

/** Milliseconds, after which another tab that hasn't given way is asked again. */
const AGAIN = 1000;

/** Where the versions before have kept the one border that they knew. */
const FORMER = 'DiscoveryHistory';

/** A recorded border as it is stored; whoever reads it looks at what it holds. */
export interface RecordedBorder {
  currentHistory: readonly unknown[];
  currentRobotSerial: string;
  currentGpsZoneId: string;
}

type Stored = Omit<RecordedBorder, 'currentHistory'> & { currentHistory: unknown };

/**
 * The borders that people have driven along, one for each robot and object, and each person's own.
 * They outlive sign-ins and updates: somebody may have been in the field for an hour. Their steps,
 * none of which ever changes, lie in pieces beside them, so one step more costs the same however
 * many there are.
 */
@Injectable({ providedIn: 'root' })
export class RecordedBorders {
  private readonly store = inject(PlainStore);
  private readonly session = inject(ApplicationSessionInfos);
  /** The border that was written or read last, as its pieces hold it. */
  private last: { place: string; steps: readonly unknown[] } = { place: '', steps: [] };
  /** What somebody wants to read is recorded by another tab of the browser. */
  isRecordedElsewhere = false;
  /** Another tab waits for what is recorded here. */
  readonly wantedElsewhere$ = new Subject<void>();
  /** What this tab keeps others from. */
  private held = '';
  /**
   * Other tabs hear what is wanted. Where nothing keeps them apart, they also hear of each change: what they know of the
   * pieces holds no more.
   */
  private readonly tabs = new BroadcastChannel('recorded-borders');

  constructor() {
    this.tabs.onmessage = ({ data: wanted }) => {
      if (!wanted) this.distrust();
      else if (wanted === this.held) this.wantedElsewhere$.next();
    };
  }

  private get own(): string {
    return `${KEPT}border/${this.session.UserId}/`;
  }

  private placeOf(serial: string, zone: string): string {
    return `${this.own}${serial}/${zone}:`;
  }

  /**
   * Takes as long as the device does. Who writes before that may replace a border that nobody has seen. Who says until
   * when he goes on with it also waits for another tab that does, and keeps all others waiting.
   */
  async read(serial: string, zone: string, until?: AbortSignal): Promise<RecordedBorder | null> {
    const place = this.placeOf(serial, zone);
    if (until) {
      this.isRecordedElsewhere = true;
      const asking = timer(0, AGAIN)
        .pipe(takeUntil(fromEvent(until, 'abort')))
        .subscribe(() => this.ask(place));
      await holdAlone(place, until);
      asking.unsubscribe();
      this.isRecordedElsewhere = false;
      this.held = place;
    }
    await this.store.load(place);
    const border = this.readFrom(place);
    // Who has read it goes on with it.
    this.last = { place, steps: [...(border?.currentHistory ?? [])] };
    return border;
  }

  /** The other tab gives way once nobody looks at it. One that nobody looks at itself wants nothing yet. */
  private ask(place: string): void {
    if (!document.hidden) this.tabs.postMessage(place);
  }

  /** All that this person has recorded at one robot. */
  async readAll(serial: string): Promise<RecordedBorder[]> {
    const beginning = `${this.own}${serial}/`;
    await this.store.load(beginning);
    const places = this.store.keys(beginning).filter((key) => key.endsWith(':'));
    return places.flatMap((place) => this.readFrom(place) ?? []);
  }

  /** Instead of what was recorded there before. */
  write(border: RecordedBorder): void {
    const place = this.placeOf(border.currentRobotSerial, border.currentGpsZoneId);
    const steps = [...border.currentHistory];
    const before = this.last.place === place ? this.last.steps : [];
    this.last = { place, steps };
    // Most often there is one more, and those before it need no second look.
    let same = 0;
    while (same < steps.length && steps[same] === before[same]) same++;
    let piece = Math.floor(same / PIECE);
    for (let start = piece * PIECE; start < steps.length; start += PIECE, piece++) {
      const own = steps.slice(start, start + PIECE);
      if (own.some((step, index) => step !== before[start + index])) this.put(place + piece, own);
    }
    for (; this.store.has(place + piece); piece++) this.store.remove(place + piece);
    this.put(place, { ...border, currentHistory: steps.length });
    this.tabs.postMessage(null);
  }

  /** Whether the device has taken in what was written there. */
  isKept(serial: string, zone: string): Promise<boolean> {
    return this.store.holds(this.placeOf(serial, zone));
  }

  /** What was read before. */
  forget(serial: string, zone: string): void {
    this.remove(this.placeOf(serial, zone));
  }

  /** With the account of who is signed in. */
  async forgetAll(): Promise<void> {
    const { own } = this;
    await this.store.load(own);
    this.remove(own);
  }

  /** The next writing is a whole one. */
  private distrust(): void {
    this.last = { place: '', steps: [] };
  }

  private remove(beginning: string): void {
    this.distrust();
    for (const key of this.store.keys(beginning)) this.store.remove(key);
    this.tabs.postMessage(null);
  }

  /** Takes up what a version before has stored. */
  adopt(): void {
    const { store } = this;
    if (!store.has(FORMER)) return;
    const border = this.readFrom(FORMER, '.');
    if (border?.currentHistory.length && border.currentGpsZoneId) this.write(border);
    store.remove(FORMER);
    for (let piece = 0; store.has(`${FORMER}.${piece}`); piece++)
      store.remove(`${FORMER}.${piece}`);
  }

  private readFrom(place: string, mark = ''): RecordedBorder | null {
    const border = this.get(place) as Stored | string | null;
    // The versions before have also stored the text of a text.
    const record = typeof border === 'string' ? (parse(border) as Stored | null) : border;
    if (!record || typeof record !== 'object') return null;
    const { currentHistory: count } = record;
    if (Array.isArray(count)) return { ...record, currentHistory: count };
    const steps: unknown[] = [];
    // Where the device had no room for a piece, the border ends.
    for (let piece = 0; steps.length === piece * PIECE; piece++)
      steps.push(...((this.get(`${place}${mark}${piece}`) ?? []) as unknown[]));
    return { ...record, currentHistory: steps.slice(0, Number(count)) };
  }

  private get(key: string): unknown {
    return parse(this.store.get(key) ?? 'null');
  }

  private put(key: string, value: unknown): void {
    this.store.set(key, JSON.stringify(value));
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
