/**
 * Converts temperatures, lengths and speeds between metric and imperial units, and computes
 * electric power. Each length or speed pair multiplies by a factor in one direction and divides by
 * the same factor in the other, so a round trip ends where it began but for floating-point error.
 * Nothing is kept between calls, and only the power is rounded.
 */
const inchesPerMeter = 39.37007874;
const feetPerMeter = 3.280839895;
const yardsPerMeter = 1.0936132983377;
const milesPerMeter = 0.000621371192237;
const mphPerMeterSecond = 2.236936;

export class UnitUtils {
  static CelsiusToFahrenheit(celsius: number): number {
    return 1.8 * celsius + 32;
  }

  static FahrenheitToCelsius(fahrenheit: number): number {
    return (fahrenheit - 32) / 1.8;
  }

  static MilliMeterToInch(millimeters: number): number {
    return millimeters * 0.03937007874;
  }

  static InchToMillimeter(inches: number): number {
    // Must divide by the very number that `MilliMeterToInch` multiplies by; changing one alone
    // breaks the round trip.
    return inches / 0.03937007874;
  }

  static CentiMeterToInch(centimeters: number): number {
    return centimeters * 0.3937007874;
  }

  static InchToCentimeter(inches: number): number {
    return inches / 0.3937007874;
  }

  static MeterToInch(meters: number): number {
    return meters * inchesPerMeter;
  }

  static InchToMeter(inches: number): number {
    return inches / inchesPerMeter;
  }

  static MeterToFeet(meters: number): number {
    return meters * feetPerMeter;
  }

  static FeetToMeter(feet: number): number {
    return feet / feetPerMeter;
  }

  static MeterToYard(meters: number): number {
    return meters * yardsPerMeter;
  }

  static YardToMeter(yards: number): number {
    return yards / yardsPerMeter;
  }

  static MeterToMile(meters: number): number {
    return meters * milesPerMeter;
  }

  static MileToMeter(miles: number): number {
    return miles / milesPerMeter;
  }

  static MeterSecondToMph(metersPerSecond: number): number {
    return metersPerSecond * mphPerMeterSecond;
  }

  static MphToMeterSecond(milesPerHour: number): number {
    return milesPerHour / mphPerMeterSecond;
  }

  /** Watts; a current that flows back counts the same. */
  static VoltageCurrentToPower(volts = 0, amperes = 0): number {
    // The sign goes before the rounding because `Math.round` takes halves upwards: -2.5 would end
    // as 2, not 3.
    return Math.round(Math.abs(volts * amperes));
  }
}
