import type { StorageService } from '../storage-service';

const KEY = 'DiscoveryHistory';
/** So many steps lie in one entry. */
const PIECE = 50;
const place = (piece: number) => `${KEY}.${piece}`;

interface Recorded {
  currentHistory?: unknown;
}

/**
 * The recorded border in the store. Its steps, none of which ever changes, lie in pieces beside it: one step more costs
 * the same however many there are. What comes as text stays whole, and so is what earlier versions have stored.
 */
export class RecordedBorder {
  /** As the pieces hold them. */
  private steps: readonly unknown[] = [];

  constructor(private readonly storage: StorageService) {}

  write(record: Recorded | string): void {
    const { storage } = this;
    const isWhole = typeof record === 'string' || !Array.isArray(record.currentHistory);
    const steps: readonly unknown[] = isWhole ? [] : [...(record.currentHistory as unknown[])];
    // The store may have been emptied meanwhile.
    const before = storage.hasKey(KEY) ? this.steps : [];
    this.steps = steps;
    // Most often there is one more, and those before it need no second look.
    let same = 0;
    while (same < steps.length && steps[same] === before[same]) same++;
    let piece = Math.floor(same / PIECE);
    for (let start = piece * PIECE; start < steps.length; start += PIECE, piece++) {
      const own = steps.slice(start, start + PIECE);
      if (own.some((step, index) => step !== before[start + index]))
        storage.storeString(place(piece), own);
    }
    for (; storage.hasKey(place(piece)); piece++) storage.removeString(place(piece));
    storage.storeString(KEY, isWhole ? record : { ...record, currentHistory: steps.length });
  }

  read(): unknown {
    const record = this.storage.getString(KEY) as Recorded | string | null | undefined;
    const count = typeof record === 'object' && record?.currentHistory;
    if (typeof count !== 'number') return record;
    const steps: unknown[] = [];
    // Where the device had no room for a piece, the border ends.
    for (let piece = 0; steps.length === piece * PIECE; piece++)
      steps.push(...((this.storage.getString(place(piece)) ?? []) as unknown[]));
    return { ...(record as Recorded), currentHistory: steps.slice(0, count) };
  }
}
