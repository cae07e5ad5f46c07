/*
 * Tests which row each of the reused cards shows, and when the serial numbers seen on the list are
 * told, with fake timers standing in for the clock.
 */
import { cardsFrom } from './cards';
import { LookedAt } from './looked-at';

describe('the cards', () => {
  const rows = (first: number, start?: number) =>
    cardsFrom(first, 4, start).map(({ card, row }) => `${card}:${row}`);

  it('keep their rows while the list moves, all but the one that left the screen', () => {
    expect(rows(0)).toEqual(['0:0', '1:1', '2:2', '3:3']);
    expect(rows(1, 0)).toEqual(['0:4', '1:1', '2:2', '3:3']);
    // A row goes to the card of its remainder by four: row 6 to card 2, row 8 to card 0. Start 0
    // puts card 0 first.
    expect(rows(6, 0)).toEqual(['0:8', '1:9', '2:6', '3:7']);
  });

  it('stand in the order of the rows once the list is at rest', () => {
    expect(rows(6)).toEqual(['2:6', '3:7', '0:8', '1:9']);
  });
});

describe('the robots that were looked at', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  const from = (first: number, count = 3) =>
    Array.from({ length: count }, (_, index) => `VL${first + index}`);

  it('are told when the list has come to rest, the last eight of them', () => {
    const tell = vi.fn();
    const lookedAt = new LookedAt([], tell);
    for (let first = 0; first < 30; first++) {
      lookedAt.show(from(first));
      vi.advanceTimersByTime(100);
    }
    // The last view came 100 ms ago, so 1399 more make 1499, one short of the 1500 needed. That
    // view ended with VL31, so the last eight are VL24 to VL31.
    vi.advanceTimersByTime(1399);
    expect(tell).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(tell.mock.calls).toEqual([[from(24, 8)]]);

    // Nothing new comes into view.
    lookedAt.show(from(30, 2));
    vi.advanceTimersByTime(5000);
    expect(tell).toHaveBeenCalledOnce();
  });

  it('are told anew on the next visit, and not at all when the list is left at once', () => {
    const tell = vi.fn();
    const lookedAt = new LookedAt([], tell);
    lookedAt.show(from(50));
    lookedAt.stop();
    vi.advanceTimersByTime(5000);
    expect(tell).not.toHaveBeenCalled();
    lookedAt.show(from(50));
    // The device's clock was ahead.
    vi.setSystemTime(Date.now() - 3_600_000);
    // A clock set back by an hour must not delay the telling: 1500 ms of timer time are still
    // enough.
    vi.advanceTimersByTime(1500);
    expect(tell.mock.lastCall![0].slice(-3)).toEqual(from(50));
  });
});
