/*
 * Holds the tables that lead from a serial number and a robot's options to its type, brand, model
 * name and pictures. The family letters and the brand pick a base model, the two variant tables
 * rename it for its options, and the final name is the key into the pictures. With TEVL4411 this
 * goes from VL and Tivaro to GH-900, with satellite positioning to GH-950, and with VSB to KX-980.
 * A model missing from a variant table has no other name for that option.
 */
import { BrandType } from '../enums/brands';
import { RobotModel, RobotType } from '../enums/robots';

/**
 * One row per family with a model for each brand. For KT123456, whose letters name no brand, the
 * spec expects VL-300, the `quelmar` column.
 */
interface Family {
  type: RobotType;
  quelmar: RobotModel;
  tivaro: RobotModel;
  morvane: RobotModel;
}

/** By the family letters of a serial number, before any option. */
export const families = new Map<string, Family>([
  [
    'VR',
    {
      type: RobotType.Retrivo,
      quelmar: RobotModel.Vr600,
      tivaro: RobotModel.Gw600,
      morvane: RobotModel.Ferrel,
    },
  ],
  [
    'VL',
    {
      type: RobotType.Vantile,
      quelmar: RobotModel.Vl900,
      tivaro: RobotModel.Gh900,
      morvane: RobotModel.Ferrel,
    },
  ],
  [
    'LU',
    {
      type: RobotType.Lumbra,
      quelmar: RobotModel.Vl500,
      tivaro: RobotModel.Gh500,
      morvane: RobotModel.Ferrel2,
    },
  ],
  [
    'KT',
    {
      type: RobotType.Kt500,
      quelmar: RobotModel.Vl300,
      tivaro: RobotModel.Gh300,
      morvane: RobotModel.Ferrel2,
    },
  ],
]);

/**
 * For serial numbers without known family letters. `morvane` still names a model because the brand
 * alone is enough there: MV991234 is a Ferrel, while the other brands end at Unknown.
 */
export const unknownFamily: Family = {
  type: RobotType.Unknown,
  quelmar: RobotModel.Unknown,
  tivaro: RobotModel.Unknown,
  morvane: RobotModel.Ferrel,
};

/** By the first two letters of a serial number. */
export const brands = new Map<string, BrandType>([
  ...['VL', 'QM', 'VR', 'LU'].map((prefix) => [prefix, BrandType.Quelmar] as const),
  ...['TE', 'TJ', 'TA', 'TK', 'TC', 'TS'].map((prefix) => [prefix, BrandType.Tivaro] as const),
  ['MV', BrandType.Morvane],
]);

/** What a model is called with satellite positioning. */
export const rtkVariants: Partial<Record<RobotModel, RobotModel>> = {
  [RobotModel.Vr600]: RobotModel.Vr650,
  [RobotModel.Vl900]: RobotModel.Vl950,
  [RobotModel.Vl500]: RobotModel.Vl550,
  [RobotModel.Vl300]: RobotModel.Vl350,
  [RobotModel.Gw600]: RobotModel.Gw650,
  [RobotModel.Gh900]: RobotModel.Gh950,
  [RobotModel.Gh500]: RobotModel.Gh550,
  [RobotModel.Gh300]: RobotModel.Gh350,
};

/** What a model, with or without satellite positioning, is called with the VSB option. */
export const vsbVariants: Partial<Record<RobotModel, RobotModel>> = {
  [RobotModel.Vl500]: RobotModel.Kx580,
  [RobotModel.Vl550]: RobotModel.Kx580,
  [RobotModel.Vl900]: RobotModel.Kx980,
  [RobotModel.Vl950]: RobotModel.Kx980,
  [RobotModel.Gh900]: RobotModel.Kx980,
  [RobotModel.Gh950]: RobotModel.Kx980,
};

/**
 * Bare file names; the folder is put in front when an address is built.
 */
interface Pictures {
  picture: string;
  /** The model's earlier look, where it had one. */
  firstPicture?: string;
  /**
   * Lives in a different folder from the pictures, so the two names cannot be swapped.
   */
  mapIcon: string;
}

/**
 * Models that differ only by an option share one of these objects, so an edit changes the look of
 * all of them.
 */
const retrivo = { picture: 'qlm-vr.png', mapIcon: 'retrivo.png' };
/**
 * VL-300 and VL-350 both show the 350 picture by default; the 300 picture appears only when the
 * earlier look is asked for.
 */
const kt500 = {
  picture: 'qlm-vl-350.png',
  firstPicture: 'qlm-vl-300.png',
  mapIcon: 'vl350.png',
};
const lumbra = { picture: 'qlm-lu.png', mapIcon: 'lumbra.png' };
/**
 * Has no earlier look, so the spec expects the normal picture even when the first one is
 * requested. Its map icon is also what an unlisted model gets.
 */
const vantile = { picture: 'qlm-vl.png', mapIcon: 'vantile.png' };
const gw600 = { picture: 'tiv-gw-600.png', mapIcon: 'gw600.png' };
const gh350 = {
  picture: 'tiv-gh-350.png',
  firstPicture: 'tiv-gh-300.png',
  mapIcon: 'gh350.png',
};
const gh500 = { picture: 'tiv-gh-500.png', mapIcon: 'gh500.png' };
const gh900 = { picture: 'tiv-gh-900.png', mapIcon: 'gh900.png' };

/**
 * The key type is `unknown` so that any text can be looked up without a cast; an unlisted one
 * gives `undefined`. `RobotModel.Unknown` is left out on purpose of the lookup, and any other
 * model needs an entry or the spec's check over all models fails.
 */
export const pictures = new Map<unknown, Pictures>([
  [RobotModel.Vr600, retrivo],
  [RobotModel.Vr650, retrivo],
  [RobotModel.Vl300, kt500],
  [RobotModel.Vl350, kt500],
  [RobotModel.Kx580, lumbra],
  [RobotModel.Vl500, lumbra],
  [RobotModel.Vl550, lumbra],
  [RobotModel.Kx980, vantile],
  [RobotModel.Vl900, vantile],
  [RobotModel.Vl950, vantile],
  [RobotModel.Gw600, gw600],
  [RobotModel.Gw650, gw600],
  [RobotModel.Gh300, gh350],
  [RobotModel.Gh350, gh350],
  [RobotModel.Gh500, gh500],
  [RobotModel.Gh550, gh500],
  [RobotModel.Gh900, gh900],
  [RobotModel.Gh950, gh900],
  [RobotModel.Ferrel, { picture: 'mrv-ferrel.png', mapIcon: 'ferrel.png' }],
  [RobotModel.Ferrel2, { picture: 'mrv-ferrel-2.png', mapIcon: 'ferrel.png' }],
]);
