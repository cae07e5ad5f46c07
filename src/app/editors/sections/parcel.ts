/*
 * Lays out the settings of a parcel as cards of rows. Rows shared with other tables come from
 * `./areas` and `./loops`, and those of the wire pass through `ofWire`. What shows depends on the
 * robot's descriptors, on the user's rights and on the parcel's own values, which the `when`
 * functions ask for.
 */
import type { ParcelRecord } from '@app/model';
import {
  currentHeight,
  cycleTimes,
  headsDisabled,
  height,
  isMower,
  name,
  percentage,
  trackDistances,
  wayBack,
} from './areas';
import { bounceAngles, channel, ofWire, perimeter, track } from './loops';
import { decimal, type Group, type Settings } from './row';

/**
 * A robot without the descriptor gets neither limit, even if the record has the flag set.
 */
const followsBorder = ({ DataSource, Param }: Settings<ParcelRecord>) =>
  !!Param['UseTrackBorder'] && !!DataSource.UseTrackBorder;

export const parcelGroups: Group<ParcelRecord>[] = [
  { rows: [name] },
  { rows: [percentage] },
  { rows: [height, currentHeight] },
  { rows: [wayBack] },
  { rows: ofWire(channel) },
  {
    rows: [
      headsDisabled,
      {
        field: 'DoNotCrossUnavailable',
        label: 'Do Not Cross Unavailable',
        needs: 'nothing',
      },
      {
        field: 'IncludesNoGoZones',
        label: 'Include NoGo Zones',
        needs: 'nothing',
        when: ({ CanEditGPSPattern }) => CanEditGPSPattern,
      },
      {
        // Robots that can't tell show the question all the same.
        title: ['configurator.parameter.includesNoGoZones.label', 'Include NoGo Zones'],
        words: () => '',
        // The counterpart of the row above, which needs the descriptor that is absent here.
        // Without the right to edit, neither shows.
        when: ({ CanEditGPSPattern, Param }) => CanEditGPSPattern && !Param['IncludesNoGoZones'],
      },
    ],
  },
  {
    rows: [
      { field: 'UseTrackBorder', label: 'Use track border' },
      {
        field: 'TrackBorderMinValue',
        needs: 'nothing',
        below: 'TrackBorderMaxValue',
        mayEqual: true,
        inputs: decimal,
        when: followsBorder,
      },
      {
        field: 'TrackBorderMaxValue',
        needs: 'nothing',
        above: 'TrackBorderMinValue',
        mayEqual: true,
        inputs: decimal,
        when: followsBorder,
      },
    ],
  },
  { rows: [perimeter] },
  {
    when: isMower,
    rows: [
      { descriptor: 'BorderModeType', shows: () => 'TrackWire' },
      {
        field: 'BorderNumberPerWeek',
        descriptor: 'FieldBorderNumberPerWeek',
        // Two descriptors can serve this one field. This row gives way to the next, or two rows
        // would edit the same value.
        when: ({ Param }) => !Param['ParcelBorderNumberPerWeek'],
      },
      { field: 'BorderNumberPerWeek', descriptor: 'ParcelBorderNumberPerWeek' },
    ],
  },
  { rows: trackDistances },
  { rows: ofWire(track) },
  { rows: bounceAngles },
  { rows: cycleTimes },
];
