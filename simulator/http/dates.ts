/** How the cloud writes a moment that never was. */
export const NEVER = '0001-01-01T00:00:00';

/** The cloud's date texts: UTC, without fractions of seconds. */
export const dateText = (time: number): string => new Date(time).toISOString().slice(0, 19) + 'Z';

/** How long ago, in the cloud's short form. */
export function ago(time: number): string {
  const minutes = Math.max(0, Math.floor((Date.now() - time) / 60_000));
  if (minutes < 60) return `${minutes} min`;
  if (minutes < 48 * 60) return `${Math.floor(minutes / 60)} h`;
  return `${Math.floor(minutes / 1440)} d`;
}
