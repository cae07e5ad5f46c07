/** Where the boxes of the configuration diagram stand. */
export class ConfigSchemaModel {
  Data: { Id: string; X: number; Y: number }[] = [];
  declare Footprint?: string;
  /** SHA-1 of `Footprint`. */
  declare Hash?: string;
}
