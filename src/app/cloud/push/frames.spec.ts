/*
 * Checks which texts come out of push frames, from a socket and from a poll. The socket rows go
 * through one reader in order, so each builds on the state left by the rows above.
 */
import { frameReader, pollTexts } from './frames';

const message = (H: string, ...texts: [string, string][]) => ({
  H,
  M: 'Message',
  A: texts.map(([Status, Text]) => ({ Status, Text })),
});
const registered = (id: string) => ({ H: 'MainHub', M: 'Registered', A: [id] });
const news = message('MainHub', ['Ok', 'one'], ['Error', 'two'], ['Ok', ''], ['Ok', 'three']);

// The first row yields nothing because no frame with S 1 has come yet; later a Registered with
// another id shuts the reader again until 'me' is confirmed.
it('hears a socket once the hub has confirmed this very connection', () => {
  const read = frameReader('MainHub', 'me');
  const frames: [object | string, string[]][] = [
    [{ M: [registered('me'), news] }, []],
    [{ S: 1, M: [] }, []],
    [{ M: [news] }, []],
    [{ M: [registered('me'), news, message('OtherHub', ['Ok', 'four'])] }, ['one', 'three']],
    [{}, []],
    ['', []],
    ['null', []],
    ['maintenance', ['maintenance']],
    [{ M: [registered('other'), news] }, []],
    [{ M: [registered('me')] }, []],
    [{ M: [news] }, ['one', 'three']],
  ];
  for (const [frame, texts] of frames)
    expect(read(typeof frame === 'string' ? frame : JSON.stringify(frame))).toEqual(texts);
});

it('takes the texts of every hub from a poll', () => {
  expect(pollTexts({ M: [news, message('OtherHub', ['Ok', 'four']), registered('me')] })).toEqual([
    'one',
    'three',
    'four',
  ]);
  expect(pollTexts({})).toEqual([]);
});
