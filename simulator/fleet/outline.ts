/*
 * Places the corners of a rectangle with onLawn and writes them out as one GeoJSON feature.
 */
import { onLawn } from '../life/lawn';
import type { Robot } from './robot';

/** The outline of a robot's lawn as a GeoJSON text. */
export function outline({ lawn, customer }: Robot): string {
  const { length, width } = lawn;
  // The first corner returns at the end because a GeoJSON ring must be closed.
  const corners = [
    [0, 0],
    [length + 4, 0],
    [length + 4, width + 2],
    [0, width + 2],
    [0, 0],
  ].map(([along, across]) => onLawn(lawn, along, across));
  // GeoJSON puts longitude before latitude.
  return JSON.stringify({
    type: 'FeatureCollection',
    features: [
      {
        type: 'Feature',
        properties: { name: customer, strokeWidth: 2, color: '#06A77D' },
        geometry: {
          type: 'Polygon',
          coordinates: [corners.map(({ latitude, longitude }) => [longitude, latitude])],
        },
      },
    ],
  });
}
