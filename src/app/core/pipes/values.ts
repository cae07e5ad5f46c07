import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { CustomMessage, MathUtils, type Severity, ToolbarIcon } from '@app/model';

/** Halves go away from zero. */
const round = (value: number, decimals: number): number =>
  Math.sign(value) * MathUtils.Round(Math.abs(value), decimals);

/**
 * A number of a robot's status topics, which send numbers, texts and lists in a text, of which the first entry counts.
 * A text that is no number gives NaN, a value of another kind null.
 */
export function cleanMqttValue(
  value: unknown,
  decimals?: number | null,
  fallback?: number | null,
  min?: number | null,
  max?: number | null,
): number | null {
  if (value === null || value === undefined) return fallback ?? 0;
  if (typeof value !== 'string' && typeof value !== 'number') return null;
  let number = typeof value === 'string' ? Number(value.split(',')[0]) : value;
  if (typeof decimals === 'number' && decimals >= 0) number = round(number, decimals);
  if (typeof min === 'number' && number < min) number = min;
  if (typeof max === 'number' && number > max) number = max;
  return number;
}

/** A copy that can be shown as JSON: an object inside itself is left out. */
export function cleanJson(value: unknown): unknown {
  const seen = new Set<unknown>();
  const text = JSON.stringify(value, (_key, item: unknown) => {
    if (typeof item !== 'object' || item === null) return item;
    if (!seen.has(item)) {
      seen.add(item);
      return item;
    }
    try {
      return JSON.parse(JSON.stringify(item)) as unknown;
    } catch {
      return undefined;
    }
  }) as string | undefined;
  return text === undefined ? undefined : JSON.parse(text);
}

/** Length (20), what stands for the rest ('...', null for nothing), and 'pre' to keep the end instead of the start. */
export type Truncation = readonly [
  length?: number | string | null,
  suffix?: string | null,
  side?: 'pre' | 'post' | null,
];

export function truncate(text: string | null | undefined, how?: Truncation | null): string {
  if (!text || !how?.length) return text ?? '';
  const length = parseInt(String(how[0]), 10) || 20;
  if (text.length <= length) return text;
  const suffix = how.length > 1 ? (how[1] ?? '') : '...';
  return how[2] === 'pre' ? suffix + text.slice(-length) : text.slice(0, length) + suffix;
}

const toolbarPictures: Record<ToolbarIcon, string> = {
  [ToolbarIcon.menu]: 'ic_menu_white',
  [ToolbarIcon.menu_opened]: 'ic_menu_white',
  [ToolbarIcon.close]: 'ic_close_white',
  [ToolbarIcon.refresh]: 'ic_refresh_white',
  [ToolbarIcon.chevron_left]: 'ic_arrow_back_white',
  [ToolbarIcon.arrow_back]: 'ic_arrow_back_white',
  [ToolbarIcon.notifications]: 'ic_notifications_white',
  [ToolbarIcon.notifications_closed]: 'ic_chevron_right_white',
  [ToolbarIcon.notifications_off]: 'ic_notifications_off_white',
  [ToolbarIcon.notification_test]: 'ic_feedback_white',
  [ToolbarIcon.lock]: 'ic_lock_white',
  [ToolbarIcon.unlock]: 'ic_lock_open_white',
  [ToolbarIcon.error]: 'ic_report_problem_white',
  [ToolbarIcon.alarms]: 'alarm_icon',
  [ToolbarIcon.info]: 'ic_info_white',
  [ToolbarIcon.robot_download]: 'robot_down',
  [ToolbarIcon.robot_upload]: 'robot_up',
  [ToolbarIcon.settings]: 'ic_settings_white',
  [ToolbarIcon.parameters]: 'ic_tune_white',
  [ToolbarIcon.plus]: 'ic_add_circle_outline_white',
  [ToolbarIcon.debug]: 'ic_bug_report_white',
  [ToolbarIcon.expand_more]: 'ic_expand_more_white',
  [ToolbarIcon.expand_less]: 'ic_expand_less_white',
  [ToolbarIcon.more]: 'ic_more_vert_white',
};

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'MqttValueCleaner' })
export class MqttValueCleanerPipe implements PipeTransform {
  readonly transform = cleanMqttValue;
}

@Pipe({ name: 'jsonCleaner' })
export class JsonCleanerPipe implements PipeTransform {
  readonly transform = cleanJson;
}

@Pipe({ name: 'truncate' })
export class StringTruncatePipe implements PipeTransform {
  readonly transform = truncate;
}

@Pipe({ name: 'ResourcesPath' })
export class ResourcesPathPipe implements PipeTransform {
  /** The name of the picture, '' for what is no toolbar icon. */
  transform(icon: ToolbarIcon | null | undefined): string {
    return (icon && toolbarPictures[icon]) || '';
  }
}

@Pipe({ name: 'SeverityColor' })
export class SeverityColorPipe implements PipeTransform {
  transform(severity?: Severity): string {
    return CustomMessage.getSeverityColor(severity);
  }
}
