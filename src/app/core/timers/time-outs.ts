import { Injectable } from '@angular/core';

/** One-shot time-outs that can be awaited and cancelled by name. A screen may hold an instance of its own. */
@Injectable({ providedIn: 'root' })
export class SetTimeOutHandlerService {
  private readonly handles = new Map<string, ReturnType<typeof setTimeout>>();

  /**
   * Calls back after so many milliseconds; the promise is settled after that. An older time-out of the same name goes
   * on, but the name means the newer one from now on.
   */
  set(name: string, callback: () => void, ms: number): Promise<void> {
    return new Promise((resolve, reject) => {
      const run = () => {
        try {
          callback();
          resolve();
        } catch (error) {
          reject(error);
        }
      };
      this.handles.set(name, setTimeout(run, ms));
    });
  }

  /** What awaits a cancelled time-out never goes on. */
  async clear(name: string): Promise<void> {
    clearTimeout(this.handles.get(name));
    this.handles.delete(name);
  }
}
