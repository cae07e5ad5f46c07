/** Where the robots' own time stands when the cloud starts: late enough to have years of history. */
const START = 3000 * 86_400_000;

/**
 * Robots live in a time of their own, so that every start finds them doing the same. Before the start
 * it runs like ours, afterwards `speed` times as fast; dates that the cloud tells are always ours.
 */
export class RobotTime {
  constructor(
    private readonly speed: number,
    private readonly started = Date.now(),
  ) {}

  get now(): number {
    return this.fromOurs(Date.now());
  }

  fromOurs(time: number): number {
    const passed = time - this.started;
    return START + (passed > 0 ? passed * this.speed : passed);
  }

  toOurs(time: number): number {
    const passed = time - START;
    return this.started + (passed > 0 && this.speed > 0 ? passed / this.speed : passed);
  }
}
