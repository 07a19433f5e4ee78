import { Injectable, inject } from '@angular/core';
import { of } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { Preference, StoredPreference } from '@client/data/constants/preference-forms';
import { addOrReplace, createGen, getItemById } from '@client/data/conversions/record-lists';
import { KeyValueList } from '@client/data/key-value-list';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { KeyValue, SettingEntry } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';

/**
 * The user's preferences and the company's settings as the data store holds them. Nothing here calls
 * the server: `UserService.setPreferences` saves.
 */
@Injectable({ providedIn: 'root' })
export class UserPreferenceService {
  private readonly dataStore = inject(DataStoreService);

  private get settings(): KeyValueList | undefined {
    return this.dataStore.peek(DataStoreKeys.UserSettings);
  }

  /** Whether the preferences are here. What was made without them must not take their place. */
  get isLoaded(): boolean {
    return this.settings !== undefined;
  }

  /** The preference's value; the fallback, or else the preference's own, stands for a missing one. */
  read<T>(preference: Preference<T>, fallback?: T): T {
    return preference.read(this.storedValue(preference.key), fallback);
  }

  /** The value as it is stored; nothing when the user has never chosen one. */
  storedValue(key: string): StoredPreference {
    return this.settings && getItemById(this.settings, key)?.Value;
  }

  /** The entry that stores the value, for `setPreferences` or `setUserPreferenceLocal`. */
  entryOf<T>(preference: Preference<T>, value: T): Required<KeyValueEntry> {
    const { key } = preference;
    return { Key: key, Value: preference.write(value, this.storedValue(key)) };
  }

  /** Changes a stored preference and tells those who follow them. */
  setUserPreferenceLocal(key: string, value: unknown): void {
    const { settings } = this;
    if (settings) {
      addOrReplace(settings, { Key: key, Value: value });
      this.dataStore.setData(DataStoreKeys.UserSettings, settings);
    }
  }

  /** The company setting with the id; an empty record when there is none. */
  readSetting(id: string): SettingEntry {
    return this.findSetting('Id', id);
  }

  /** The company setting with the name; an empty record when there is none. */
  readSettingByName(name: string): SettingEntry {
    return this.findSetting('Name', name);
  }

  /** A copy of the preference; an empty record when it isn't stored. */
  getSingleUserPreference(key: string): Observable<KeyValue> {
    return of(new KeyValue(this.settings && getItemById(this.settings, key)));
  }

  /** Copies of all stored preferences. */
  getPreferences(): Observable<KeyValue[]> {
    return of(createGen(this.settings, KeyValue));
  }

  /** `readSetting` as a stream of one value. */
  getSystemPreferences(id: string): Observable<SettingEntry> {
    return of(this.readSetting(id));
  }

  /** `readSettingByName` as a stream of one value. */
  getSystemPreferencesByName(name: string): Observable<SettingEntry> {
    return of(this.readSettingByName(name));
  }

  private findSetting(member: 'Id' | 'Name', value: string): SettingEntry {
    const settings = this.dataStore.peek<SettingEntry[]>(DataStoreKeys.CompanySettings);
    return settings?.find((setting) => setting[member] === value) ?? new SettingEntry();
  }
}
