import { Injectable } from '@angular/core';
import { post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { Sent } from '@client/data/records/record';
import type { DataLinkQuery } from '@client/data/records/session-records';

export interface DataLinkQueryRequest {
  queryId: string;
  parameterValues: { Key: string; Value: unknown }[];
}

/** What a query found, column by column. */
export interface DataLinkQueryResult {
  /** Each column with its cells, one for each row. */
  Columns?: { Key: string; Value: unknown[] }[];
}

/** Queries that the server runs against outside data sources. */
@Injectable({ providedIn: 'root' })
export class DataLinkService extends serviceProxy('MaravelV2/Datalink.svc/rest', 'Datalink', {
  getDataLinkQuery: post<string, Sent<DataLinkQuery>>('GetDataLinkQuery'),
  executeQuery: post<DataLinkQueryRequest, DataLinkQueryResult>('ExecuteQuery'),
}) {}
