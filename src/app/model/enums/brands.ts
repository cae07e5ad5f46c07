/** Whose build this is. 5 is not in use. */
export enum BrandContext {
  all = 0,
  quelmar = 1,
  tivaro = 2,
  morvane = 3,
  localhost = 4,
  portaltest = 6,
}

/** The brand of a robot. */
export enum BrandType {
  Unknown = 'Unknown',
  Tivaro = 'Tivaro',
  Quelmar = 'Quelmar',
  Morvane = 'Morvane',
}

export enum EnvironmentKind {
  DEV = 0,
  TEST = 1,
  QUELMAR = 2,
  TIVARO = 3,
  MORVANE = 4,
  BETA = 5,
}
