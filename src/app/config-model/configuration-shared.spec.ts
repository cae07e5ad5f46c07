/*
 * Tests the helpers that work on a configuration without owning it: sums of work percentages,
 * passing cutting values on to zones, the choice of the virtual wire, reading flat values from a
 * robot, and wording values for people. Most tests build a small configuration with just the
 * fields their helper reads. Those that need descriptors or real zones load a fixture document
 * through the handler.
 */
import { ConfigData, type GPSDefinedZone, type ParcelRecord, UnitSystem } from '@app/model';
import * as ConfigurationShared from './configuration-shared';
import { load, robotOf } from './testing/loaded';
import { userPath } from './document/nodes';
import { ConfigurationHandler } from './configuration-handler';
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';

/**
 * Makes a wired zone without a border. `more` is spread last, so it can replace any of these
 * defaults, for instance to give the zone coordinates.
 */
const zone = (ParcelId: number, ParentParcelId: number | null, more = {}) =>
  ({
    ParcelId,
    ParentParcelId,
    _wired: true,
    Coordinates: [],
    ...more,
  }) as unknown as GPSDefinedZone;

/**
 * The parts are laid over a real `ConfigData`, so whatever a test does not name keeps its initial
 * value.
 */
const configWith = (parts: Partial<ConfigData>) => Object.assign(new ConfigData(), parts);

describe('ConfigurationShared', () => {
  it('adds up work percentages, and takes them from zones without a border', () => {
    const config = configWith({
      Parcels: [
        { ParcelId: 1, Percentage: 40 },
        { ParcelId: 2, Percentage: '30' },
        { ParcelId: 3 },
      ] as unknown as ParcelRecord[],
      GPSDZones: [
        zone(100, 1, { Percentage: 25 }),
        zone(101, 1, { Percentage: 0 }),
        zone(102, 1, { Percentage: 5, Coordinates: [{}, {}] }),
      ],
    });
    // The areas give 40 + 30 + 0, where the text '30' counts as a number and a missing percentage
    // as zero. The zones give 25 + 0 + 5, which makes 100.
    expect(ConfigurationShared.EvaluateWorkPercentage(config)).toBe(100);
    // The further argument names ids to leave out: without zone 100 the sum is 75, and without
    // area 2 and zone 100 it is 40 + 5 = 45.
    expect(ConfigurationShared.EvaluateWorkPercentage(config, 100)).toBe(75);
    expect(ConfigurationShared.EvaluateWorkPercentageList(config, [2, 100])).toBe(45);
    // Returns how many zones lost their share. Zone 100 has no border and gives up its 25; zone
    // 101 has none either but was at zero already, and zone 102 has a border and keeps its 5. That
    // leaves 75.
    expect(ConfigurationShared.VerifyGPSDZPathPercentage(config)).toBe(1);
    expect(ConfigurationShared.EvaluateWorkPercentage(config)).toBe(75);
  });

  it('hands the cutting of an area on to the zones inside it', () => {
    const { config } = load('Vantile');
    const [inside, other] = config.GPSDZones;
    ConfigurationShared.CuttingHeightParcelUpdate(config, 1, 65);
    // The height is passed as an argument, but this flag is not, so it must stand in the area's
    // record before the helper runs.
    config.Parcels[0].CuttingHeadsDisabled = true;
    ConfigurationShared.CuttingHeadDisabledParcelUpdate(config, 1);
    expect(inside).toMatchObject({ CuttingHeight: 65, CuttingHeadsDisabled: true });
    expect(other).toMatchObject({ CuttingHeight: 50, CuttingHeadsDisabled: false });
  });

  it('has one virtual wire in each area', () => {
    const [first, second, elsewhere] = [
      zone(101, 3),
      zone(102, 3),
      zone(103, 4, { VirtualWire: true }),
    ];
    const config = configWith({ GPSDZones: [first, second, elsewhere] });
    // Choosing the second zone takes the wire from the first, which has the same parent 3. The
    // zone under parent 4 is left alone.
    ConfigurationShared.SetGPSVirtualWire(second, config);
    expect([first, second, elsewhere].map(({ VirtualWire }) => VirtualWire)).toEqual([
      false,
      true,
      true,
    ]);

    const byDefault = (of: GPSDefinedZone, HasGpsRtk = true) => {
      config.Infos = { HasGpsRtk };
      ConfigurationShared.IsGPSVirtualWireByDefault(of, config);
      return of.VirtualWire;
    };
    // The second zone already holds the wire of area 3, so the first gets none. The zone under
    // parent 4 has no rival and gets it, but not without `HasGpsRtk`. The parent id 4294967295
    // gives true even then.
    expect(byDefault(first)).toBe(false);
    expect(byDefault(elsewhere)).toBe(true);
    expect(byDefault(elsewhere, false)).toBe(false);
    expect(byDefault(zone(104, 4294967295), false)).toBe(true);
  });

  it('reads the values that a robot sends into a document that can be loaded', () => {
    const document = configurationDocuments.Kt500();
    const flat = {
      ImageVersion: document.ImageVersion,
      BrainVersion: document.BrainVersion,
      'Navigation/UserParameters': document.NavigationProfileInstance.UserParameters,
      'Safety/UserParameters': document.SafetyProfileInstance.UserParameters,
      'Power/UserParameters': document.PowerProfileInstance.UserParameters,
      'Power/BatteryType': 5,
      'Coil0/UserParameters': document.Coil0ProfileInstance.UserParameters,
      'MotorDrive/UserParameters': document.MotorDriveProfileInstance.UserParameters,
      'MotorMow1/ProfileEnabled': true,
      'MotorMow2/ProfileEnabled': false,
      'ServoControl/CurrentCuttingHeight': 42,
      'Navigation/HasVSB': null,
      'Navigation/__proto__/polluted': 1,
      'constructor/prototype/polluted': 1,
    };
    const config = ConfigurationShared.LocalConfigFormatter(flat, new ConfigData());
    expect(config.IsValidated).toBe(true);
    expect(config.Date).toMatch(/^\w{3}, \d\d \w{3} \d{4} \d\d:\d\d:\d\d GMT$/);
    // The slashes of the flat keys have become nested objects, and `HasVSB`, which was sent as
    // null, is not among them.
    expect(config.Data['NavigationProfileInstance']).toEqual({
      UserParameters: document.NavigationProfileInstance.UserParameters,
    });
    // `in` also looks along the prototype chain, so a fresh object would show the property if one
    // of the last two keys had been written to the shared prototype.
    expect('polluted' in {}).toBe(false);
    ConfigurationHandler.GetInstance().SetConfig(robotOf('Kt500'), config, parameterDescriptors);
    // Loading turns the disabled second motor into `CuttingHead2: false`, and the 42 that was sent
    // reads as 40 in the working state.
    expect(config.Infos).toMatchObject({ CuttingHead2: false, CurrentCuttingHeight: 40 });

    const where = 'ConfigurationShared LocalConfigFormatter Error';
    const read = ConfigurationShared.LocalConfigFormatter;
    expect(() => read(null, config)).toThrow(`${where}: Missing params`);
    expect(() => read('text', config)).toThrow(`${where}: input is not a valid object!`);
  });

  // Seconds are shown as minutes, so 900 gives 15. PIN and password keep just their last
  // character, so these lines don't reveal the whole value. Lists, objects and null give the bare
  // name.
  it.each([
    ['MaxTimeBeforeUnload', 900, 'MaxTimeBeforeUnload: 15 min'],
    ['NormalSpeed', 0.5, 'NormalSpeed: 0.5 m/s'],
    ['MinWorkTemperature', 5, 'MinWorkTemperature: 5°c'],
    ['PINCode', '3318', 'PINCode: ***8'],
    ['RtkBasePwd', 'secret', 'RtkBasePwd: ***t'],
    ['PINCodeActivated', false, 'PINCodeActivated: false'],
    ['Parcels', [{ _name: 'North' }], 'Parcels'],
    ['Schedule', {}, 'Schedule'],
    ['RobotName', null, 'RobotName'],
  ])('describes a change of %s', (name, value, line) => {
    expect(ConfigurationShared.GetConfigElementInfo(name, value, new ConfigData())).toBe(line);
  });

  // 0.8 m/s is about 1.79 mph, but the line shows the 1.8 that `Infos` holds for it. A speed of
  // 0.5 m/s doesn't match the screen and is converted to 1.12, just as 0.5 m becomes 1.64.
  // `UserMaxTrack` is not converted.
  it.each([
    ['NormalSpeed', 0.8, 'NormalSpeed: 1.8 mph'],
    ['MinWorkTemperature', 10, 'MinWorkTemperature: 50°f'],
    ['WireBounceForwardDistance', 0.3, 'WireBounceForwardDistance: 1'],
    // Not what stands on the screen, but what somebody else has stored.
    ['NormalSpeed', 0.5, 'NormalSpeed: 1.12 mph'],
    ['WireBounceForwardDistance', 0.5, 'WireBounceForwardDistance: 1.64'],
    ['UserMaxTrack', 3, 'UserMaxTrack: 3'],
  ])('describes %s of %s in the units on screen', (name, value, line) => {
    const config = configWith({
      CurrentUnitSystem: UnitSystem.Imperial,
      Infos: { NormalSpeed: 1.8, MinWorkTemperature: 50, WireBounceForwardDistance: 1 },
    });
    expect(ConfigurationShared.GetConfigElementInfo(name, value, config)).toBe(line);
  });

  it('shows the option of a selector in place of its value', () => {
    const { config } = load('Vantile');
    const label = (value: unknown, name: string) =>
      ConfigurationShared.GetDescriptorValueLabel(value, `${userPath}.${name}`, config);
    // The selector has another label for 'Wifi', so that label is shown. The robot's name comes
    // back as it is, and a path without a descriptor gets a fixed placeholder as its label.
    expect(label('Wifi', 'RtkConnection')).toBe('Wi-Fi');
    expect(label('Satellite', 'RtkConnection')).toBe('Satellite');
    expect(label('North', 'RobotName')).toBe('North');
    expect(ConfigurationShared.GetDescriptorLabel('nowhere', config)).toBe('[Label not set]');
  });

  it('switches the uplink on for corrections over the mobile network', () => {
    const uplink = { Name: 'MqttUplink', Enable: false };
    const config = configWith({ Capabilities: [uplink], Infos: { RtkConnection: 'Wifi' } });
    ConfigurationShared.CheckCapabilities(config);
    expect(uplink.Enable).toBe(false);
    config.Infos.RtkConnection = 'Mobile';
    // The entry in the list is changed in place, which is why the test can look at its own
    // `uplink` object afterwards.
    ConfigurationShared.CheckCapabilities(config);
    expect(uplink.Enable).toBe(true);
  });
});
