import { text } from '@app/core';
import type { VersionRecord } from './records';

/** The version that a robot is to get, and who has decided it. */
export function targetVersion({ ExpectedVersion: own, RobotGroup: group }: VersionRecord): {
  version: string;
  remark: string;
} {
  const label = (name: string, params?: string[]) =>
    text(`robotVersionInfo.labels.${name}`, undefined, params);
  if (own) return { version: own.Name ?? '', remark: label('fixedInRobot') };
  if (!group) return { version: label('noTargetVersion'), remark: '' };
  if (group.ExpectedVersion)
    return { version: group.ExpectedVersion.Name ?? '', remark: label('fixedInGroup') };
  const status = group.VersionStatus?.ResourceKey;
  return { version: status ? label('lastStatusVersion', [text(status)]) : '', remark: '' };
}

export interface VersionChoice {
  label: string;
  /** Null follows the group. */
  version: string | null;
}

/** What the picker offers, from the names on the cloud's list. Its entry for "no update" has a name of its own there. */
export function versionChoices(names: readonly string[], current: string): VersionChoice[] {
  const isNoUpdate = (name: string) => /no/i.test(name) && /update/i.test(name);
  const noUpdate = names.find(isNoUpdate);
  const sortKey = (name: string) => name.replace(/\s/g, '').toUpperCase();
  const versions = names
    .filter((name) => name !== noUpdate)
    // What the robot has now may be on offer no more: nobody should change it by opening the picker.
    .concat(names.includes(current) ? [] : [current])
    .sort((a, b) => (sortKey(a) < sortKey(b) ? -1 : 1));
  return [
    ...(noUpdate
      ? [{ label: text('robotVersionInfo.labels.noUpdate', 'No Update'), version: noUpdate }]
      : []),
    { label: text('robotVersionInfo.labels.group', 'Group'), version: null },
    ...versions.map((name) => ({ label: name, version: name })),
  ];
}
