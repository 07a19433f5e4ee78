import { Injectable } from '@angular/core';
import { OxStoreMode } from '../enums/object-enums';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { OxSysConfigLoader } from '../start/sys-config-loader';
import { getObjectProperty, setObjectProperty } from '../utils/records';

/** Whose settings are meant; without options, those of the application. */
export interface OxStoreOptions {
  storeMode?: OxStoreMode;
  /** Needed for the settings of a user. */
  userId?: string;
}

/** The settings of one scope: nested records under the parts of the dotted paths. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OxSettings = Record<string, any>;

interface OxLocalStorageModel extends OxModel {
  settingsId: string;
  settings: OxSettings;
}

/**
 * Keeps the settings of each scope as one JSON text in local storage. Only what can't be written
 * there is held in memory: other tabs write the same items, so every call reads the latest text.
 */
@Injectable({ providedIn: 'root' })
export class OxLocalStorageService extends OxServiceBase<OxLocalStorageModel> {
  /** The texts that local storage refused: full or blocked, it must not stop the application. */
  private readonly unsaved = new Map<string, string>();
  private isFailureLogged = false;

  constructor(
    sharedService: OxSharedService,
    private readonly oxLog: OxLogService,
    private readonly configLoader: OxSysConfigLoader,
  ) {
    super(sharedService);
  }

  /** The name of the application's storage item. */
  get settingsId(): string {
    return this.model.settingsId;
  }

  /** Appends a full stop and the given suffix to the name. */
  set settingsId(suffix: string) {
    this.model.settingsId += `.${suffix}`;
  }

  override getDefaultModel(): OxLocalStorageModel {
    return {
      objectName: 'OxLocalStorageService',
      configKey: 'ox.local.storage',
      settingsId: OxStoreMode.app,
      settings: {},
    };
  }

  /**
   * Remembers the name that the configuration gives. A page that can't read its configuration would take
   * the settings of another installation on the same host for its own.
   */
  override onInitialize(): void {
    const item = `settingsId ${document.baseURI}`;
    if (this.configLoader.isRead) {
      this.writeItem(item, this.settingsId);
    } else {
      this.model.settingsId = this.readItem(item) || this.settingsId;
    }
    super.onInitialize();
  }

  /** The value at a dotted path, or nothing. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  get<T = any>(path: string, options?: OxStoreOptions): T | undefined {
    return getObjectProperty<T>(this.getSettings(options), path);
  }

  /** Stores a value, in JSON form, at a dotted path. A plain value in the way gives way. */
  set<T>(path: string, value: T, options?: OxStoreOptions): T | undefined {
    if (!path) {
      return undefined;
    }
    const settings = this.getSettings(options);
    setObjectProperty(settings, path, value);
    this.writeItem(this.itemName(options), JSON.stringify(settings));
    return value;
  }

  /** Lays a record's fields over the application's record at the path. */
  merge<T extends object>(path: string, record: T): T | undefined {
    const present = this.get<T>(path);
    return this.set(path, present ? Object.assign(present, record) : record);
  }

  /** Restores the default at a path; without a path, forgets all settings of the scope. */
  clear(path?: string, options?: OxStoreOptions): void {
    if (path) {
      this.set(path, getObjectProperty(this.defaultSettings(), path), options);
    } else {
      this.removeItem(this.itemName(options));
    }
  }

  /** The scope's settings as they are now, in a record of the caller's own. */
  getSettings(options?: OxStoreOptions): OxSettings {
    const text = this.readItem(this.itemName(options));
    return (text && parseSettings(text)) || this.defaultSettings();
  }

  private defaultSettings(): OxSettings {
    return structuredClone(this.model.settings);
  }

  private readItem(name: string): string | null | undefined {
    return this.unsaved.get(name) ?? this.tryStorage(() => localStorage.getItem(name));
  }

  private writeItem(name: string, text: string): void {
    this.unsaved.set(name, text);
    this.tryStorage(() => {
      localStorage.setItem(name, text);
      this.unsaved.delete(name);
    });
  }

  private removeItem(name: string): void {
    this.unsaved.delete(name);
    this.tryStorage(() => localStorage.removeItem(name));
  }

  /** Where storage is blocked, the mere mention of it fails. */
  private tryStorage<T>(action: () => T): T | undefined {
    try {
      return action();
    } catch (error) {
      if (!this.isFailureLogged) {
        this.isFailureLogged = true;
        this.oxLog.warn('Settings can not be stored; they last until the page closes.', error);
      }
      return undefined;
    }
  }

  private itemName({ storeMode, userId }: OxStoreOptions = {}): string {
    switch (storeMode) {
      case OxStoreMode.user:
        // A call without a user must not touch the settings of the application.
        return userId || OxStoreMode.user;
      case OxStoreMode.session:
        return OxStoreMode.session;
      default:
        return this.settingsId;
    }
  }
}

/** The stored record; nothing when the text was damaged, so that the defaults take over. */
function parseSettings(text: string): OxSettings | undefined {
  try {
    const settings: unknown = JSON.parse(text);
    return typeof settings === 'object' && settings !== null ? settings : undefined;
  } catch {
    return undefined;
  }
}
