/*
 * Checks which page's days fill the two maps while pages open, refill and close.
 */
import { type CustomCycle, type DayData, RobotDetailsService } from './robot-details';

const day = (Index: string, ...ids: number[]) =>
  ({ Index, Cycles: new Map(ids.map((id) => [id, {} as CustomCycle])) }) as DayData;

it('knows the days of the page below again when the one above has closed', () => {
  const details = new RobotDetailsService();
  const [below, above] = [{}, {}];
  const ids = () => [...details.CyclesByIdMap].map(([id, { Index }]) => `${Index} ${id}`);
  details.show([day('1', 7), day('2', 7, 8)], below);
  details.show([day('5', 20)], above);
  // A late answer for the page below.
  details.show([day('1', 7), day('2', 7, 8)], below);
  // Setting a key again keeps its place in a `Map`, so the page above stays last.
  expect(ids()).toEqual(['5 20']);
  details.forget(above);
  // Cycle 7 lies in both days and counts for the first.
  expect(ids()).toEqual(['1 7', '2 8']);
  details.forget(below);
  expect([...ids(), ...details.CyclesByDayMap]).toEqual([]);
});
