import { Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { createGen } from '@client/data/conversions/record-lists';
import { loaded, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { ContentType, ContentTypePackage } from '@client/data/records/content-type-records';
import type { Sent } from '@client/data/records/record';
import { SlimInbox } from '@client/data/records/shared-records';
import { resultOf } from '@client/data/server/answers';

/** The company's kinds of documents. */
@Injectable({ providedIn: 'root' })
export class ContentTypeService extends serviceProxy('MaravelV2/ContentType.svc/rest', '', {
  getContentTypes: loaded<ContentTypePackage[]>('GetContentTypes', DataStoreKeys.ContentTypes),
  getContentTypeById: post<string, Sent<ContentType>>('GetContentTypeById'),
}) {
  /** The stored content types in whatever form they have, or else their short form. */
  getContentTypesSlim(): Observable<SlimInbox[] | null | undefined> {
    return this.dataStore.getData<SlimInbox[]>(DataStoreKeys.ContentTypes, {
      slim: true,
      // Stored as plain objects they would pass for the full list.
      loader: () =>
        this.call<Sent<SlimInbox>[]>('GetContentTypesSlim').pipe(
          map((answer) => createGen(resultOf(answer), SlimInbox)),
        ),
    });
  }
}
