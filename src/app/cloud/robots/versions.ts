/*
 * Gathers the requests about robot software: versions and their statuses, update archives and
 * packages. Each method maps its arguments to path segments or a body for one of the REST services
 * taken from ServiceNames, and the inherited Get, Post or Put sends them. Where two methods share
 * an address, the HTTP verb tells them apart. Nothing is kept between calls.
 */
import { Injectable } from '@angular/core';
import { ServiceNames } from '@app/model';
import type { Query } from '../http/http-base';
import { BaseService } from '../http/base-service';

const { Package, Updates, UpdatesTest, Version, VersionStatus } = ServiceNames;

export interface SoftwareVersion {
  Name: string;
}

/** The software versions of the robots. */
@Injectable({ providedIn: 'root' })
export class VersionsService extends BaseService {
  readonly GetVersions = (query?: Query) => this.Get<SoftwareVersion[]>(Version, ['all'], query);

  readonly GetVersionStatuses = () => this.Get(VersionStatus);
  readonly GetVersionFiltersValues = () => this.Get(Version, ['filters']);
  readonly GetAvailableSubVersions = () => this.Get(Updates, ['available']);
  /**
   * All three arguments are strings, so the compiler doesn't notice if two are swapped; the image
   * comes first here, though not in the body.
   */
  readonly CreateArchive = (
    ImageVersion: string,
    ApplicationVersion: string,
    SystemVersion: string,
  ) => this.Post(Updates, null, { ApplicationVersion, ImageVersion, SystemVersion });
  readonly AddNewVersion = (
    VersionName: string,
    ApplicationTag: string,
    ApplicationRevision: string,
    SystemRevision: string,
    Checksum: string,
    StatusId: number,
  ) => {
    const revisions = { ApplicationRevision, ApplicationTag, Checksum };
    // The keys of the body are the parameter names, and the order in which they are merged has no
    // effect, as none occurs twice.
    return this.Post(Version, null, { ...revisions, StatusId, SystemRevision, VersionName });
  };
  /**
   * The name travels in the body, not in the path, so this goes to the address of AddNewVersion
   * with another verb.
   */
  readonly SaveEdit = (Name: string, StatusId: number) =>
    this.Put(Version, null, { Name, StatusId });
  readonly AddValidation = (VersionName: string, ApplicationTag: string, SystemRevision: string) =>
    this.Post(Version, ['AddValidation'], { VersionName, ApplicationTag, SystemRevision });
  /** "YYYY-MM-DD" */
  readonly GetLog = (date: string) => this.Get(Updates, ['log', date]);
  readonly Ping = () => this.Get(UpdatesTest, ['ping']);
  readonly GetRobotLastKnownVersion = (serial: string) =>
    this.Get(Version, ['GetRobotLastKnownVersion', serial]);
  readonly GetPackagesScanInfos = () => this.Get(Package, ['scan']);
  readonly GetProcessedPackagesInfos = () => this.Get(Package, ['processed']);
  /**
   * Same address as GetPackagesScanInfos: a Post here, a Get there.
   */
  readonly StartPackagesScan = () => this.Post(Package, ['scan']);
  readonly ClearPackagesCache = () => this.Post(Package, ['clearcache']);
}
