/*
 * Pins what survives each way of emptying a configuration holder, and that its initial copies are
 * independent of the data being edited. Each test starts from a holder whose members all differ
 * from the defaults, so a member that is forgotten while clearing shows up in the comparison with
 * a new holder.
 */
import { UnitSystem } from '../enums/forms';
import { ConfigData } from './config-data';
import { GPSDefinedZone, GPSNoGoZone } from './gps-zones';

/** A holder in which nothing is as in a new one. */
function loadedConfig(): ConfigData {
  // Both descriptor records hold this same object, so the last test passes only if taking the
  // initial state really copies it.
  const descriptor = { Path: 'ImageVersion' };
  const point = { ParcelId: 1, Heading: 0, Latitude: 50, Longitude: 4 };
  return Object.assign(new ConfigData(), {
    InitialData: { ImageVersion: '1' },
    Data: { ImageVersion: '1' },
    InitialDescriptors: { ImageVersion: descriptor },
    Descriptors: { ImageVersion: descriptor },
    CurrentUnitSystem: UnitSystem.Imperial,
    Date: '2024-05-01T10:00:00',
    ConfigId: 7,
    ConfigVersionId: 8,
    IsValidated: true,
    Infos: { RobotName: 'North lawn' },
    Stations: [{ StationId: 1, Heading: 0, Latitude: 50, Longitude: 4 }],
    Fields: [{ FieldId: 1 }],
    Parcels: [{ ParcelId: 1, _name: 'North' }],
    Schedule: { TimerEnabled: true, ParcelSchedules: [] },
    Capabilities: [{ Name: 'MqttUplink', Enable: true }],
    GPSDZones: [new GPSDefinedZone()],
    GPSDNoGoZones: [new GPSNoGoZone()],
    Droppoints: [point],
    DefinedPaths: [],
    HasDroppoints: true,
    IsStationDroppoints: true,
    IsSupportingEmptyArray: true,
  });
}

describe('ConfigData', () => {
  it('is as new after a reset, except for the units and for what the robot supports', () => {
    const config = loadedConfig();
    config.Reset();
    // `toEqual` ignores members that are undefined, so `DefinedPaths` matches whether the key is
    // absent or set to undefined.
    expect(config).toEqual(
      Object.assign(new ConfigData(), {
        CurrentUnitSystem: UnitSystem.Imperial,
        IsSupportingEmptyArray: true,
      }),
    );
  });

  it('lets go of its content at the end and keeps the ids', () => {
    const config = loadedConfig();
    config.ClearAll();
    // Only these six become null. The lists, the date and the validation flag go back to their
    // defaults, as in a reset, while both drop point flags stay, which a reset would clear.
    const none = {
      Data: null,
      InitialData: null,
      Descriptors: null,
      InitialDescriptors: null,
      Infos: null,
      Schedule: null,
    };
    expect(config).toEqual(
      Object.assign(new ConfigData(), none, {
        ConfigId: 7,
        ConfigVersionId: 8,
        CurrentUnitSystem: UnitSystem.Imperial,
        HasDroppoints: true,
        IsStationDroppoints: true,
        IsSupportingEmptyArray: true,
      }),
    );
  });

  it('keeps the initial copies apart from later edits', () => {
    const config = loadedConfig();
    const sent = { Names: ['sent'] };
    config.Data = { Names: ['loaded'] };

    config.SetDataAsInitialState();
    config.SetDescriptorsAsInitialState();
    // Changes a nested list in place: a copy of the top level alone would share it and let the
    // edit through.
    config.Data['Names'].push('edited');
    config.Descriptors['ImageVersion'].Label = 'edited';
    expect(config.InitialData).toEqual({ Names: ['loaded'] });
    expect(config.InitialDescriptors).toEqual({ ImageVersion: { Path: 'ImageVersion' } });

    // A document passed in wins over `Data`, which by now holds "loaded" and "edited"; it is
    // copied too, so the later push does not reach the initial state.
    config.SetDataAsInitialState(sent);
    sent.Names.push('edited');
    expect(config.InitialData).toEqual({ Names: ['sent'] });
  });
});
