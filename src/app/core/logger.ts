import { Injectable, NgZone, inject } from '@angular/core';
import { ApplicationEnvironment, LogLevel } from '@app/model';
import { maskSecrets } from './secrets';

export interface LogEntry {
  prefix: LogLevel;
  line: string;
}

const kept = 500;

/** Whatever comes: a line that can't be written must not stop the work that it tells of. */
function text(value: unknown): string {
  if (typeof value === 'string') return value;
  // What an error says is no member of it that JSON would show.
  if (value instanceof Error) return String(value);
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
}

/** The device log, and the recent lines of it for the session log. */
@Injectable({ providedIn: 'root' })
export class Logger {
  private readonly zone = inject(NgZone);

  readonly AppLogs: LogEntry[] = [];
  DisplayAppLogger = false;

  private active = true;

  info(message: unknown, context?: string): void {
    this.write(LogLevel.INFO, withContext(message, context));
  }

  debug(message: unknown, context?: string): void {
    if (ApplicationEnvironment.Logger) this.write(LogLevel.DEBUG, withContext(message, context));
  }

  warn(message: unknown): void {
    this.write(LogLevel.WARN, text(message));
  }

  error(message: unknown, context?: unknown): void {
    this.write(
      LogLevel.ERROR,
      context ? `NS Error with: ${text(context)}${text(message)}` : `NS Error : ${text(message)}`,
    );
  }

  errorReported(message: unknown, context?: unknown): void {
    this.error(message, context);
  }

  /** Switches the device log; the recent lines are kept all the same. */
  activate(on = false): void {
    this.active = on;
  }

  private write(prefix: LogLevel, message: string): void {
    const line = maskSecrets(message);
    if (this.active) this.toDevice(prefix, line);
    if (this.AppLogs.length > kept) this.AppLogs.shift();
    const keep = () => this.AppLogs.push({ prefix, line });
    // Later, so that a line written while a view is being checked doesn't change the list under it; and without a new
    // look at the whole page, unless the lines are on it.
    this.zone.runOutsideAngular(() =>
      setTimeout(() => (this.DisplayAppLogger ? this.zone.run(keep) : keep()), 5),
    );
  }

  /** A production build writes its errors to the device log and nothing else. */
  private toDevice(prefix: LogLevel, line: string): void {
    if (prefix === LogLevel.ERROR) console.error(line);
    else if (ApplicationEnvironment.Logger) {
      // eslint-disable-next-line no-console -- this is the one place that writes it
      console.debug(line);
    }
  }
}

function withContext(message: unknown, context?: string): string {
  return context ? `### ${context} ### ${text(message)}` : text(message);
}
