/*
 * Checks two comparisons of a robot's release branch, one reading the document and one the
 * robot-wide values; in both an equal branch passes.
 */
import { ConfigData } from './config-data';
import { RobotVersionUtils } from './robot-version-utils';

it('compares the release branch of a configuration with a target', () => {
  const configuration = new ConfigData();
  const document = (ReleaseBranch?: unknown) => {
    configuration.Data = { NavigationProfileInstance: { UserParameters: { ReleaseBranch } } };
    return RobotVersionUtils.IsEqualOrSuperiorToTargetBranch(configuration, 5.1);
  };
  expect([document('5.1'), document(5.2)]).toEqual([true, true]);
  // Lower, not numeric and absent: each counts as not reaching the target.
  expect([document(5), document('master'), document()]).toEqual([false, false, false]);
  configuration.Data = {};
  expect(RobotVersionUtils.IsEqualOrSuperiorToTargetBranch(configuration, 5.1)).toBe(false);

  expect(RobotVersionUtils.IsSuperiorToTargetVersion(configuration, 4.6)).toBe(false);
  configuration.Infos.ReleaseBranch = 4.6;
  expect(RobotVersionUtils.IsSuperiorToTargetVersion(configuration, 4.6)).toBe(true);
  // Every ordering comparison with NaN is false, so a check written as "not less than" would
  // wrongly pass here.
  configuration.Infos.ReleaseBranch = NaN;
  expect(RobotVersionUtils.IsSuperiorToTargetVersion(configuration, 4.6)).toBe(false);
});
