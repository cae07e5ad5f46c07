/** Kinds of field on which robots work. */
export const fieldTypes = [
  'football',
  'golfFairway',
  'golfRange',
  'park',
  'garden',
  'cricket',
  'airfield',
  'solarFarm',
].map((name, index) => ({ Id: index + 1, ResourceKey: `fieldType.${name}` }));
