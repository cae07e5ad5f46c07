/*
 * Checks margins, in the order top, right, bottom, left, against boxes laid over a map, and how
 * `leavingRoom` shrinks them.
 */
import { coveredMargins, leavingRoom } from './covered';

const box = (left: number, top: number, width: number, height: number) => ({
  ...{ left, top },
  ...{ right: left + width, bottom: top + height },
});
const strip = box(0, 200, 32, 600);
const buttons = box(354, 760, 48, 144);

// On the phone the buttons take 58 off the right: 322 by 725 leaves more than 380 by 570 above
// them.
it.each([
  ['a phone', box(0, 100, 412, 815), [box(114, 108, 290, 82), strip, buttons], [90, 58, 0, 32]],
  // There the boxes cost less at the side than above.
  ['a phone on its side', box(0, 100, 915, 300), [box(800, 100, 115, 250)], [0, 115, 0, 0]],
  ['a map without anything on it', box(0, 0, 400, 400), [box(10, 10, 0, 0)], [0, 0, 0, 0]],
])('keeps clear of what covers %s', (_, map, covers, margins) => {
  expect(coveredMargins(map, covers)).toEqual(margins);
});

it('leaves a quarter of the map, whatever covers it', () => {
  expect(leavingRoom(50, 100, 400)).toEqual([50, 100]);
  // 600 is over three quarters of 400, so both are halved.
  expect(leavingRoom(200, 400, 400)).toEqual([100, 200]);
  expect(leavingRoom(0, 0, 400)).toEqual([0, 0]);
});
