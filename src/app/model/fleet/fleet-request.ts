import { FleetSortOrder } from '../enums/robots';

/** The query that asks for a part of the fleet. */
export class FleetOptions {
  StartIndex = 0;
  Count = 20;
  DeltaDays = 1;
  Sort = FleetSortOrder.LastScoreDESC;
}

export class AllFleetResponse<Robot = unknown> {
  RobotItems: Robot[] = [];
  /** Only when the size of the fleet was asked for. */
  declare Total?: number;
}
