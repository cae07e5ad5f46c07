/*
 * Checks the descriptors that a configuration ends up with once it is loaded: which missing ones
 * are added, and which limits are adapted to the robot. Each case changes a fixture document
 * before `load`, then looks descriptors up by their path, placeholders included.
 */
import { configurationDocuments, parameterDescriptors } from '@fixtures/configuration';
import { type Descriptor, type DocumentTree } from '@app/model';
import { userParameters, userPath } from '../document/nodes';
import { type Family, load } from '../testing/loaded';

const parcel = `${userPath}.Parcels[{0}].CuttingHeight`;
const current = 'ServoControlProfileInstance.CurrentCuttingHeight';
const path = (name: string) => `${userPath}.DefinedPaths[{0}].${name}`;

/**
 * `change` has to run before loading, since the release branch and the hardware limits are read
 * then. `more` goes behind the fixture's descriptors, as if the cloud had sent it.
 */
function descriptorsOf(
  family: Family,
  change: (document: DocumentTree) => void = () => {},
  more: Descriptor[] = [],
) {
  const document: DocumentTree = configurationDocuments[family]();
  change(document);
  return load(family, document, [...parameterDescriptors, ...more]).config.Descriptors;
}

describe('descriptors of a loaded configuration', () => {
  // Paths need at least 4.7. A name like `beta` is no number and fails the comparison, while the
  // parameters of stations are there on any of these branches.
  it.each([
    ['4.7', true],
    ['5.1', true],
    ['4.6', false],
    ['beta', false],
  ])('knows paths on branch %s: %s', (branch, isKnown) => {
    const descriptors = descriptorsOf('Kt500', (document) => {
      userParameters(document).ReleaseBranch = branch;
    });
    expect(path('Width') in descriptors).toBe(isKnown);
    expect(`${userPath}.Stations[{0}].AccessParameters[{1}].FieldId` in descriptors).toBe(true);
  });

  it('keeps what the cloud says about paths', () => {
    const Width = { Path: path('Width'), ValueContext: { Min: 2 } };
    expect(descriptorsOf('Vantile', undefined, [Width])[path('Width')]).toEqual(Width);
  });

  // In the second row both limits are present but unusable, so 60 and 140 step in. In the third
  // they are absent, and the 20 and 100 of the descriptor stay.
  it.each([
    [{ CuttingHeightMmMin: 50, CuttingHeightMmMax: 120 }, 50, 120],
    [{ CuttingHeightMmMin: null, CuttingHeightMmMax: 'unknown' }, 60, 140],
    [{}, 20, 100],
  ])('takes the heights of a Vantile from its hardware %j', (HardParameters, Min, Max) => {
    const descriptors = descriptorsOf('Vantile', (document) => {
      document['ServoControlProfileInstance'].HardParameters = HardParameters;
    });
    expect(descriptors[parcel].ValueContext).toMatchObject({ Min, Max });
    const ranges = descriptors[parcel].ValueContext?.RangeList;
    expect([ranges?.at(0)?.Min, ranges?.at(-1)?.Max]).toEqual([Min, Max]);
    expect(descriptors[current].ValueContext).toMatchObject({ Min, Max });
  });

  it('raises the heights of areas by the disc offset, and slows a Lumbra down', () => {
    // The offset of 10 turns 20–100 into 30–110 for areas. The fine range ends at 30, so it is
    // dropped, and the robot's current height keeps its limits without the offset.
    const descriptors = descriptorsOf('Lumbra');
    expect(descriptors[parcel].ValueContext).toMatchObject({
      Min: 30,
      Max: 110,
      RangeList: [{ Min: 30, Max: 110, Step: 5, DecimalNb: 0 }],
    });
    expect(descriptors[current].ValueContext).toMatchObject({ Min: 20, Max: 100 });
    expect(descriptors[`${userPath}.NormalSpeed`].ValueContext?.Max).toBe(0.8);
  });

  it('offers a Kt500 its sixth channel once', () => {
    const channel = `${userPath}.Fields[{0}].CoilChannel`;
    const sixth = descriptorsOf('Kt500')[channel].ValueContext?.Options?.Items.filter(
      ({ Label }) => Label === '6',
    );
    expect(sixth).toEqual([{ Label: '6', Value: 17 }]);
  });
});
