import { Injectable } from '@angular/core';
import { DateUtils, type DateValue, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

const { History } = ServiceNames;

/** What a robot has done. */
@Injectable({ providedIn: 'root' })
export class DBHistoryService extends BaseService {
  readonly GetHistoryList = <T>(
    SerialNumber: string,
    from: DateValue,
    to: DateValue,
    Offset?: number | null,
  ) =>
    this.Get<T[]>(History, ['list'], {
      DateFrom: DateUtils.ToDotNet(from),
      // What has no end yet is asked for up to now.
      DateTo: DateUtils.ToDotNet(to) || null,
      Offset,
      SerialNumber,
    });
  /** The whole cycle: when it was, and its events. */
  readonly GetCycleHistory = <T>(serial: string, cycleId: number | string) =>
    this.Get<T>(History, [serial, 'cycle', cycleId]);

  readonly GetHistory = (...segments: [string, string, string]) => this.Get(History, segments);
  readonly GetHistoryDetails = (
    SerialNumber: string,
    Delta: number,
    DeltaUnit: string,
    Offset: number,
  ) => {
    const RequestStart = new Date().toISOString().replace(/\D/g, '').slice(0, 14);
    return this.Get(History, null, { Delta, DeltaUnit, Offset, RequestStart, SerialNumber });
  };
}
