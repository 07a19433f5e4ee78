import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { EMPTY, Subscription, catchError, defer, map, merge, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxUniversalLinks } from '@platform/device/universal-links';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import { UserService } from '@client/data/proxies/user-service';
import { resultOf } from '@client/data/server/answers';
import { isLoginRequired } from '@client/data/server/server-error';
import { ClientSession } from '@client/data/session/client-session';
import { appStrings } from '@client/strings/app-strings';

/** How many characters stand before the key in the query of an approval link. */
const keyNameLength = 4;

/**
 * Opens the documents that links in e-mails lead to. A link that comes while nobody is signed in waits
 * for the next sign-in.
 */
@Injectable({ providedIn: 'root' })
export class EmailLinkHandling {
  private readonly documentService = inject(DocumentService);
  private readonly notices = inject(Notices);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly router = inject(Router);
  private readonly session = inject(ClientSession);
  private readonly universalLinks = inject(OxUniversalLinks);
  private readonly userService = inject(UserService);
  private opening = new Subscription();

  /** Follows the links that the device hands to the application from now on. */
  handleUniversalLinks(): void {
    this.universalLinks.opened.subscribe((link) => {
      this.oxLocalStorage.set(StorageKeys.EMAIL_LINK_REMEMBER, link);
      this.open(link);
    });
  }

  /** Opens the link that waits for a sign-in. True when there is one: nobody else navigates then. */
  checkForEmailLink(): boolean {
    const link = this.oxLocalStorage.get<string>(StorageKeys.EMAIL_LINK_REMEMBER);
    if (link) {
      this.open(link);
    }
    return Boolean(link);
  }

  /** A newer link takes the place of one that the server is still asked about. */
  private open(link: string): void {
    if (this.session.token) {
      this.opening.unsubscribe();
      this.opening = merge(...this.findVersions(link)).subscribe((id) => this.show(id));
    }
  }

  /** The version for each document that the link names; nothing for a document that isn't found. */
  private findVersions(link: string): Observable<string | undefined>[] {
    const query = /\?([^#]*)/.exec(link)?.[1] ?? '';
    const versions = link.includes('MobileApprovals')
      ? [this.findApproval(query.slice(keyNameLength))]
      : this.findDocuments(new URLSearchParams(query));
    return versions.length ? versions : [of(undefined)];
  }

  private findApproval(key: string): Observable<string | undefined> {
    return defer(() => this.userService.LogInMobileApproval(decodeURIComponent(key))).pipe(
      map((answer) => resultOf(answer)?.MAR?.VersionId),
      catchError(() => of(undefined)),
    );
  }

  private findDocuments(parameters: URLSearchParams): Observable<string | undefined>[] {
    const { documentService } = this;
    const versions: Observable<string | undefined>[] = [];
    // Only ids behind this mark are those of documents.
    let areDocuments = false;
    for (const [name, value] of parameters) {
      areDocuments ||= name === 'Type' && value === 'Document';
      if (name === 'Id') {
        const document = areDocuments
          ? documentService.get(value)
          : documentService.getByVersion(value);
        versions.push(
          document.pipe(
            map((answer) => resultOf(answer)?.Version?.Id),
            // A session that has ended leaves the link to the next one.
            catchError((failure) => (isLoginRequired(failure) ? EMPTY : of(undefined))),
          ),
        );
      }
    }
    return versions;
  }

  private show(Id: string | undefined): void {
    this.oxLocalStorage.clear(StorageKeys.EMAIL_LINK_REMEMBER);
    if (Id) {
      const queryParams = { Id, isEmailLink: true };
      void this.router.navigate(['/viewer/documentversion'], { queryParams });
    } else {
      this.notices.fail(appStrings.emailLinkErrorMessage);
    }
  }
}
