import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import {
  CacheId,
  type ConfigData,
  type Descriptor,
  type DocumentTree,
  type FleetRobotItem,
  type SchedulerMenuAction,
  ServiceNames,
} from '@app/model';
import { BaseService } from '../http/base-service';

const { ConfigManager, RobotConfig, RobotRtkBase } = ServiceNames;

/** The document as the cloud has it, or word that it is still being fetched from the robot or sent to it. */
export interface ConfigurationAnswer {
  IsError: boolean;
  IsInProgress: boolean;
  /** Translation key. */
  Message?: string | null;
  ConfigDateTime?: string;
  Data?: DocumentTree;
  Descriptors?: Descriptor[];
  ConfigValidated?: boolean;
  ConfigId?: number | null;
  ConfigVersionId?: number | null;
}

/** How the cloud is getting on with reading a robot or writing to it. */
export interface RobotOperation {
  HasOperation: boolean;
  IsSuccess: boolean;
  /** Translation key. */
  Message?: string | null;
}

/** What the configurator hands to the page of the week schedule. */
export interface SchedulerContext {
  Robot: FleetRobotItem;
  /** Null for all areas at once. */
  SelectedParcelId: number | null;
  ConfigData: ConfigData;
}

/** The configuration documents of the robots and what describes their parameters. */
@Injectable({ providedIn: 'root' })
export class RobotConfigService extends BaseService {
  static CurrentSchedulerContext: SchedulerContext | null = null;
  /** The entries chosen in the menu of the schedule's page, for the editor inside it. */
  static readonly SchedulerOverflowMenuAction = new Subject<SchedulerMenuAction>();

  readonly GetParamsDescriptors = (force = false) =>
    this.GetCached<Descriptor[]>(
      RobotConfig,
      ['GetParamDescriptorsByRole'],
      CacheId.ROBOT_CONFIG_DESCRIPTORS,
      force,
    );
  /** An earlier document by its id, else the current one; `reload` has it read from the robot anew. */
  readonly GetConfig = (serial: string, reload = false, id?: number | null) =>
    this.Get<ConfigurationAnswer>(
      RobotConfig,
      ['GetConfig', serial],
      id == null ? { reload } : { id },
    );
  readonly SaveConfig = (serial: string, document: DocumentTree) =>
    this.Post<ConfigurationAnswer>(RobotConfig, ['SaveConfig', serial], document);
  readonly GetCurrentReadOperation = (serial: string) =>
    this.Get<RobotOperation>(RobotConfig, ['GetCurrentReadOperation', serial]);
  readonly GetCurrentWriteOperation = (serial: string) =>
    this.Get<RobotOperation>(RobotConfig, ['GetCurrentWriteOperation', serial]);

  readonly GetParamsCapabilities = (serial: string) =>
    this.Get(RobotConfig, ['GetParamsCapabilities', serial]);
  readonly GetParams = (serial: string, path: string) =>
    this.Get(RobotConfig, ['GetParams', serial, path]);
  readonly GetParamsList = (serial: string, Paths: string[]) =>
    this.Post(RobotConfig, ['GetParamsList', serial], { Paths });
  readonly SetParams = (serial: string, path: string, value: unknown) =>
    this.Put(RobotConfig, ['SetParams', serial, path], value);
  readonly GetAllConfig = (serial: string) => this.Get(RobotConfig, ['GetAllConfig', serial]);
  readonly GetSchemaModels = () => this.Get(RobotConfig, ['SchemaModels']);
  readonly SaveSchemaModel = (model: object) => this.Post(RobotConfig, ['SchemaModels'], model);
  readonly GetLockedConfigurations = (serial: string) => this.Get(ConfigManager, [serial]);
  readonly LockConfiguration = (serial: string, record: object) =>
    this.Post(ConfigManager, [serial], record);
  readonly LoadLockedConfiguration = (...segments: [string, string]) =>
    this.Get(ConfigManager, ['load', ...segments]);
  readonly DeleteLockedConfiguration = (id: number) => this.Delete(ConfigManager, [id]);
  readonly GetRtkBaseExists = (base: string) => this.Get(RobotRtkBase, ['BaseExists', base]);
  readonly LinkRobotToRtkBase = (...segments: [string, string]) =>
    this.Put(RobotRtkBase, ['LinkRobotToBase', ...segments], null);
}

/** Some parameters are described twice, as a whole number and as a decimal one: the decimal one is right. */
export function oneForEachPath(descriptors: Descriptor[]): Descriptor[] {
  const kept = new Map<string | null | undefined, Descriptor>();
  for (const descriptor of descriptors) {
    const first = kept.get(descriptor.Path);
    if (!first || (first.Type === 'Integer' && descriptor.Type === 'Float'))
      kept.set(descriptor.Path, descriptor);
  }
  return [...kept.values()];
}
