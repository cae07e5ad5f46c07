import { text } from '@app/core';

/** How close together recorded points may lie, and how far the line between them may leave them; in metres. */
export interface FilterValue {
  DistanceMaxToBorder: number;
  DistanceMinBetweenPoints: number;
}

/** What the "Remote Parameters" set. They last as long as the page. */
export class CaptureSettings {
  /** The map turns with the robot; otherwise north is up. */
  NavigationIsFixed = true;
  MapTilesAreLoaded = false;
  MapAnimationsEnabled = false;
  AutoCaptureMode = false;
  /** From 1 to 100. */
  AutoCaptureSnapIntervalSensitivity = 10;
  FilterValueIndex = 1;
  readonly FilterModes = [
    text('robot.direct.link.discovery.filter.mode.low', 'LOW'),
    text('robot.direct.link.discovery.filter.mode.default', 'DEFAULT'),
    text('robot.direct.link.discovery.filter.mode.high', 'HIGH'),
    text('robot.direct.link.discovery.filter.mode.advanced', 'ADVANCED'),
  ];
  /** By the modes. Only the last one can be edited. */
  readonly FilterValues: FilterValue[] = [0.01, 0.05, 0.1, 0.05].map((metres) => ({
    DistanceMaxToBorder: metres,
    DistanceMinBetweenPoints: metres,
  }));

  get filter(): FilterValue {
    return this.FilterValues[this.FilterValueIndex];
  }

  get isAdvanced(): boolean {
    return this.FilterValueIndex === this.FilterValues.length - 1;
  }
}
