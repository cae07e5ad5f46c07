export class CoordinatesUtils {
  /** Decimals follow a point or a comma. */
  static readonly latitudeWithCommaRegex =
    /^[+-]?(?:90(?:[.,]0{1,15})?|[1-8]?\d(?:[.,]\d{1,15})?)$/;
  static readonly longitudeWithCommaRegex =
    /^[+-]?(?:180(?:[.,]0{1,15})?|(?:1[0-7]\d|[1-9]?\d)(?:[.,]\d{1,15})?)$/;
  static readonly headingWithDecimalsRegex =
    /^(?:360(?:[.,]0{1,15})?|(?:3[0-5]\d|[12]\d\d|[1-9]?\d)(?:[.,]\d{1,15})?)$/;

  static readonly latitudeRegex = /^[+-]?(?:90(?:\.0{1,15})?|[1-8]?\d(?:\.\d{1,15})?)$/;
  static readonly longitudeRegex =
    /^[+-]?(?:180(?:\.0{1,15})?|(?:1[0-7]\d|[1-9]?\d)(?:\.\d{1,15})?)$/;
  static readonly headingRegex = /^(?:360|3[0-5]\d|[12]\d\d|[1-9]?\d)$/;

  /**
   * Earth-centred coordinates in metres to [latitude, longitude, height] on the WGS 84 ellipsoid. Bowring's closed
   * form: within a millimetre from the sea floor to far above any lawn.
   */
  static ConvertECEFtoGPS(x: number, y: number, z: number): [number, number, number] {
    const a = 6378137;
    const b = 6356752.314245179;
    const eccentricity = 1 - b ** 2 / a ** 2;
    const distance = Math.hypot(x, y);
    const angle = Math.atan2(z * a, distance * b);
    const latitude = Math.atan2(
      z + (a ** 2 / b ** 2 - 1) * b * Math.sin(angle) ** 3,
      distance - eccentricity * a * Math.cos(angle) ** 3,
    );
    const height =
      distance * Math.cos(latitude) +
      z * Math.sin(latitude) -
      a * Math.sqrt(1 - eccentricity * Math.sin(latitude) ** 2);
    return [(latitude * 180) / Math.PI, (Math.atan2(y, x) * 180) / Math.PI, height];
  }
}
