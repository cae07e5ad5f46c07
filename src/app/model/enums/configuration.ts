/** The kinds of elements in a robot's configuration. */
export enum VisualElementType {
  Infos = 0,
  Station = 1,
  Parcel = 2,
  Loop = 3,
  MowedLoop = 4,
  BusyLoop = 5,
  GPSDZone = 6,
  GPSDNoGoZone = 7,
  RtkBase = 8,
  DefinedPath = 9,
}

export enum GPSZoneType {
  /** Inside a wired parcel. */
  GPSDZ_WIRE = 'GPSDZ_WIRE',
  /** Without wire: its parent parcel is `SpecialValues.MaxUInt32`. */
  GPSDZ_NO_WIRE = 'GPSDZ_NO_WIRE',
  /** Inside a zone without wire. */
  GPSDZ_NO_WIRE_CHILD = 'GPSDZ_NO_WIRE_CHILD',
  GPSNOGOZ = 'GPSNOGOZ',
  GPSDEFINEDPATH = 'GPSDEFINEDPATH',
}
