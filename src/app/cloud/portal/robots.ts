/*
 * Sends the portal's requests about fleets, robot groups, warranty requests and maintenance
 * through the helpers of BaseService. The notes do more than map arguments to a path: they hand
 * withKey the id or serial number, the message for a missing one and a callback that sends the
 * request. Note bodies are built by content, and PDF requests share one private helper, so that
 * header and response type are set in one place.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { ServiceNames } from '@app/model';
import type { Query } from '../http/http-base';
import { BaseService } from '../http/base-service';
import { withKey } from '../http/with-key';

// What the web portal asks of the cloud about robots. No screen of this application calls these.

const { LegacyFleet, Maintenance, RobotApi, RobotGroup, WarrantyRequest } = ServiceNames;

@Injectable({ providedIn: 'root' })
export class FleetService extends BaseService {
  readonly GetFleetInfo = (query: Query) => this.Get(LegacyFleet, null, query);
  readonly Export = (query: Query) => this.Launch(LegacyFleet, ['export'], query);
}

@Injectable({ providedIn: 'root' })
export class RobotsGroupsService extends BaseService {
  readonly GetAllGroups = (query: Query) => this.Get(RobotGroup, null, query);
  readonly GetDetails = ({ Id }: { Id: number }) => this.Get(RobotGroup, [Id]);
  readonly GetAllRobots = () => this.Get(RobotGroup, ['Robots']);
  readonly UpdateGroup = (group: { Id: number }) =>
    this.Put(RobotGroup, ['UpdateGroup', group.Id], group);
  readonly CreateGroup = (group: object) => this.Post(RobotGroup, ['CreateGroup'], group);
  readonly DeleteGroup = (id: number) => this.Delete(RobotGroup, [id]);
}

@Injectable({ providedIn: 'root' })
export class RobotApiService extends BaseService {
  readonly GetPinCode = (serial: string) => this.Get(RobotApi, [serial, 'PinCode']);
  readonly GetGPSDroppoints = (serial: string, id: number) =>
    this.Get(RobotApi, [serial, 'GpsDroppoints', id]);
  readonly PutGPSDefinedZones = (serial: string, zones: object) =>
    this.Put(RobotApi, [serial, 'GpsDefinedZones'], zones);
}

@Injectable({ providedIn: 'root' })
export class RobotStatisticsService extends BaseService {
  readonly RefreshStats = (serial: string) =>
    this.Put(ServiceNames.RobotStatistics, [serial, 'refresh']);
}

@Injectable({ providedIn: 'root' })
export class WarrantyRequestService extends BaseService {
  readonly AddNewWarrantyRequest = (request: object) => this.Post(WarrantyRequest, null, request);
  readonly EditWarrantyRequest = (id: number, request: object) =>
    this.Put(WarrantyRequest, [id, 'edit'], request);
  readonly SendFeedbackEmail = (id: number) => this.Post(WarrantyRequest, [id, 'email']);
  readonly GetWarrantyRequests = (serial: string) => this.Get(WarrantyRequest, ['robot', serial]);
  readonly GetAll = (query: Query) => this.Get(WarrantyRequest, ['all'], query);
  /**
   * 'all' stands where ExportOne has the id, so the two exports differ in that segment and in the
   * query that only this one takes.
   */
  readonly ExportAll = (query: Query) => this.Launch(WarrantyRequest, ['all', 'export'], query);
  readonly ExportOne = (id: number) => this.Launch(WarrantyRequest, [id, 'export']);
  readonly GetOne = (id: number) => this.Get(WarrantyRequest, [id]);
  readonly BulkClose = (record: object) => this.Post(WarrantyRequest, ['bulk'], record);
}

@Injectable({ providedIn: 'root' })
export class MaintenanceReportsService extends BaseService {
  readonly FetchDataSource = (query: Query) => this.Get(Maintenance, ['reports', 'latest'], query);
}

/**
 * Id and Serial are optional because no request needs both: CreateNote goes by Serial, while
 * changing, deleting and printing go by Id. Neither is put in the body.
 */
export interface MaintenanceNote {
  Id?: number;
  Serial?: string;
  Title: string;
  Content: string;
  Shared: boolean;
}

const MISSING_NOTE = 'A note needs its id or serial number';

@Injectable({ providedIn: 'root' })
export class MaintenanceReportsNotesService extends BaseService {
  readonly FetchDataSource = (query: Query, { serial }: { serial: string }) =>
    this.Get(Maintenance, ['reportsnotes', serial], query);
  /**
   * A missing note gives withKey an undefined key. The note! in the callback holds only as long as
   * withKey runs it just for a key that is there. AuthorId comes from the session at the time of
   * sending, and content cannot overwrite it, as it returns three other fields.
   */
  readonly CreateNote = (note?: MaintenanceNote) =>
    withKey(note?.Serial, MISSING_NOTE, (serial) =>
      this.Post(Maintenance, ['note', serial], {
        AuthorId: this.context.sessionInfo.UserId,
        ...content(note!),
      }),
    );
  readonly UpdateNote = (note?: MaintenanceNote) =>
    withKey(note?.Id, MISSING_NOTE, (id) => this.Put(Maintenance, ['note', id], content(note!)));
  readonly DeleteNote = (note?: MaintenanceNote) =>
    withKey(note?.Id, MISSING_NOTE, (id) => this.Delete(Maintenance, ['note', id]));
  readonly GetNotePDF = (note?: MaintenanceNote) =>
    withKey(note?.Id, MISSING_NOTE, (id) => this.pdf(['note', id, 'pdf']));
  readonly GetReportPDF = (report: { Id: number }) => this.pdf(['report', report.Id, 'pdf']);
  readonly DownloadSelectedReport = (report: { Id: number }) =>
    this.Get(Maintenance, ['report', '', report.Id]);

  /**
   * Without responseType 'blob' Angular's HttpClient would try to parse the PDF as JSON. The null
   * fills the place of the query, so that the options land in the fourth argument.
   */
  private pdf(segments: (string | number)[]): Observable<Blob> {
    return this.Get<Blob>(Maintenance, segments, null, {
      headers: { Accept: 'application/pdf' },
      responseType: 'blob',
    });
  }
}

/**
 * Picks the fields by name, so anything else on the note stays out of the body. It may stand below
 * the class because it is first used when a note request runs.
 */
const content = ({ Title, Content, Shared }: MaintenanceNote) => ({ Title, Content, Shared });
