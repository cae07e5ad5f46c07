/*
 * Answers the calls that read and save a robot's configuration, and those that ask how far a
 * transfer has come. Reading and saving only start a transfer and answer at once that it is in
 * progress; the caller then asks for the operation until it has ended and fetches the
 * configuration again. The descriptors sent along depend on the account's claims.
 */
import { ClaimKeys } from '@app/model';
import { parameterDescriptors } from '@fixtures/configuration';
import type { Account } from '../accounts/people';
import { type Api, type SignedInCall } from '../http/api';
import { record } from '../http/body';
import { dateText } from '../http/dates';
import type { World } from '../world';
import type { Operation } from './configurations';

/** What only technicians and the maker's staff get to see. */
const forExperts = /Debug|Capabilities|Shutdown/;

/** Reading and writing the robots' configurations, and the descriptors of their parameters. */
export function configurationRoutes(api: Api, world: World): void {
  const robotOf = ({ account, params }: SignedInCall) => world.fleet.get(account, params['robot']);

  const descriptors = (account: Account) => {
    const seen = world.accounts.has(account, ClaimKeys.CanSeeAdminMenu)
      ? parameterDescriptors
      : parameterDescriptors.filter(({ Path }) => !forExperts.test(Path ?? ''));
    // The cloud describes heights twice, the first time as whole numbers.
    const heights = seen.filter(({ Path }) => Path?.endsWith('.CuttingHeight'));
    // The whole-number copies come first, so a reader that lets later entries replace earlier ones
    // ends with the original type.
    return [...heights.map((height) => ({ ...height, Type: 'Integer' })), ...seen];
  };

  const progress = (operation: Operation | undefined) => {
    // There are three outcomes: running, ended well, and failed. A robot without any operation
    // counts as a success with no message. A failure shows only once the time is up, so an offline
    // robot is reported as busy for the whole transfer first.
    const runs = operation !== undefined && operation.until > Date.now();
    const failed = operation !== undefined && !runs && !operation.succeeds;
    return {
      HasOperation: runs,
      IsSuccess: !runs && !failed,
      Message: runs
        ? 'configurator.messages.robotIsBusy'
        : failed
          ? 'configurator.messages.robotIsOffline'
          : null,
    };
  };

  api.route('GET', 'RobotConfig/GetParamDescriptorsByRole', ({ account }) => descriptors(account));

  api.route(
    'GET',
    'RobotConfig/GetConfig/:robot',
    (call) => {
      const robot = robotOf(call);
      const { id, version, data, date, validated, reading } = world.configurations.of(robot);
      // A reload is always answered with "in progress", even right after a read has ended, so the
      // caller must ask without it to get the data. A robot never read before has null data and
      // takes the same way.
      if (call.query['reload'] === 'true' || !data) {
        // Whoever asks again does not make the robot start anew.
        if (!reading || reading.until <= Date.now()) world.configurations.read(robot);
        return {
          IsError: false,
          IsInProgress: true,
          Message: 'configurator.messages.robotIsBusy',
        };
      }
      return {
        IsError: false,
        IsInProgress: false,
        Message: null,
        Data: data,
        Descriptors: descriptors(call.account),
        ConfigDateTime: dateText(date),
        ConfigValidated: validated,
        ConfigId: id,
        ConfigVersionId: version,
      };
    },
    ClaimKeys.CanSeeMobileConfigurator,
  );

  api.route(
    'POST',
    'RobotConfig/SaveConfig/:robot',
    (call) => {
      const robot = robotOf(call);
      // The date is that of the cloud's copy, which is replaced at once; the robot takes it over
      // later, if it is online.
      const { date } = world.configurations.write(robot, record(call.body));
      return {
        IsError: false,
        IsInProgress: true,
        Message: 'configurator.messages.savedInCloud',
        ConfigDateTime: dateText(date),
      };
    },
    ClaimKeys.CanSaveConfiguration,
  );

  // Looking up the configuration also completes a transfer whose time is up, so once this says
  // that nothing is running, the data has arrived.
  api.route('GET', 'RobotConfig/GetCurrentReadOperation/:robot', (call) =>
    progress(world.configurations.of(robotOf(call)).reading),
  );
  api.route('GET', 'RobotConfig/GetCurrentWriteOperation/:robot', (call) =>
    progress(world.configurations.of(robotOf(call)).writing),
  );
}
