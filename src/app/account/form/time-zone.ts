import type { TimeZoneEntry } from '@app/model';

/** Where a list opens that has none of the names. */
const NOWHERE = 274;

/**
 * The position of the first of the names that is in the list. Devices and the cloud know some zones under names of
 * other times, so a zone is looked for by its own name, by the one that this device prefers, and at last by a part.
 */
export function zonePosition(zones: readonly TimeZoneEntry[], ...names: string[]): number {
  for (const name of names.filter(Boolean)) {
    const preferred = preferredName(name);
    for (const isMeant of [
      (zone: string) => zone === name,
      (zone: string) => zone === preferred,
      (zone: string) => zone.includes(name),
    ]) {
      const position = zones.findIndex(({ Timezone }) => isMeant(Timezone));
      if (position >= 0) return position;
    }
  }
  return Math.min(NOWHERE, zones.length - 1);
}

function preferredName(zone: string): string | undefined {
  try {
    return new Intl.DateTimeFormat('en', { timeZone: zone }).resolvedOptions().timeZone;
  } catch {
    return undefined;
  }
}
