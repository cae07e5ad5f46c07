/*
 * Checks the queue of popups with the real NotificationPopups and a mocked Modals.open. The mock
 * notes the id in `shown` and stays pending until the test calls `close`, so the tests decide when
 * the queue moves on. `read` stands for the call that marks notifications as read, and is reset
 * before each test.
 */
import { TestBed } from '@angular/core/testing';
import { type NotificationItem, NotificationsService, provideCloud } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { Modals } from '@app/platform';
import { of, throwError } from 'rxjs';
import { NotificationPopups } from './popups';

const item = (Id: number) => ({ Id, IsRead: false, Content: 'Mind the dog' }) as NotificationItem;

let popups: NotificationPopups;
/** Closes the window on screen. */
let close: () => void;
let shown: number[];
const read = vi.fn();

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  TestBed.inject(ApplicationContext).sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  read.mockReset().mockReturnValue(of(null));
  TestBed.inject(NotificationsService).MarkNotificationsAsRead = read;
  shown = [];
  vi.spyOn(TestBed.inject(Modals), 'open').mockImplementation(async (_component, options) => {
    const { selected } = options!.context as { selected: NotificationItem };
    // Id 4 plays the window that can not open, and fails before it is noted in `shown`.
    if (selected.Id === 4) throw new Error('no room');
    shown.push(selected.Id);
    // Each opening puts its own resolver into `close`, so `close` belongs to the latest window.
    await new Promise<void>((resolve) => (close = resolve));
    return selected as never;
  });
  popups = TestBed.inject(NotificationPopups);
});

/**
 * A timer fires after the promise callbacks that are already queued, which lets the loop go from
 * one window to the next before the test looks.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

it('shows ten popups one after the other, past one that can not open, and marks each as read once', async () => {
  const ids = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
  // Each list brings them all again.
  const announceAll = () => ids.forEach((id) => popups.announce(item(id)));
  announceAll();
  for (let count = 1; count <= 9; count++) {
    await settle();
    expect(shown).toHaveLength(count);
    close();
    // Announced before the loop has noticed the closing. The item just closed is still in the list
    // and earlier ones are in `seen`, so neither comes twice. Id 4 is in neither after its
    // failure, queues again behind 10 and fails again.
    if (count < 9) announceAll();
  }
  await settle();
  expect(shown).toEqual([1, 2, 3, 5, 6, 7, 8, 9, 10]);
  // Each call has one argument, a list with one id, so two levels are flattened: the calls with 1
  // and 2 become 1, 2.
  expect(read.mock.calls.flat(2)).toEqual(shown);
  expect(popups.CurrentPopupItem).toBeNull();
});

it('brings a popup back that could not be marked as read', async () => {
  // The error takes the id out of `seen` again, so the second announcement is let through.
  read.mockReturnValueOnce(throwError(() => 'no answer'));
  popups.announce(item(1));
  await settle();
  close();
  await settle();
  popups.announce(item(1));
  await settle();
  expect(shown).toEqual([1, 1]);
});

it('shows the next user nothing of what waited for the last one', async () => {
  popups.announce(item(1));
  popups.announce(item(2));
  await settle();
  // The session ends while the first window is open. That empties the list, so item 2 has no turn
  // and item 1 is no longer found there when its window closes, which is why it is not marked.
  TestBed.inject(ApplicationContext).sessionInfo.Token = '';
  close();
  await settle();
  expect(shown).toEqual([1]);
  expect(read).not.toHaveBeenCalled();
});
