import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Subject,
  catchError,
  concat,
  concatMap,
  defer,
  filter,
  from,
  ignoreElements,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
  throwError,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxStoreMode } from '@platform/core/enums/object-enums';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import type { OxStoreOptions } from '@platform/core/storage/local-storage-service';
import { isUnanswered } from '@platform/session/rest/lost-answer';
import { OxSessionScope } from '@platform/session/session-scope';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { StorageKeys } from '@client/data/constants/storage-keys';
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
 * Writes to the support team. The e-mail takes along whatever lies in the user's folder on the server at
 * that moment. So files go there only together with their e-mail, and those of another one are removed
 * before.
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
  private readonly settings = inject(OxLocalStorageService);
  private readonly givenUp = new Subject<void>();

  constructor() {
    inject(OxSessionScope).onClear(() => this.givenUp.next());
    askBeforeDropping({
      exists: () => !!this.email.message.trim() || this.email.files.length > 0,
      question: () => appStrings.dropUnsentEmail,
      drop: () => {
        this.givenUp.next();
        this.clear();
      },
    });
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
      files.push({ name, content });
    }
  }

  remove(file: AttachedFile): void {
    const { files } = this.email;
    files.splice(files.indexOf(file), 1);
  }

  /** Emits once the e-mail is on its way, and empties it for the next one. */
  send(): Observable<unknown> {
    const { files, message } = this.email;
    const email = this.administrationService.helpMessage({
      BodyTemplate: bodyTemplate,
      ClientData: '',
      ContextURI: window.location.href,
      Message: message,
      WebResourceInfo: { AllResources: [] },
    });
    // The first value tells of a file that the server won't have, or else of the e-mail.
    const refusal = concat(
      this.removeUploads(),
      ...files.map((file) => this.upload(file)),
      email.pipe(map((answer) => (isTrue(answer) ? '' : appStrings.emailFailed))),
    ).pipe(
      take(1),
      switchMap((text) => (text ? this.cleanUpBefore(of(text)) : of(text))),
      catchError((failure: unknown) => this.cleanUpBefore(throwError(() => failure))),
      takeUntil(this.givenUp),
    );
    return this.sending.run(refusal).pipe(
      filter((text) => {
        if (text) {
          this.showError(text);
        }
        return !text;
      }),
      tap(() => {
        this.uploads = [];
        this.clear();
        this.notices.succeed(appStrings.mailSentSuccessfully);
      }),
    );
  }

  private clear(): void {
    Object.assign(this.email, { message: '', files: [] } satisfies UnsentEmail);
  }

  /** Emits only when the server won't have the file, in words for the user. */
  private upload({ content: file, name }: AttachedFile): Observable<string> {
    return defer(() => file.arrayBuffer()).pipe(
      switchMap((content) => {
        this.uploads = [...this.uploads, name];
        return this.fileTransferService.uploadFile({
          FileName: this.pathOf(name),
          Append: false,
          Content: Array.from(new Uint8Array(content)),
          Last: true,
        });
      }),
      catchError(() => of(false)),
      filter((answer) => !isTrue(answer)),
      map(() => `${appStrings.attachmentAddFailed}: ${name}`),
    );
  }

  private cleanUpBefore<T>(outcome: Observable<T>): Observable<T> {
    return concat(this.removeUploads().pipe(catchError(() => EMPTY)), outcome);
  }

  private removeUploads(): Observable<never> {
    const remove = (name: string) =>
      this.fileTransferService.deleteTempFile(this.pathOf(name)).pipe(
        // What never arrived can't be removed, and must not stop all later e-mails.
        catchError((failure: unknown) =>
          isUnanswered(failure) ? throwError(() => failure) : of(false),
        ),
        filter(isTrue),
        tap(() => (this.uploads = this.uploads.filter((other) => other !== name))),
      );
    return defer(() => from(new Set(this.uploads))).pipe(concatMap(remove), ignoreElements());
  }

  /**
   * The names of all files that may still lie on the server, since their e-mail didn't go. The device
   * keeps them: the page may be closed in the middle of it.
   */
  private get uploads(): readonly string[] {
    return this.settings.get(StorageKeys.SUPPORT_UPLOADS, this.userSettings) ?? [];
  }

  private set uploads(names: readonly string[]) {
    this.settings.set(StorageKeys.SUPPORT_UPLOADS, names, this.userSettings);
  }

  private get userSettings(): OxStoreOptions {
    return { storeMode: OxStoreMode.user, userId: this.userId };
  }

  private get userId(): string {
    return this.dataStore.peek<User>(DataStoreKeys.CurrentUser)?.Id ?? '';
  }

  /** Where the server keeps a file until the e-mail goes. */
  private pathOf(name: string): string {
    return `${this.userId}${AppConstants.PATH_EMAILSUPPORT}\\${name}`;
  }

  private showError(text: string): void {
    this.notices.fail(text, 2000);
  }
}
