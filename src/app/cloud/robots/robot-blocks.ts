/*
 * Thin services over the cloud's endpoints for field types, communication units and warranties:
 * each method builds one request and hands its result back to the caller. Only the full list of
 * field types goes through the cache.
 */
import { Injectable } from '@angular/core';
import { CacheId, ServiceNames } from '@app/model';
import { BaseService } from '../http/base-service';

const { Fieldtype, Nexil, Warranty } = ServiceNames;

/** What kinds of field a robot works on. */
@Injectable({ providedIn: 'root' })
export class FieldTypesService extends BaseService {
  /**
   * Pass `force` through when a fresh list is needed.
   */
  readonly GetAll = <T>(force = false) =>
    this.GetCached<T[]>(Fieldtype, null, CacheId.ROBOT_FIELD_TYPES, force);
  readonly GetForRobot = <T>(serial: string) => this.Get<T>(Fieldtype, [serial]);
  /**
   * The parameter's name is also the key in the request's body, so renaming it changes what is
   * sent.
   */
  readonly UpdateForRobot = (serial: string, FieldTypeIds: number[]) =>
    this.Put(Fieldtype, [serial], { FieldTypeIds });
}

/** A robot's communication unit. */
@Injectable({ providedIn: 'root' })
export class NexilService extends BaseService {
  readonly GetNexilInfoForRobot = <T>(serial: string) => this.Get<T>(Nexil, ['robot', serial]);
}

@Injectable({ providedIn: 'root' })
export class WarrantyService extends BaseService {
  readonly GetWarranty = <T>(serial: string) => this.Get<T>(Warranty, ['robot', serial]);
  readonly SaveWarranty = (serial: string, warranty: object) =>
    this.Post(Warranty, ['robot', serial], warranty);
}
