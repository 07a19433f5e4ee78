import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { Utilities } from '@client/data/conversions/utilities';
import { keepTexts, merged, once, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { EmailMessagePackage, SubmitPackage } from '@client/data/records/send-records';
import type { SlimInbox } from '@client/data/records/shared-records';

/** Documents to hold back from disposal, or to release. */
export interface FreezeDocumentsArgs {
  DocumentIds: string[];
  FreezeId: string;
}

/** A list of values that a field can take. */
export interface CustomList {
  Items?: string[];
  /** Whether users may not extend the list. */
  ReadOnly?: boolean;
}

/** E-mails, links, freezes, audits and custom lists. */
@Injectable({ providedIn: 'root' })
export class AdministrationService extends serviceProxy('MaravelV2/Administration.svc/rest', '', {
  getEmailBody: post<SubmitPackage, string>('GetEmailBody'),
  emailMessage: post<EmailMessagePackage>('EmailMessage', once),
  helpMessage: post<object>('HelpMessage', once),
  /** An address that opens the documents. */
  getProxyLink: post<SubmitPackage, string>('GetProxyLink'),
  GetEntityAudits: post<object, { Results?: unknown[] }>('GetEntityAudits'),
  CreateFreeze: merged<object, SlimInbox>('CreateFreeze', DataStoreKeys.Freezes, once),
  FreezeDocuments: post<FreezeDocumentsArgs>('FreezeDocuments'),
  UnFreezeDocuments: post<FreezeDocumentsArgs>('UnFreezeDocuments'),
  /** The freezes that hold any of the documents. */
  GetFreezesForDocs: post<string[], SlimInbox[]>('GetFreezesForDocs', keepTexts),
}) {
  getCustomList(name: string): Observable<CustomList> {
    const parameters = { name, doNotCache: true, z: Utilities.getCacheBusterStr() };
    return this.call('GetCustomList', parameters, { httpMethod: 'GET' });
  }
}
