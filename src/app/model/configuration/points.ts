export interface GeoPoint {
  Latitude: number;
  Longitude: number;
}

/** Where a robot crosses from one area into another, or lands when it comes from a station. */
export interface DropPoint extends GeoPoint {
  ParcelId: number;
  Heading: number;
  // Derived when the document is loaded, never stored.
  _fromParcelId?: number;
  _toParcelId?: number;
  _stationNum?: number;
}
