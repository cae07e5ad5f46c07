export class MathUtils {
  static Inverse(flag: boolean | null | undefined, value: number): number {
    return flag ? -value : value;
  }

  static RadToDeg(radians: number): number {
    return (radians * 180) / Math.PI;
  }

  static DegToRad(degrees: number): number {
    return (degrees * Math.PI) / 180;
  }

  /** Counted from east instead of north. */
  static RadToDegEast(radians: number): number {
    return MathUtils.RadToDeg(radians - Math.PI / 2);
  }

  static DegEastToRad(degrees: number): number {
    return MathUtils.DegToRad(degrees + 90);
  }

  static ScaleValueFromRange(
    value: number,
    inMin: number,
    inMax: number,
    outMin: number,
    outMax: number,
  ): number {
    return ((value - inMin) * (outMax - outMin)) / (inMax - inMin) + outMin;
  }

  static Lerp(a: number, b: number, t: number): number {
    return (1 - t) * a + t * b;
  }

  static InvLerp(a: number, b: number, value: number): number {
    return (value - a) / (b - a);
  }

  /** Values outside the first range land outside the second one. */
  static Remap(
    value: number,
    inMin: number,
    inMax: number,
    outMin: number,
    outMax: number,
  ): number {
    return MathUtils.Lerp(outMin, outMax, MathUtils.InvLerp(inMin, inMax, value));
  }

  /** How many decimals it takes to write the number: 2 for 0.25, 7 for 1e-7. */
  static NumberOfDecimals(value: number | string | null | undefined): number {
    const text = String(Number(value ?? 0));
    const exponent = /e-(\d+)$/.exec(text);
    return exponent ? Number(exponent[1]) : (text.split('.')[1]?.length ?? 0);
  }

  /** Halves go up. */
  static Round(value: number, decimals = 0): number {
    // Shifting the point leaves dust behind the fifteenth digit, as in 1.005 * 100.
    return Math.round(Number((value * 10 ** decimals).toPrecision(15))) / 10 ** decimals;
  }

  /** A whole number; both ends can come up. */
  static randomFromInterval(min: number, max: number): number {
    return min + Math.floor(Math.random() * (max - min + 1));
  }
}
