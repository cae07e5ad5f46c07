/** What lies above what on the map, from the lowest on. All of it lies above the lines. */
export enum Order {
  Base,
  Ends,
  Alarms,
  Robot,
  /** The alarm in which the robot stands now. */
  AlarmNow,
}
