import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  Subject,
  catchError,
  concatMap,
  defer,
  endWith,
  filter,
  from,
  ignoreElements,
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
import { askBeforeDropping } from '../ask-before-leaving';

export interface AttachedFile {
  name: string;
  content: File;
  /** Whether the server has it for sure. */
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
  /** The e-mail as the user left it, or an empty one. */
  readonly email: UnsentEmail = { message: '', files: [] };
  private readonly administrationService = inject(AdministrationService);
  private readonly dataStore = inject(DataStoreService);
  private readonly fileTransferService = inject(FileTransferService);
  private readonly notices = inject(Notices);
  private readonly sessionEnds = new Subject<void>();
  private readonly work = new Subject<Observable<unknown>>();

  constructor() {
    const scope = inject(OxSessionScope);
    scope.onClear(() => {
      this.sessionEnds.next();
      // Nobody knows whether the server keeps them for the next one.
      this.email.files.forEach((file) => (file.isUploaded = false));
    });
    scope.onUserChange(() => this.clear());
    askBeforeDropping({
      exists: () => !!this.email.message.trim() || this.email.files.length > 0,
      question: () => appStrings.dropUnsentEmail,
      drop: () => {
        this.sessionEnds.next();
        this.clear();
      },
    });
    this.sessionEnds
      .pipe(
        startWith(undefined),
        // What still waits is never done in the name of the next user.
        switchMap(() => this.work.pipe(concatMap((one) => one))),
      )
      .subscribe();
  }

  /** Adds a file, unless it is empty, too much for one e-mail or there already. */
  attach(content: File): void {
    const { files } = this.email;
    const name = safeFileName(content.name);
    const attachedSize = files.reduce((sum, file) => sum + file.content.size, 0);
    if (attachedSize + content.size > maxSize) {
      this.showError(appStrings.emailSizeWarning);
    } else if (!content.size) {
      this.showError(name + appStrings.fileSizeZero);
    } else if (!files.some((attached) => attached.name === name)) {
      const attached: AttachedFile = { name, content, isUploaded: false };
      files.push(attached);
      this.inTurn(() => this.upload(attached), appStrings.attachmentAddFailed).subscribe(
        () => (attached.isUploaded = true),
      );
    }
  }

  remove(file: AttachedFile): void {
    const { files } = this.email;
    files.splice(files.indexOf(file), 1);
    const removal = () => {
      const answer = this.fileTransferService.deleteTempFile(this.pathOf(file.name));
      // It may have arrived unnoticed, and would go with the e-mail.
      return file.isUploaded
        ? answer
        : answer.pipe(
            ignoreElements(),
            endWith(true),
            catchError(() => of(true)),
          );
    };
    this.inTurn(removal, appStrings.attachmentRemoveFailed).subscribe();
  }

  /** Emits once the e-mail is on its way, and empties it for the next one. */
  send(): Observable<unknown> {
    const { email } = this;
    const message = () =>
      from(email.files.filter(({ isUploaded }) => !isUploaded)).pipe(
        concatMap((file) => this.uploadAgain(file)),
        ignoreElements(),
        endWith(undefined),
        switchMap(() =>
          this.administrationService.helpMessage({
            BodyTemplate: bodyTemplate,
            ClientData: '',
            ContextURI: window.location.href,
            Message: email.message,
            WebResourceInfo: { AllResources: [] },
          }),
        ),
      );
    return this.sending.run(this.inTurn(message, appStrings.emailFailed)).pipe(
      tap(() => {
        this.clear();
        this.notices.succeed(appStrings.mailSentSuccessfully);
      }),
    );
  }

  private clear(): void {
    Object.assign(this.email, { message: '', files: [] } satisfies UnsentEmail);
  }

  /** Fails with the name of the file that the server won't have. */
  private uploadAgain(file: AttachedFile): Observable<unknown> {
    return this.upload(file).pipe(
      catchError(() => of(false)),
      tap((answer) => {
        file.isUploaded = isTrue(answer);
        if (!file.isUploaded) {
          throw new Error(`${appStrings.attachmentAddFailed}: ${file.name}`);
        }
      }),
    );
  }

  private upload({ content: file, name }: AttachedFile): Observable<unknown> {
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
