/*
 * Times two pieces of the model's work without a browser: comparing two large configuration
 * documents, and finding brand, type, model and picture for many serial numbers. The inputs are
 * made up by rules from an index, so they are the same each time.
 */
import { JsonUtils, RobotUtils } from '@app/model';
import { type Benchmark, medianTime, milliseconds } from '../benchmark';

/** A document of about 1 MB, shaped like a robot's configuration: profiles, sections, lists of areas. */
function configurationDocument() {
  // Values vary with the index, so areas differ from each other: area 35 has a cutting height of
  // 40 + 5 = 45. Sixty corners each make up most of the document.
  const area = (index: number) => ({
    ParcelId: index,
    Name: `Area ${index}`,
    CuttingHeight: 40 + (index % 30),
    MinCycleTime: 1800,
    MaxCycleTime: 7200,
    AngleSteps: [0, 30, 60, 90],
    Coordinates: Array.from({ length: 60 }, (_, corner) => ({
      Latitude: 50.65 + index / 1000 + corner / 100_000,
      Longitude: 4.61 + index / 1000 - corner / 100_000,
    })),
  });
  return {
    NavigationProfileInstance: {
      UserParameters: {
        RobotName: 'North field',
        GPSDefinedZones: Array.from({ length: 330 }, (_, index) => area(index)),
      },
    },
    SafetyProfileInstance: { UserParameters: { PinCode: '0000', LiftSensitivity: 3 } },
  };
}

/** Serial numbers of every brand and family. */
const serials = Array.from({ length: 50_000 }, (_, index) => {
  const letters = ['VL', 'LU', 'VR', 'KT', 'QMVL', 'TEVL', 'TALU', 'TSVR', 'MVLU', 'MV'];
  // The prefixes take turns and the index fills six digits: 11 gives LU000011. With ten prefixes,
  // the last digit goes along with the prefix.
  return letters[index % letters.length] + String(index).padStart(6, '0');
});

function identify(): void {
  for (const SerialNumber of serials) {
    const identity = {
      SerialNumber,
      RobotBrandType: RobotUtils.SerialToBrand(SerialNumber),
      HasGpsRtk: SerialNumber.endsWith('7'),
    };
    // The result is dropped, as only the time of the call matters.
    RobotUtils.SerialToType(SerialNumber);
    RobotUtils.getRobotImageUri(RobotUtils.RobotToModel(identity));
  }
}

export default {
  title: 'model',
  async run() {
    const before = configurationDocument();
    // A deep copy shares no objects with the first document, so equal parts have to be compared by
    // their values.
    const after = structuredClone(before);
    // The only difference: area 200 goes from 40 + 20 = 60 to 65.
    after.NavigationProfileInstance.UserParameters.GPSDefinedZones[200].CuttingHeight += 5;
    const size = (JSON.stringify(before).length / 1e6).toFixed(1);

    const compare = await medianTime(() => JsonUtils.hasSameValues(before, after));

    return [
      {
        what: `compare two configuration documents of ${size} MB`,
        value: milliseconds(compare),
        goal: '50 ms',
      },
      {
        what: 'brand, family, model and picture of 50,000 serial numbers',
        value: milliseconds(await medianTime(identify)),
        goal: '50 ms',
      },
    ];
  },
} satisfies Benchmark;
