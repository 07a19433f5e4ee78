import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  concatMap,
  defer,
  filter,
  of,
  startWith,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { safeFileName } from '@client/data/conversions/file-names';
import { Notices } from '@client/data/notices';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { FileTransferService } from '@client/data/proxies/file-transfer-service';
import type { User } from '@client/data/records/session-records';
import { isTrue } from '@client/data/server/answers';
import { ServerChange } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';

export interface AttachedFile {
  name: string;
  /** In bytes. */
  size: number;
  /** Whether the server has it. */
  isUploaded: boolean;
}

/** An e-mail to the support team that is being written. */
export interface UnsentEmail {
  message: string;
  files: AttachedFile[];
}

/** How much an e-mail may carry, in bytes. */
const maxSize = 10 * 1024 * 1024;

/** The server fills the placeholders. */
const bodyTemplate = `<!doctype html>
<html>
  <body>
    <h1>Support Request:</h1>
    <table border="1">
      <tr><td valign="top">Context URL:</td><td>{uri}</td></tr>
      <tr><td>User:</td><td>{user}</td></tr>
      <tr><td valign="top">Company:</td><td>{company}</td></tr>
      <tr><td valign="top">Message:</td><td>{message}</td></tr>
    </table>
  </body>
</html>`;

/**
 * Writes to the support team. The e-mail takes along what lies in the user's folder on the server at
 * that moment. So uploads, removals and the sending are done one after the other.
 */
@Injectable({ providedIn: 'root' })
export class SupportEmailService {
  readonly sending = new ServerChange();
  private readonly administrationService = inject(AdministrationService);
  private readonly dataStore = inject(DataStoreService);
  private readonly fileTransferService = inject(FileTransferService);
  private readonly notices = inject(Notices);
  private readonly sessionEnds = new Subject<void>();
  private readonly work = new Subject<Observable<unknown>>();

  constructor() {
    inject(OxSessionScope).onClear(() => this.sessionEnds.next());
    this.sessionEnds
      .pipe(
        startWith(undefined),
        // What still waits is never done in the name of the next user.
        switchMap(() => this.work.pipe(concatMap((one) => one))),
      )
      .subscribe();
  }

  /** The e-mail as the user left it, or an empty one. It is kept for as long as the session lasts. */
  getUnsentEmail(): UnsentEmail {
    const stored = this.dataStore.peek<UnsentEmail>(DataStoreKeys.EmailSupport);
    const email = stored ?? { message: '', files: [] };
    this.dataStore.setData(DataStoreKeys.EmailSupport, email);
    return email;
  }

  /** Adds a file, unless it is empty, too much for one e-mail or there already. */
  attach({ files }: UnsentEmail, file: File): void {
    const name = safeFileName(file.name);
    const attachedSize = files.reduce((sum, { size }) => sum + size, 0);
    if (attachedSize + file.size > maxSize) {
      this.showError(appStrings.emailSizeWarning);
    } else if (!file.size) {
      this.showError(name + appStrings.fileSizeZero);
    } else if (!files.some((attached) => attached.name === name)) {
      const attached: AttachedFile = { name, size: file.size, isUploaded: false };
      files.push(attached);
      this.inTurn(() => this.upload(file, name), appStrings.attachmentAddFailed).subscribe(
        () => (attached.isUploaded = true),
      );
    }
  }

  remove({ files }: UnsentEmail, file: AttachedFile): void {
    files.splice(files.indexOf(file), 1);
    const removal = () =>
      file.isUploaded ? this.fileTransferService.deleteTempFile(this.pathOf(file.name)) : of(true);
    this.inTurn(removal, appStrings.attachmentRemoveFailed).subscribe();
  }

  /** Emits once the e-mail is on its way, and empties it for the next one. */
  send(email: UnsentEmail): Observable<unknown> {
    const message = () => {
      if (!email.files.every(({ isUploaded }) => isUploaded)) {
        throw new Error(appStrings.attachmentAddFailed);
      }
      return this.administrationService.helpMessage({
        BodyTemplate: bodyTemplate,
        ClientData: '',
        ContextURI: window.location.href,
        Message: email.message,
        WebResourceInfo: { AllResources: [] },
      });
    };
    return this.sending
      .run(this.inTurn(message, appStrings.emailFailed))
      .pipe(tap(() => Object.assign(email, { message: '', files: [] } satisfies UnsentEmail)));
  }

  private upload(file: File, name: string): Observable<unknown> {
    return defer(() => file.arrayBuffer()).pipe(
      switchMap((content) =>
        this.fileTransferService.uploadFile({
          FileName: this.pathOf(name),
          Append: false,
          Content: Array.from(new Uint8Array(content)),
          Last: true,
        }),
      ),
    );
  }

  /** Does the work once all that was begun before has ended. Emits when the server has accepted it. */
  private inTurn(work: () => Observable<unknown>, refusal: string): Observable<unknown> {
    return new Observable((subscriber) => {
      this.work.next(
        defer(work).pipe(
          tap(subscriber),
          catchError(() => EMPTY),
        ),
      );
    }).pipe(
      filter((answer) => {
        if (!isTrue(answer)) {
          this.showError(refusal);
        }
        return isTrue(answer);
      }),
      takeUntil(this.sessionEnds),
    );
  }

  /** Where the server keeps a file until the e-mail goes. */
  private pathOf(name: string): string {
    const user = this.dataStore.peek<User>(DataStoreKeys.CurrentUser);
    return `${user?.Id ?? ''}${AppConstants.PATH_EMAILSUPPORT}\\${name}`;
  }

  private showError(text: string): void {
    this.notices.fail(text, 2000);
  }
}
