/*
 * Turns chosen content and options into a request, has the server pack the copies, and starts the
 * download of the path that it answers. A failure that the server explains ends here with a notice
 * or with an offer of the original files, which goes through the same save again. Other failures
 * are passed on to the subscriber. The options of one download are stored as a user preference and
 * read back for the next.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxShellService } from '@platform/shell/shell-service';
import { userPreferences } from '@client/data/constants/user-preferences';
import { ExportType } from '@client/data/enums/document-enums';
import { AuditAction } from '@client/data/enums/entity-enums';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { serverErrorOf } from '@client/data/log/failure-text';
import type { Failure } from '@client/data/log/failure-text';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import { UserService } from '@client/data/proxies/user-service';
import { PrepForSendPackage, RememberedSendOptions } from '@client/data/records/send-records';
import { DownloadService } from '@client/data/server/download-service';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { appStrings } from '@client/strings/app-strings';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { whenTextComes } from '../refusal';
import type { ChosenContent } from './chosen-content';
import { chooseExportType, createCopyOptions, drawsPages } from './copy-options';

/** Lets the server prepare copies, and saves them on the device. */
@Injectable({ providedIn: 'root' })
export class SaveCopyService {
  private readonly documentService = inject(DocumentService);
  private readonly downloads = inject(DownloadService);
  private readonly files = inject(FileEndpoint);
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly notices = inject(Notices);
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);
  private readonly userService = inject(UserService);

  /** The options of last time, if the user wanted to keep them. */
  readOptions(): RememberedSendOptions {
    // Defaults come first, so a stored entry that lacks a field still gives complete options. The
    // empty password is assigned last and wins over whatever was stored.
    const options = createCopyOptions(AuditAction.Downloaded);
    const stored = this.preferences.read(userPreferences.lastDownloadOptions);
    return stored.RememberSettingsChecked
      ? Object.assign(options, stored, { Password: '' })
      : options;
  }

  /** They are kept each time; whether they are offered again is one of them. */
  keepOptions({ Password: _, ...options }: RememberedSendOptions): void {
    // The password is taken out in the parameter list, so it never becomes part of the stored
    // entry.
    const entry = this.preferences.entryOf(userPreferences.lastDownloadOptions, options);
    this.userService.setPreferences([entry]).subscribe();
  }

  /** Emits once the download has begun, or the user knows why there is none. */
  save(content: ChosenContent, options: RememberedSendOptions): Observable<unknown> {
    const { ids } = content;
    // Content of rows holds null for each row without a version. These are dropped, so ['a', null,
    // 'b'] is sent as ['a', 'b'] and places no longer match the rows.
    const request = new PrepForSendPackage({
      ...ids,
      VersionIds: ids.VersionIds.filter(Boolean),
      SendOptions: options,
      IncludeCoverPages: false,
      UseClient: false,
    });
    return this.documentService.prepForSend(request).pipe(
      whenTextComes(appStrings.unableToDownload),
      tap((path) => this.download(path)),
      catchError((failure: unknown) => {
        const error = serverErrorOf(failure as Failure);
        // Without a message there is nothing to tell the user, and a required login isn't a matter
        // of this download: both stay errors for the subscriber.
        if (!error?.Message || error.Type === ExceptionTypes.LoginRequiredException) {
          throw failure;
        }
        // The failure becomes an ordinary value, so the subscriber sees the same course as after a
        // download.
        return of(this.tell(this.globalErrorHandler.extractMessage(failure), content, options));
      }),
    );
  }

  /** The path is one of the server's own. */
  private download(path: string): void {
    // Splits at both kinds of slash, as the path may have either: 'x\y/copies.zip' gives the name
    // 'copies.zip' and the type 'application/zip'.
    const name = path.split(/[\\/]/).at(-1)!;
    const type = `application/${name.split('.').at(-1)}`;
    this.notices.show(appStrings.downloadingInProgress);
    void this.downloads.downloadFromLink(this.files.packedCopies(path), name, type);
  }

  /** Pages that can't be drawn may still be had as the files that they came in. */
  private tell(message: string, content: ChosenContent, options: RememberedSendOptions): void {
    // Native and signed copies have no drawn pages to fall back from, and a range without pages is
    // for the user to correct. The check also ends the repetition: the second attempt is native,
    // so its failure is only told.
    if (!drawsPages(options) || message === appStrings.pageRangeResultsIn0Pages) {
      this.notices.fail(message);
      return;
    }
    // A separate object, so that the options still held by the dialog keep their form, pages and
    // other choices.
    const original = new RememberedSendOptions({ ...options, RememberSettingsChecked: false });
    chooseExportType(original, ExportType.Native);
    askToConfirm(this.shell, {
      title: appStrings.resultActionsDownload,
      message: `${message}\n${appStrings.downloadOriginal}`,
      run: () => this.save(content, original),
    });
  }
}
