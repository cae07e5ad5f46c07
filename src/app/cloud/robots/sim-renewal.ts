/*
 * Sends the requests about robots' SIM data plans to a single REST service. Each field is an arrow
 * function that turns its arguments into path segments, and where needed a query or a body, and
 * passes them to the inherited Get, Put or Post. Requests about one robot begin with its serial,
 * the others with a fixed word or with no segment. The class adds no state of its own, so the
 * calls need no order here.
 */
import { Injectable } from '@angular/core';
import { ServiceNames } from '@app/model';
import type { Query } from '../http/http-base';
import { BaseService } from '../http/base-service';

const { Simrenewal } = ServiceNames;

export interface SimDetails {
  /** "dataProfileType.offline" when the plan of the robot's SIM card is at rest. */
  Profile: string;
}

/** The data plans of the robots' SIM cards. */
@Injectable({ providedIn: 'root' })
export class SimRenewalService extends BaseService {
  readonly GetDetails = (serial: string) => this.Get<SimDetails>(Simrenewal, [serial]);

  readonly GetOptions = (serial: string) => this.Get(Simrenewal, [serial, 'options']);
  readonly GetRenewalList = (query: Query) => this.Get(Simrenewal, null, query);
  readonly GetAllStatuses = () => this.Get(Simrenewal, ['statuses']);
  readonly GetLogs = (serial: string) => this.Get(Simrenewal, [serial, 'logs']);
  readonly UpdateDetails = (serial: string, details: object) =>
    this.Put(Simrenewal, [serial], details);
  readonly GetConfirmationData = (serial: string) => this.Get(Simrenewal, [serial, 'confirm']);
  readonly SendEmail = (serial: string, kind: string) =>
    this.Post(Simrenewal, [serial, 'email', kind]);
  readonly GetConfig = (id?: number) => this.Get(Simrenewal, config(id));
  /**
   * Shares its path with GetConfig, so the same id reads and writes the same address.
   */
  readonly SaveConfig = (record: object, id?: number) => this.Put(Simrenewal, config(id), record);
  readonly GetFootprint = (serial: string) => this.Get(Simrenewal, [serial, 'footprint']);
  readonly SetNoRenewal = (serial: string) => this.Post(Simrenewal, [serial, 'noRenewal']);
  /**
   * The capitalised parameters become the keys of the body through shorthand, so renaming one
   * changes what is sent.
   */
  readonly CreateBankTransfer = (SerialNumber: string, Values: unknown, EntityUnitId: number) =>
    this.Post(Simrenewal, ['banktransfer'], { SerialNumber, Values, EntityUnitId });
  readonly VerifyPaymentNotOngoing = (serial: string) => this.Get(Simrenewal, [serial, 'verify']);
  readonly GetBadSimCardStatuses = () => this.Get(Simrenewal, ['badstatuses']);
  readonly ClosePeriodAndCreateNew = (record: object) =>
    this.Post(Simrenewal, ['ClosePeriodAndCreateNew'], record);
  readonly SendEmailSwitchOffline = (serial: string) =>
    this.Post(Simrenewal, [serial, 'EmailSwitchOffline']);
}

/**
 * Stands below the class that uses it, which works because it is read only when a method is
 * called. Zero counts as an id: config(0) gives ['config', 0], while config() gives ['config'].
 */
const config = (id?: number) => (id == null ? ['config'] : ['config', id]);
