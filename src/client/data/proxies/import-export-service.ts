import { Injectable } from '@angular/core';
import { post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';

export interface ExportResultsRequest {
  /** The search that found the rows, as it was sent. */
  SearchRequest: object;
  EntityIds: string[];
  SelectedColumns: null;
}

/** Writes results into files. The answer is the name under which the file can be fetched. */
@Injectable({ providedIn: 'root' })
export class ImportExportService extends serviceProxy('MaravelV2/ImportExport.svc/rest', '', {
  ExportSelectedToCSV: post<ExportResultsRequest, string>('ExportSelectedToCSV'),
  ExportSelectedToHTML: post<ExportResultsRequest, string>('ExportSelectedToHTML'),
}) {}
