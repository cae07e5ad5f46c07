/*
 * Lays out the settings of the robot as a whole, most of them fields of its `Infos` record. Cards
 * and rows come and go with the robot's type, its descriptors and the values already set. The
 * capabilities are the exception to the fixed table: their rows are made from the list in the
 * configuration, and each edits its own entry there.
 */
import { type Capability, type ConfigInfos, RobotType } from '@app/model';
import { isMower } from './areas';
import { type Group, of, required, type Row, type Settings, whole } from './row';

const { Kt500, Retrivo, Vantile } = RobotType;

type Infos = Settings<ConfigInfos>;

const isVantile = ({ DataSource }: Infos) => DataSource.Type === Vantile;
/**
 * Only a count of exactly 0 hides the heads; a mower that has sent no count keeps them.
 */
const hasHeads = (settings: Infos) =>
  isMower(settings) && settings.DataSource.CuttingHeadsCount !== 0;

/**
 * The number ties field and descriptor together: `head(3)` edits `CuttingHead3` by
 * `MotorMow3ProfileInstance`. In the table below a Kt500 is offered heads 1 and 2, a Vantile 1 to
 * 5, and other mowers 1 to 3.
 */
const head = (
  number: 1 | 2 | 3 | 4 | 5,
  when?: (settings: Infos) => boolean,
): Row<ConfigInfos> => ({
  field: `CuttingHead${number}`,
  descriptor: `MotorMow${number}ProfileInstance`,
  needs: 'nothing',
  head: number,
  when,
});

/**
 * A missing value counts as off, too.
 */
const isPinOff = ({ DataSource }: Infos) => !DataSource.PINCodeActivated;

/** Other rows hear of it: what the robot can't do, they don't offer. */
const capability = (entry: Capability): Row<Capability, ConfigInfos> => ({
  field: 'Enable',
  switch: `configurator.parameter.${entry.Name}.label`,
  label: entry.Name,
  inputs: { PublishId: entry.Name },
  // This one is shown for information and can't be switched.
  locked: () => entry.Name === 'HasGpsRtk',
});

export const robotGroups: Group<ConfigInfos>[] = [
  {
    title: ['configurator.parameter.activeCuttingHeads.label', 'Active cutting heads'],
    when: hasHeads,
    rows: [
      head(1),
      head(2),
      head(3, ({ DataSource }) => DataSource.Type !== Kt500),
      head(4, isVantile),
      head(5, isVantile),
      {
        field: 'AdaptiveCuttingHeightEnabled',
        descriptor: 'AdaptiveCuttingHeight',
        label: 'Adaptive Cutting Height',
        needs: 'nothing',
      },
    ],
  },
  {
    title: ['configurator.parameter.section.global.label', 'Global Parameters'],
    // The card has no rows of its own, so its title would otherwise be left out.
    isTitled: () => true,
    hasLanguage: true,
    rows: [],
  },
  { rows: [{ field: 'MinWorkTemperature', sign: 'temperature' }] },
  { rows: [{ field: 'NormalSpeed', sign: 'speed', inputs: required }] },
  {
    rows: [
      { field: 'BatteryCellVoltageNeedChargeLevel' },
      {
        field: 'UserMaxTrack',
        inputs: { Required: true, RestrictedSymbols: '[0-9-]', IgnoreCheckForValue: -1 },
      },
      { field: 'MaxNumShortCycles', inputs: whole },
      {
        field: 'WireBounceForwardDistance',
        inputs: { Required: true, RestrictedSymbols: '[0-9.]' },
      },
    ],
  },
  {
    rows: [
      { field: 'DeactivateSonar', label: 'Deactivate Sonar' },
      { field: 'ActiveCoilTrack', label: 'Active Coil Track' },
      { field: 'PhotoVoltaicMode', label: 'PhotoVoltaicMode' },
    ],
  },
  {
    rows: [
      { field: 'AnticipatedShutdownActive', label: 'Anticipated Shutdown Active' },
      {
        field: 'AnticipatedShutdownDelay',
        around: 'converter',
        // The delay matters only while the shutdown is active, so it needs the switch's descriptor
        // and its value.
        when: ({ Param, DataSource }) =>
          !!Param['AnticipatedShutdownActive'] && !!DataSource.AnticipatedShutdownActive,
      },
    ],
  },
  { rows: [{ field: 'IdleToSleepShutdownDelay', around: 'converter' }] },
  {
    when: ({ DataSource }) => DataSource.Type === Retrivo,
    rows: [
      { field: 'RollBlockedEnable', label: 'Roll Blocked Enable' },
      { field: 'FullTankDetectionEnable', label: 'Full Tank Detection' },
      { field: 'BallCountThresholdToUnload' },
      { field: 'MaxTimeBeforeUnload', around: 'converter' },
    ],
  },
  {
    title: ['configurator.parameter.pINCode.label', 'PIN Code Activation'],
    titleOf: 'PINCode',
    // Both descriptors and both values must be there. Only `undefined` hides the card: a switch
    // that is off or an empty PIN is still a value.
    when: ({ Param, DataSource }) =>
      !!Param['PINCodeActivated'] &&
      !!Param['PINCode'] &&
      DataSource.PINCodeActivated !== undefined &&
      DataSource.PINCode !== undefined,
    rows: [
      {
        field: 'PINCode',
        label: '',
        half: true,
        inputs: { Masked: true },
        // The two go together: with the PIN on, the field is open and must be filled; with it off,
        // it is locked and may stay empty.
        required: (settings) => !isPinOff(settings),
        locked: isPinOff,
      },
      {
        field: 'PINCodeActivated',
        half: true,
        // The switch follows the right to edit the PIN, not one of its own. Comparing with `true`
        // locks it as well when the descriptor doesn't say.
        locked: ({ Param }) => Param['PINCode']?.CanEdit !== true,
      },
    ],
  },
  {
    title: ['configurator.parameter.capabilities.label', 'Capabilities'],
    when: ({ Param }) => !!Param['Capabilities'],
    rows: [],
    // `of` makes the entry the record of its row, so each switch changes `Enable` of its own
    // capability and not of `Infos`.
    more: ({ ConfigData }) =>
      ConfigData.Capabilities.flatMap((entry) => of(() => entry, [capability(entry)])),
  },
];
