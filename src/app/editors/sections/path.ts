/*
 * Lays out the settings of a defined path: rows that edit its record, and words that only tell
 * about it. The words take their values from the settings (`pathLength`, `fromParcel`,
 * `toParcels`), not from the record.
 */
import type { DefinedPath } from '@app/model';
import { always, type Group, names } from './row';

export const pathGroups: Group<DefinedPath>[] = [
  {
    rows: [
      { field: 'Name', half: true, inputs: names },
      {
        title: ['configurator.parameter.length.meter.label', 'Length (m)'],
        descriptor: 'PathLength',
        words: ({ pathLength }) => pathLength,
        // Words have no field, so the descriptor has to be asked for here.
        when: ({ Param }) => !!Param['PathLength'],
        place: 'aside',
      },
    ],
  },
  { rows: [{ field: 'Width', needs: 'something', around: 'converter' }] },
  { rows: [{ field: 'MaxSpeed', needs: 'something', around: 'converter' }] },
  {
    rows: [
      { field: 'CuttingHeadsEnabled', label: 'Cutting Heads Enabled', needs: 'nothing' },
      { field: 'Enabled', label: 'Enabled', needs: 'nothing' },
      {
        field: 'Automatic',
        switch: 'configurator.definedpath.labels.automatic',
        label: 'Automatic',
        needs: 'nothing',
        locked: always,
      },
    ],
  },
  {
    rows: [
      {
        title: ['configurator.definedpath.labels.fromParcel', 'From Parcel '],
        // An empty name becomes null, and the title goes with it.
        words: ({ fromParcel }) => fromParcel || null,
        place: 'centre',
      },
      {
        title: ['configurator.definedpath.labels.toParcel', 'To Parcels '],
        // An empty list is truthy, so its length decides; `toParcels || null` would leave a title
        // with no parcels.
        words: ({ toParcels }) => (toParcels.length ? toParcels : null),
        place: 'centre',
      },
    ],
  },
];
