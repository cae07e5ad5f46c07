import { text } from '@app/core';

const key = 'fleet.multi.dashboard.toolbar.button.title.alarm';

/** "Alarm" for one, "Alarms" for any other number. */
export function alarmText(count: number): string {
  return count === 1 ? text(key, 'Alarm') : text(`${key}s`, 'Alarms');
}
