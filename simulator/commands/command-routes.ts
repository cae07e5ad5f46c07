/*
 * Lets people send a robot into a mode, follow the command and call it off while it is still
 * pending. Each route first finds the robot or command as seen by the account, and where something
 * is to change it then checks the rights, which depend on whether the robot belongs to the
 * person's own unit. The commands themselves live in the world; the routes only translate them for
 * the application.
 */
import { ClaimKeys, Features } from '@app/model';
import type { Account } from '../accounts/people';
import { featuresByProfile } from '../fleet/features';
import type { Robot } from '../fleet/robot';
import type { Api } from '../http/api';
import { Refusal } from '../http/refusal';
import { record, text } from '../http/body';
import { dateText } from '../http/dates';
import type { Mode } from '../life/detours';
import type { World } from '../world';
import { type Command, CommandStatus, modes } from './commands';

/**
 * Configuration is JSON inside a string, so the application has to parse it a second time.
 */
const logEntry = (command: Command) => ({
  Id: command.id,
  ActionType: { Id: 1, Name: 'SetMode' },
  Configuration: JSON.stringify({ mode: command.mode }),
  RobotActionStatus: {
    Id: command.status,
    ResourceKey: `robotActionStatus.${CommandStatus[command.status]}`,
  },
  Message: command.message ?? null,
  UserName: command.user,
  CreationDate: dateText(command.created),
  LastStatusDateTime: dateText(command.changed),
});

/** Sending commands, following the current one, and the log of the last ones. */
export function commandRoutes(api: Api, world: World): void {
  const demandRight = (account: Account, robot: Robot) => {
    const { accounts } = world;
    const isStaff = account.roles.includes('RD');
    // Staff skip only this test of the robot's profile; the claims below are demanded of them too.
    if (!isStaff && !featuresByProfile[Features.RobotActions].includes(robot.profile))
      throw new Refusal(403, 'global.messages.forbidden');
    // For a robot of one's own unit either claim will do; for any other it takes the wider one. A
    // StandardUser may thus command the robots of the own unit, but gets 403 for those of another,
    // where a Technician passes.
    if (robot.entityId === account.entityId)
      accounts.demand(
        account,
        ClaimKeys.CanSendCommandsToRobotInOwnEntity,
        ClaimKeys.CanSendCommandsToAllRobots,
      );
    else accounts.demand(account, ClaimKeys.CanSendCommandsToAllRobots);
  };

  api.route('POST', 'RobotAction/SetMode', ({ account, body }) => {
    const request = record(body);
    const robot = world.fleet.get(account, text(request, 'RobotId'));
    const mode = text(request, 'Mode') as Mode;
    // The text from the request counts as a Mode only after this test. It runs before the rights
    // are checked, so an impossible mode gives 422 even to somebody who may send nothing.
    if (!modes.includes(mode) || (mode === 'unload' && !robot.collectsBalls))
      throw new Refusal(422);
    demandRight(account, robot);
    return { ActionId: world.commands.send(account, robot, mode).id };
  });

  // Goes on reporting the last command after its end.
  api.route('GET', 'RobotAction/:robot/current', ({ account, params }) => {
    const robot = world.fleet.get(account, params['robot']);
    // Relies on the newest command coming first, as does the log, which keeps the first 50.
    const [last] = world.commands.of(robot);
    return {
      SerialNumber: robot.serial,
      ActionId: last.id,
      Status: last.status,
      Message: last.message ?? null,
    };
  });

  api.route('GET', 'RobotAction/GetLastActions/:robot', ({ account, params }) =>
    world.commands.of(world.fleet.get(account, params['robot'])).slice(0, 50).map(logEntry),
  );

  api.route('DELETE', 'RobotAction/:id', ({ account, params }) => {
    const command = world.commands.find(Number(params['id']));
    // An unknown command and one for a robot out of sight get the same answer.
    if (!command || !world.fleet.sees(account, command.robot)) throw new Refusal(404);
    // Stricter than sending: for a robot of another unit RobotControl may send a command, but only
    // Technician and RD may cancel one.
    if (command.robot.entityId !== account.entityId)
      world.accounts.demand(account, ClaimKeys.CanSeeAdminMenu);
    // A command that has left the pending state can no longer be cancelled.
    if (command.status !== CommandStatus.Pending) throw new Refusal(409);
    world.commands.end(command, CommandStatus.Cancelled);
  });
}
