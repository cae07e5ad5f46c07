import { Pipe, type PipeTransform } from '@angular/core';
import { UnitSystem } from '@app/model';

const numbersOf = (version: string): number[] => (version.match(/\d+/g) ?? []).map(Number);

/**
 * Whether a robot's software is at least ('min') or at most ('max') the target, as far as the target tells: 5.2.13 is
 * both to 5.2. A robot that doesn't know its version ('?' or -1) passes.
 */
export function meetsVersion(
  version: string | null | undefined,
  kind: 'min' | 'max' | null | undefined,
  target: string | null | undefined,
): boolean {
  if (!version || !kind || !target) return false;
  if (Number(version) === -1 || version.startsWith('?')) return true;
  const robot = numbersOf(version.replace(/imx8-/gi, ''));
  const difference = numbersOf(target)
    .map((number, index) => (robot[index] ?? 0) - number)
    .find((part) => part !== 0);
  return !difference || (kind === 'min' ? difference > 0 : difference < 0);
}

/** Metres per second or miles per hour, without the unit. */
export function robotSpeed(
  metersPerSecond: number | null | undefined,
  system: UnitSystem = UnitSystem.Metric,
): string {
  const speed = metersPerSecond ?? 0;
  return system === UnitSystem.Imperial ? (2.237 * speed).toFixed(2) : speed.toFixed(1);
}

@Pipe({ name: 'RobotVersion' })
export class RobotParamVersionPipe implements PipeTransform {
  readonly transform = meetsVersion;
}

@Pipe({ name: 'robotSpeed' })
export class RobotSpeedPipe implements PipeTransform {
  readonly transform = robotSpeed;
}
