import { Injectable } from '@angular/core';
import { of } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { getItemById } from '@client/data/conversions/record-lists';
import { merged, once, post, saved } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { Sent } from '@client/data/records/record';
import type { SettingEntry } from '@client/data/records/shared-records';

/** The company's settings and its support chat. */
@Injectable({ providedIn: 'root' })
export class CompanyService extends serviceProxy('HostingV2/Company.svc/rest', '', {
  /** The setting has no id yet; the answer has. */
  create: merged<Sent<SettingEntry>, SettingEntry>('Create', DataStoreKeys.CompanySettings, once),
  update: saved<Sent<SettingEntry>>('Update', DataStoreKeys.CompanySettings),
  getChatData: post<void, Record<string, unknown>>('GetChatData'),
}) {
  /** The stored company setting with the id. */
  getSystemPreferences(id: string): Observable<SettingEntry | undefined> {
    const settings = this.dataStore.peek<SettingEntry[]>(DataStoreKeys.CompanySettings) ?? [];
    return of(getItemById(settings, id) ?? undefined);
  }
}
