/*
 * Gathers the current user, three versions of the chat and the document's approvals, and turns
 * them into a workbook of five sheets that is handed to the download service. The chats come from
 * HistoryService as text and pass through readChatRows; the approvals are read from the document's
 * own data. HistoryService settles the order of both, so the sheets follow the user's chosen
 * order, or start with the oldest if none is set.
 */
import { Injectable, inject } from '@angular/core';
import { concat, forkJoin, map, switchMap, toArray } from 'rxjs';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { workbookFile } from '@platform/grid/export/workbook-file';
import { gridStrings } from '@platform/grid/model/grid-strings';
import type { HistoryTab } from '@client/data/constants/user-preferences';
import { ApprovalState } from '@client/data/enums/workflow-enums';
import { UserService } from '@client/data/proxies/user-service';
import { DownloadService } from '@client/data/server/download-service';
import { ServerChange } from '@client/data/server/server-requests';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { getReasonClassForApproval } from './approval-status';
import { readChatRows } from './chat-rows';
import { HistoryService } from './history-service';
import { createSheet, fitColumns, historyFileName } from './history-sheets';

const mediaType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Saves the history of a document as a spreadsheet. What writes it is loaded only then. */
@Injectable({ providedIn: 'root' })
export class HistoryExport {
  private readonly downloads = inject(DownloadService);
  private readonly exporting = new ServerChange();
  private readonly history = inject(HistoryService);
  private readonly intl = inject(OxInternationalizationService);
  private readonly userService = inject(UserService);

  exportToExcel(data: ViewerDataModel): void {
    // Serves both the first sheet and the file's name. Without a title the file is called
    // "_History.xlsx".
    const title = data.DocumentPackage.Version.Title ?? '';
    // Outside of a workflow the text is empty, which gives no rows and in the end a blank sheet.
    const getChat = (tab: HistoryTab) =>
      this.history.getChatForDownload(data, tab).pipe(map(readChatRows));
    // The chats are asked for one after another, and toArray collects them in that order. The
    // destructuring below relies on it: another order here would put the chats on the wrong
    // sheets. Since forkJoin waits for both of its sources and fails with either, there is no file
    // with a part left out.
    const file = forkJoin([
      this.userService.getCurrentUser(),
      concat(getChat('Comments'), getChat('System'), getChat('All')).pipe(toArray()),
    ]).pipe(
      switchMap(async ([user, [comments, system, all]]) => {
        // The import sits inside the stream, so a failure to load the library ends up as an error
        // of the stream, like a failed request.
        const { default: writeFile } = await import('write-excel-file/universal');
        const workbook = writeFile([
          this.createInformation(title, user?.Username ?? ''),
          createSheet(appStrings.comments, comments),
          createSheet(appStrings.system, system),
          createSheet(appStrings.all, all),
          createSheet(appStrings.approvals, this.createApprovalRows(data)),
        ]);
        return workbookFile(workbook, gridStrings.exportBlocked);
      }),
    );
    this.exporting
      .run(file)
      .subscribe((content) => this.downloads.download(content, historyFileName(title), mediaType));
  }

  private createInformation(title: string, userName: string) {
    const now = this.intl.formatDate(new Date(), 'dd MMM yyyy hh:mm', 'en-US');
    // The blank first row also tells fitColumns how many columns there are, so it needs as many
    // cells as the rows below it.
    const data = [
      ['', ''],
      [appStrings.documentName, title],
      [appStrings.dateOfDownload, now],
      [appStrings.downloadedBy, userName],
    ];
    // The labels have a fixed width, and only the second column is measured. A title of 40
    // characters, if it is the longest text, makes it 43 wide.
    return { sheet: appStrings.information, data, columns: [{ width: 18 }, fitColumns(data)[1]] };
  }

  /**
   * The names of the members become the headings of the sheet, in the order written here. Each
   * value must be a string, because fitColumns measures its length; hence the empty strings for
   * what is missing.
   */
  private createApprovalRows(data: ViewerDataModel): object[] {
    const { Requested, RequestedFromGroup } = ApprovalState;
    // The sorting happens in the document's own array, so an export also reorders what other code
    // reads from it.
    return this.history.sortApprovals(data, 'Oldest To Newest').map((approval) => {
      const { CreatedOn, Reason, State, UserName } = approval;
      // For a request, "Requested from:Ana" gives the user "Ana" and an empty comment. For a
      // decision, the user is the one who made it and the reason becomes the comment.
      const isRequest = State === Requested || State === RequestedFromGroup;
      return {
        Date: this.intl.formatDate(CreatedOn, 'G'),
        // Who is asked stands only in the reason, such as "Requested from:Ana".
        User: (isRequest ? Reason?.split(':')[1] : UserName) ?? '',
        Status: getReasonClassForApproval(State) ?? '',
        Comment: isRequest ? '' : (Reason ?? ''),
      };
    });
  }
}
