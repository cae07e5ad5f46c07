import { Injectable, NgZone, inject } from '@angular/core';
import { ApplicationEnvironment, LogLevel } from '@app/model';
import { maskSecrets } from './secrets';

export interface LogEntry {
  prefix: LogLevel;
  line: string;
}

type Loggable = string | object | null | undefined;

const kept = 500;

const text = (value: Loggable) => (typeof value === 'string' ? value : JSON.stringify(value));

/** The device log, and the recent lines of it for the session log. */
@Injectable({ providedIn: 'root' })
export class Logger {
  private readonly zone = inject(NgZone);

  readonly AppLogs: LogEntry[] = [];
  DisplayAppLogger = false;

  private active = true;

  info(message: Loggable, context?: string): void {
    this.write(LogLevel.INFO, withContext(message, context));
  }

  debug(message: Loggable, context?: string): void {
    if (ApplicationEnvironment.Logger) this.write(LogLevel.DEBUG, withContext(message, context));
  }

  warn(message: Loggable): void {
    this.write(LogLevel.WARN, text(message));
  }

  error(message: Loggable, context?: Loggable): void {
    this.write(
      LogLevel.ERROR,
      context ? `NS Error with: ${text(context)}${text(message)}` : `NS Error : ${text(message)}`,
    );
  }

  errorReported(message: Loggable, context?: Loggable): void {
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
    // Later, so that a line written while a view is being checked doesn't change the list under it.
    setTimeout(() => this.zone.run(() => this.AppLogs.push({ prefix, line })), 5);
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

function withContext(message: Loggable, context?: string): string {
  return context ? `### ${context} ### ${text(message)}` : text(message);
}
