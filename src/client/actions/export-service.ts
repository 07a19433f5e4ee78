/*
 * Asks the server to write search results into a file and then downloads that file by the name it
 * answers with. The request combines the stored search with the ids of the given rows. A failure
 * is told to the user and ends the stream without a value, so neither the download nor the closing
 * of the panel happens.
 */
import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError } from 'rxjs';
import { OxShellService } from '@platform/shell/shell-service';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { Notices } from '@client/data/notices';
import { ImportExportService } from '@client/data/proxies/import-export-service';
import type { ResultRow } from '@client/data/results/result-row';
import { DownloadService } from '@client/data/server/download-service';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { ServerChange } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { ActionFailures } from './action-failures';
import { whenTextComes } from './refusal';

/** Saves rows of the last search as a file: the selected ones, or all that the server finds. */
@Injectable({ providedIn: 'root' })
export class ExportService {
  private readonly dataStore = inject(DataStoreService);
  private readonly downloads = inject(DownloadService);
  private readonly failures = inject(ActionFailures);
  private readonly files = inject(FileEndpoint);
  private readonly importExport = inject(ImportExportService);
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);
  private readonly exporting = new ServerChange();

  export(
    operation: 'ExportSelectedToCSV' | 'ExportSelectedToHTML',
    rows: readonly ResultRow[],
  ): void {
    // Without a stored search there is nothing to export from, and the user is asked to select
    // instead.
    const search = this.dataStore.peek<string | object>(DataStoreKeys.SearchRequest);
    if (!search) {
      this.notices.askToSelect();
      return;
    }
    // Remembered before the request, so that the panel closed at the end is the one from the
    // start, whatever was opened meanwhile.
    const [menu] = this.shell.passingPanels;
    // The store may hold the search as JSON text or as an object; the request needs the object.
    const request = {
      SearchRequest: typeof search === 'string' ? (JSON.parse(search) as object) : search,
      EntityIds: rows.map(({ Id }) => Id),
      SelectedColumns: null,
    };
    const file = this.importExport[operation](request).pipe(
      whenTextComes(appStrings.unableToDownload),
      catchError((failure: unknown) => {
        this.failures.tell(failure);
        return EMPTY;
      }),
    );
    this.exporting.run(file).subscribe((name) => {
      // "result.csv" gives "csv", and so the type "application/csv".
      const extension = name.split('.').at(-1);
      void this.downloads.downloadFromLink(
        this.files.exportedResult(name),
        name,
        `application/${extension}`,
      );
      // Runs as soon as the download is started; it doesn't wait for its end.
      this.shell.popSlidePanel(menu);
    });
  }
}
