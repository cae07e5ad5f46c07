import { configurationDocuments } from '@fixtures/configuration';
import { type DocumentTree } from '@app/model';
import { BuildConfigurationChanges } from '../changes';
import { load, save } from '../testing/loaded';
import { userParameters } from './nodes';
import { valueUnderKey } from './value-types';

describe('value types', () => {
  it.each([
    ['RobotName', 123, '123'],
    ['RobotName', null, 'null'],
    ['ReleaseBranch', 4.6, '4.6'],
    ['Name', null, null],
    ['Name', 7, '7'],
    ['UseTrackBorder', ' False ', false],
    ['UseTrackBorder', 'yes', true],
    ['CoilInvertedPhase', 0, false],
    ['ActivationCode', '', 0],
    ['ActivationCode', '4471', 4471],
    ['ActivationCode', '0420', '0420'],
    ['SerialOfSomething', '12345678901234567890', '12345678901234567890'],
    ['CuttingHeight', ' 2.5e1 ', 25],
    ['Culture', 'en', 'en'],
    ['MaxNumShortCycles', 'NaN', 'NaN'],
    ['MaxNumShortCycles', 'Infinity', 'Infinity'],
    ['Enable', 'true', 'true'],
    ['UserParameters', { a: 1 }, { a: 1 }],
  ])('reads %s of %j as %j', (key, received, value) => {
    expect(valueUnderKey(received, key)).toEqual(value);
  });

  it('stores nothing where nothing was received', () => {
    const document: DocumentTree = configurationDocuments.Vantile();
    const user: DocumentTree = userParameters(document);
    Object.assign(user, { RtkBaseSsid: null, RtkBasePwd: null, BaseNavId: null, NormalSpeed: '' });
    user['Parcels'][1]._name = null;
    const { handler, config } = load('Vantile', document);
    // A screen would take the text "null" for a name.
    expect(config.Infos).toMatchObject({ RtkBaseSSID: '', RtkBasePassword: '', BaseNavId: null });
    config.Parcels.shift();
    config.Infos.RtkBaseSSID = 'New base';
    const { InitialData, Data } = save(handler);
    const changes = BuildConfigurationChanges(InitialData, Data, handler.robotType);
    expect([...changes.keys()]).toEqual([
      'Navigation/UserParameters/Schedule',
      'Navigation/UserParameters/Parcels',
    ]);
    const stored = userParameters(Data);
    expect(stored).toMatchObject({
      RtkBaseSsid: 'New base',
      RtkBasePwd: null,
      BaseNavId: null,
      NormalSpeed: '',
    });
    expect(stored.Parcels[0]._name).toBeNull();
  });
});
