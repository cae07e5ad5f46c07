/** A criterion of the fleet list, as the user chose it and as it is stored. */
export interface SearchOption {
  from?: 'filterBySearch' | 'filterByValue' | 'filter' | 'sort' | 'group';
  /** A field of the robots' records, or the name of a filter. */
  type?: string;
  value?: string | number;
  label?: string;
  /** At most one active filter of a group. */
  group?: string;
  default?: boolean;
  disabled?: boolean;
}
