import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { DocumentService } from '@client/data/proxies/document-service';
import { UserService } from '@client/data/proxies/user-service';
import { ClientSession } from '@client/data/session/client-session';
import { ToastMessageService } from '@client/data/toast-message-service';
import { EmailLinkHandling } from './email-link-handling';

describe('EmailLinkHandling', () => {
  const navigate = vi.fn();
  const showToastMessage = vi.fn();
  // The service reads the token whenever a link is opened, so changing it here works even after
  // the service has been created.
  const session = { token: 'token' as string | undefined };
  let answer: (found: string) => Observable<unknown>;
  let settings: OxLocalStorageService;

  /** Taps a link, as far as the sign-in goes on with it. */
  function open(link: string): boolean {
    // `checkForEmailLink` takes the link from the storage, so it must be there first.
    settings.set(StorageKeys.EMAIL_LINK_REMEMBER, `https://vyr.test/${link}`);
    return TestBed.inject(EmailLinkHandling).checkForEmailLink();
  }

  const isWaiting = () => Boolean(settings.get(StorageKeys.EMAIL_LINK_REMEMBER));
  const shown = () => navigate.mock.calls.map(([, { queryParams }]) => queryParams.Id);

  beforeEach(() => {
    // A link left by one test would still be waiting in the next.
    localStorage.clear();
    navigate.mockReset();
    showToastMessage.mockReset();
    session.token = 'token';
    // Looks `answer` up at the time of the call, so a test can replace it after this setup.
    const find = (kind: string) => (id: string) => answer(`${kind} ${id}`);
    // Has both shapes, `Version.Id` for documents and `MAR.VersionId` for approvals. The id echoes
    // the lookup and its argument, so "doc 2" shows that `get` was called with "2".
    answer = (Id) => of({ Version: { Id }, MAR: { VersionId: Id } });
    TestBed.configureTestingModule({
      providers: [
        { provide: ClientSession, useValue: session },
        { provide: DocumentService, useValue: { get: find('doc'), getByVersion: find('version') } },
        { provide: Router, useValue: { navigate } },
        { provide: ToastMessageService, useValue: { showToastMessage } },
        { provide: UserService, useValue: { LogInMobileApproval: find('approval') } },
      ],
    });
    settings = TestBed.inject(OxLocalStorageService);
  });

  // `Type=Document` counts for the ids behind it: in the fourth link, 1 is looked up as a version
  // and 2 as a document. A plus becomes a space in document links, but stays a plus in approval
  // keys, which go through `decodeURIComponent`.
  it.each([
    ['view?Id=1', ['version 1']],
    ['#/view?Id=1&Type=Document', ['version 1']],
    ['view?Type=Document&Id=a+b%2Fc#top', ['doc a b/c']],
    ['view?Id=1&Type=Document&Id=2', ['version 1', 'doc 2']],
    ['MobileApprovals?key=a+b%2Fc', ['approval a+b/c']],
  ])('opens what the link %s leads to', (link, versions) => {
    expect(open(link)).toBe(true);
    expect(shown()).toEqual(versions);
    expect(isWaiting()).toBe(false);
  });

  // Two links name no id, one has a key that `decodeURIComponent` throws on, and one leads to an
  // answer without a version. Each ends in a single undefined id, which clears the link and shows
  // the message once.
  it.each(['view', 'view?Type=Document', 'MobileApprovals?key=%', 'view?Id=gone'])(
    'gives up the link %s, and says so',
    (link) => {
      answer = () => of({ Version: null });
      expect(open(link)).toBe(true);
      expect(shown()).toEqual([]);
      expect(isWaiting()).toBe(false);
      expect(showToastMessage).toHaveBeenCalledOnce();
    },
  );

  it('keeps a link for the next sign-in when there is no session, or none any more', () => {
    const error = { Type: ExceptionTypes.LoginRequiredException };
    // This failure ends the lookup without emitting an id, so nothing clears the link.
    answer = () => throwError(() => new HttpErrorResponse({ error }));
    expect(open('view?Id=1')).toBe(true);
    expect(isWaiting()).toBe(true);
    session.token = undefined;
    open('view?Id=1');
    expect(isWaiting()).toBe(true);
    expect(showToastMessage).not.toHaveBeenCalled();
  });
});
