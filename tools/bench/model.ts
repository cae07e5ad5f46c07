import { JsonUtils } from '@app/model';
import { type Benchmark, medianTime, milliseconds } from '../benchmark';

/** A document of about 1 MB, shaped like a robot's configuration: profiles, sections, lists of areas. */
function configurationDocument() {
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
        GPSDefinedZones: Array.from({ length: 260 }, (_, index) => area(index)),
      },
    },
    SafetyProfileInstance: { UserParameters: { PinCode: '0000', LiftSensitivity: 3 } },
  };
}

export default {
  title: 'model',
  async run() {
    const before = configurationDocument();
    const after = structuredClone(before);
    after.NavigationProfileInstance.UserParameters.GPSDefinedZones[200].CuttingHeight += 5;
    const size = (JSON.stringify(before).length / 1e6).toFixed(1);

    const compare = await medianTime(() => JsonUtils.hasSameValues(before, after));

    return [
      {
        what: `compare two configuration documents of ${size} MB`,
        value: milliseconds(compare),
        goal: '50 ms',
      },
    ];
  },
} satisfies Benchmark;
