import { Injectable } from '@angular/core';
import { ReplaySubject, firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxObjectKind } from '../enums/object-enums';
import { copyProperties } from '../objects/copy-properties';
import { OxModelObject } from '../objects/model-object';
import type { OxModel } from '../objects/model-object';
import { OxObjectManager } from '../objects/object-manager';
import { OxSysConfigLoader } from './sys-config-loader';
import type { OxSysConfig } from './sys-config-loader';

/** Hands out the sections of the system configuration. */
@Injectable({ providedIn: 'root' })
export class OxSysConfigService extends OxModelObject {
  private configInUse?: OxSysConfig;
  private readonly configured = new ReplaySubject<OxModel>();

  constructor(
    private readonly loader: OxSysConfigLoader,
    objectManager: OxObjectManager,
  ) {
    super();
    objectManager.add(this);
    loader.onLoaded().subscribe(() => {
      this.onInitialize();
      this.configured.next(this.getModel());
    });
  }

  /** The configuration in use, or nothing before the load. */
  get config(): OxSysConfig | undefined {
    return (this.configInUse ??= this.loader.config);
  }

  override getDefaultModel(): OxModel {
    return { objectKind: OxObjectKind.Service, objectName: 'OxSysConfigService' };
  }

  onInitialize(): void {
    // The service has no start work of its own.
  }

  onConfigured(): Observable<OxModel> {
    return this.configured.asObservable();
  }

  /** Makes the given configuration the one in use for later reads and merges. */
  load(config: OxSysConfig): void {
    this.configInUse = config;
  }

  /** The value of a section; nothing before the load and for a name that the file lacks. */
  section<T = unknown>(name: string): T | undefined {
    return this.config && Object.hasOwn(this.config, name) ? (this.config[name] as T) : undefined;
  }

  /** The value when it is exactly true or false, else the default. */
  optionBool(value: unknown, defaultValue: boolean): boolean {
    return typeof value === 'boolean' ? value : defaultValue;
  }

  /** Merges a section into the target, once the configuration has been read; never at once. */
  async mergeSection<T extends object>(name: string, target: T = {} as T): Promise<T> {
    if (!this.config) {
      this.configInUse = await firstValueFrom(this.loader.onLoaded());
    }
    const section = this.section(name);
    if (section && typeof section === 'object') {
      copyProperties(section, target, { overwrite: true });
    }
    return target;
  }
}
