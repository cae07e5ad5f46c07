/** What an object drawn on the map stands for; kept with the object. */
export enum MapShapeType {
  POLYGON = 'polygon',
  TRAJECTORY = 'trajectory',
  POLYLINE = 'polyline',
  VERTICE = 'vertice',
  MARKER = 'marker',
  CIRCLE = 'circle',
  POINTER = 'pointer',
  PATHSTART = 'pathstart',
  PATHEND = 'pathend',
  CYCLESTART = 'cyclestart',
  CYCLEEND = 'cycleend',
  CYCLEALARM = 'cyclealarm',
}

export enum MapType {
  MAP_TYPE_NONE = 0,
  ROADMAP = 1,
  SATELLITE = 2,
  HYBRID = 3,
  TERRAIN = 4,
}

export enum GpsQuality {
  NORMAL = 'NORMAL',
  DEGRADED = 'DEGRADED',
  UNAVAILABLE = 'UNAVAILABLE',
}
