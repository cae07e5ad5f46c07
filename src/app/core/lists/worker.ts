import { Injectable } from '@angular/core';
import type { FleetRobotItem } from '@app/model';

/** The cache of the fleet between two runs. It is switched off: each run downloads the whole fleet. */
@Injectable({ providedIn: 'root' })
export class WorkerService {
  async getRobotsCache(): Promise<FleetRobotItem[]> {
    return [];
  }

  setRobotsCache(_robots: FleetRobotItem[]): void {}
  updateRobotsCache(_robots: FleetRobotItem[]): void {}
  deleteRobotsCache(): void {}
  destroyAll(): void {}
}
