import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import {
  ApplicationEnvironment,
  ClaimKeys,
  type ConnectivityTypes,
  type DataProfile,
  type Descriptor,
  RoleId,
} from '@app/model';
import { FootprintService } from '../footprint-service';
import { ModalSharedService } from '../screens/modals';
import { StorageService } from '../storage-service';
import { Busy } from './busy';
import { ApplicationDefaultValues } from './default-values';
import { ApplicationSessionInfos } from './session-infos';

/** An error that waits for the error screen; `error` is the failure behind the message. */
export interface OopsError {
  status?: number;
  statusText?: string;
  message?: unknown;
  error?: unknown;
}

/** A claim's name and the names of the roles that hold it. */
export interface ClaimEntry {
  Key: string;
  Roles: string[];
}

export interface ConnectivityState {
  type: string;
  state: boolean;
}

/** Even the maker's own staff need these granted by name. */
const GRANTED_BY_NAME_ONLY = [ClaimKeys.CanAccessWarrantyTab, ClaimKeys.CanDoSimManagerActions];

/** The state that the whole application shares. */
@Injectable({ providedIn: 'root' })
export class ApplicationContext {
  readonly sessionInfo = inject(ApplicationSessionInfos);
  readonly defaultValues = inject(ApplicationDefaultValues);

  ConnectivityIsEnabled = false;

  readonly busy = inject(Busy);
  /** What keeps the user waiting, shown by the busy overlay. Only read it: `busy` covers the screen. */
  readonly IsBusy = this.busy.shown$;
  /** A REST request is running. */
  readonly IsHttpBusy = new BehaviorSubject<boolean | null>(null);
  /** Background work that blocks nothing, shown by the activity line. */
  readonly IsBusyUI = new BehaviorSubject<boolean | null>(null);

  /** Oldest first. The error screen watches this very list: change it in place. */
  readonly Errors: OopsError[] = [];

  /** Where "Retry" leads. */
  LastRoute = '';
  Languages: unknown[] = [];
  Claims: ClaimEntry[] = [];
  RobotConfigDescriptors: Descriptor[] = [];
  /** Which data profiles have a feature, by the feature's name. */
  RobotDataProfiles: Record<string, DataProfile[]> = {};

  /** Carries the current URL at each press of the back button. */
  readonly AndroidBackButtonPressedSubject = new Subject<string>();

  readonly ConnectivityTypeBS = new BehaviorSubject<ConnectivityTypes | null>(null);
  readonly AppHasConnectivity = new BehaviorSubject<ConnectivityState | null>(null);

  IsFullyLoaded = false;
  IsMobileForeground = false;

  private readonly storage = inject(StorageService);
  private readonly modals = inject(ModalSharedService);

  constructor() {
    inject(FootprintService).GetOrSetDeviceFootprint();
  }

  get IsPopupOpened(): boolean {
    return this.modals.IsPopupOpened;
  }

  verifyClaim(claim: ClaimKeys | null | undefined): boolean {
    const { sessionInfo } = this;
    if (!claim || !sessionInfo.HasRoles) return false;
    if (sessionInfo.hasRole(RoleId[RoleId.RD]) && !GRANTED_BY_NAME_ONLY.includes(claim))
      return true;
    if (!Array.isArray(this.Claims)) return false;

    const name = ClaimKeys[claim]?.toUpperCase();
    const entry = this.Claims.find((granted) => granted?.Key?.trim().toUpperCase() === name);
    return !!name && !!entry?.Roles?.some((role) => sessionInfo.hasRole(role));
  }

  /** The debug dump of the session log. Tokens and keys stay out of it. */
  toString(): string {
    const environment = { ...ApplicationEnvironment, MapsApiKey: undefined, StripeKey: undefined };
    return [
      this.sessionInfo.toString(),
      ` DeviceFootprint : ${this.storage.getString('DeviceFootPrint') ?? ''}`,
      ` Current App Folder: ${JSON.stringify(this.storage.getCurrentAppFolder(), null, 4)}`,
      ` Environment: ${JSON.stringify(environment, null, 4)}`,
    ].join('\n');
  }
}
