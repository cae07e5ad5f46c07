import { ErrorHandler, Injectable } from '@angular/core';
import { settings } from '@env/settings';

/** The first page comes first. */
const START_AFTER = 1000;

/** Tells the maker about errors that nobody has caught. Off while the build names no address for them. */
@Injectable()
export class CrashReports extends ErrorHandler {
  private readonly client = settings.crashReports ? this.load(settings.crashReports) : null;

  override handleError(error: unknown): void {
    super.handleError(error);
    void this.client?.then((client) => client?.report(error));
  }

  private async load(address: string) {
    await new Promise((resolve) => setTimeout(resolve, START_AFTER));
    try {
      const client = await import('./client');
      await client.start(address);
      return client;
    } catch (error) {
      super.handleError(error);
      return null;
    }
  }
}
