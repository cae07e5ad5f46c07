/*
 * Checks the conversions with known pairs of values, each pair run both ways, and the rounding of
 * electric power.
 */
import { UnitUtils } from './unit-utils';

it('converts by the factors that the robots use, in both directions', () => {
  // The factor 0.03937007874 is itself rounded, so 1 / 0.03937007874 gives 25.4000000001016 rather
  // than 25.4.
  expect(UnitUtils.InchToMillimeter(1)).toBeCloseTo(25.4000000001016, 12);
  expect(UnitUtils.MeterSecondToMph(1)).toBe(2.236936);
  expect(UnitUtils.CelsiusToFahrenheit(-40)).toBe(-40);
  expect(UnitUtils.FahrenheitToCelsius(212)).toBe(100);
  expect(UnitUtils.VoltageCurrentToPower(25.2, -3.1)).toBe(78);
  const pairs = [
    [UnitUtils.MilliMeterToInch, UnitUtils.InchToMillimeter, 25.4, 1],
    [UnitUtils.CentiMeterToInch, UnitUtils.InchToCentimeter, 2.54, 1],
    [UnitUtils.MeterToInch, UnitUtils.InchToMeter, 0.0254, 1],
    [UnitUtils.MeterToFeet, UnitUtils.FeetToMeter, 0.3048, 1],
    [UnitUtils.MeterToYard, UnitUtils.YardToMeter, 0.9144, 1],
    [UnitUtils.MeterToMile, UnitUtils.MileToMeter, 1609.344, 1],
    [UnitUtils.MeterSecondToMph, UnitUtils.MphToMeterSecond, 0.44704, 1],
  ] as const;
  // The methods are called detached from their class here, which works only while none of them
  // uses `this`.
  for (const [there, back, metric, imperial] of pairs) {
    expect(there(metric)).toBeCloseTo(imperial, 5);
    expect(back(imperial)).toBeCloseTo(metric, 3);
  }
});
