import { Check } from '../utils/check';
import type { ConfigData } from './config-data';

/** The software version that a configuration was made by. */
export class RobotVersionUtils {
  static IsSuperiorToTargetVersion(
    configuration: ConfigData | null | undefined,
    target: number,
  ): boolean {
    const branch = configuration?.Infos?.ReleaseBranch;
    return Check.IsNumber(branch) && branch >= target;
  }

  /** Reads the document itself, where the branch may be a text. */
  static IsEqualOrSuperiorToTargetBranch(
    configuration: ConfigData | null | undefined,
    target: number,
  ): boolean {
    const branch: unknown =
      configuration?.Data?.['NavigationProfileInstance']?.UserParameters?.ReleaseBranch;
    return Check.ifValue(branch) && Number(branch) >= target;
  }
}
