import { TranslationDirective } from '@app/core';

const key = 'fleet.multi.dashboard.toolbar.button.title.alarm';

/** "Alarm" for one, "Alarms" for any other number. */
export function alarmText(count: number): string {
  return count === 1
    ? TranslationDirective.Translate(key, null, 'Alarm')
    : TranslationDirective.Translate(`${key}s`, null, 'Alarms');
}
