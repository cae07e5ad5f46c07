/*
 * Sets roles, claims and the feature table on the shared ApplicationContext and reads the answers
 * of the two pipes that depend on it.
 */
import { TestBed } from '@angular/core/testing';
import { ClaimKeys, DataProfile, Features } from '@app/model';
import { ApplicationContext } from '../context/application-context';
import { FeaturesProfilesPipe, HasClaimPipe } from './rights';

it('grants features by data profile, and all of them to RD', () => {
  const context = TestBed.inject(ApplicationContext);
  const pipe = TestBed.inject(FeaturesProfilesPipe);
  const may = (...roles: string[]) => {
    context.sessionInfo.Roles = roles;
    return [
      pipe.transform(DataProfile.Premium, Features.RobotActions),
      pipe.transform(DataProfile.Basic, Features.RobotActions),
      pipe.transform(DataProfile.Premium, 'toString' as Features),
      pipe.transform(DataProfile.Premium, undefined),
    ];
  };
  // Without the table even RD gets nothing, so this must run before the next line fills it.
  expect(may('RD')).toEqual([false, false, false, false]);
  context.RobotDataProfiles = { RobotActions: [DataProfile.Premium, DataProfile.PremiumPlus] };
  // 'toString' is inherited by every object but is no entry of the table; RD gets it below because
  // the role grants whatever feature is named.
  expect(may('StandardUser')).toEqual([true, false, false, false]);
  expect(may('RD')).toEqual([true, true, true, false]);
});

it('verifies a claim by its name as by its number', () => {
  const context = TestBed.inject(ApplicationContext);
  context.sessionInfo.Roles = ['Technician'];
  context.Claims = [{ Key: 'CanDoWakeup', Roles: ['Technician'] }];
  // The pipe calls inject while it is constructed, which works only inside an injection context.
  const pipe = TestBed.runInInjectionContext(() => new HasClaimPipe());
  expect([pipe.transform('CanDoWakeup'), pipe.transform(ClaimKeys.CanDoWakeup)]).toEqual([
    true,
    true,
  ]);
  expect(pipe.transform('CanSeeDocumentation')).toBe(false);
});
