import { Injectable, inject } from '@angular/core';
import { Subject, catchError, map, of, switchMap, takeUntil, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppConstants } from '@client/data/constants/app-constants';
import { userPreferences } from '@client/data/constants/user-preferences';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Notices } from '@client/data/notices';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { UserService } from '@client/data/proxies/user-service';
import {
  EmailMessagePackage,
  EmailOptions,
  PrepForSendPackage,
  SubmitPackage,
} from '@client/data/records/send-records';
import { textOf } from '@client/data/server/answers';
import { awaitOverride } from '@client/data/server/overridable-exception';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';
import { appStrings } from '@client/strings/app-strings';
import { ActionFailures } from '../action-failures';
import { whenAccepted, whenTextComes } from '../refusal';
import type { ChosenContent } from '../sending/chosen-content';
import { EmailDraft } from './email-draft';
import type { KeptTexts } from './email-draft';

const nothing: KeptTexts = { optionsToAddress: false, optionsSubject: false, optionsBody: false };

/** Sends documents by e-mail: the server writes the message, and makes the copies. */
@Injectable({ providedIn: 'root' })
export class EmailService {
  /** The e-mails that were begun, by what goes with them, until they are on their way or given up. */
  private readonly drafts = new Map<string, EmailDraft>();
  /** Ends all e-mails that are on their way to the server; while there are any, it is observed. */
  private readonly givenUp = new Subject<void>();
  private readonly administration = inject(AdministrationService);
  private readonly documentService = inject(DocumentService);
  private readonly failures = inject(ActionFailures);
  private readonly notices = inject(Notices);
  private readonly preferences = inject(UserPreferenceService);
  private readonly userService = inject(UserService);

  constructor() {
    askBeforeDropping({
      exists: () =>
        this.givenUp.observed || [...this.drafts.values()].some(({ isWritten }) => isWritten),
      question: () => appStrings.dropUnsentEmail,
      drop: () => {
        this.givenUp.next();
        this.drafts.clear();
      },
    });
  }

  /** The e-mail that the user has begun for the same content, or else one like the user's last one. */
  openDraft(content: ChosenContent): EmailDraft {
    const key = keyOf(content);
    const begun = this.drafts.get(key);
    const draft = begun?.isWritten ? begun : this.createDraft();
    draft.forgetPassword();
    this.drafts.set(key, draft);
    return draft;
  }

  dropDraft(content: ChosenContent): void {
    this.drafts.delete(keyOf(content));
  }

  private createDraft(): EmailDraft {
    const { emailOptions, lastEmailOptions } = userPreferences;
    const { Value } = this.preferences.readSettingByName(AppConstants.DISABLE_EMAIL_ATTACHMENT);
    const draft = new EmailDraft(!BoolUtils.convertToBool(Value));
    if (this.isStored(lastEmailOptions.key) && this.isStored(emailOptions.key)) {
      draft.take(this.preferences.read(lastEmailOptions), this.preferences.read(emailOptions));
    }
    return draft;
  }

  /** Keeps what the user lets the next e-mail begin with; the first one leaves no texts. */
  keep(draft: EmailDraft): void {
    const stored = draft.toStored(this.keptTexts);
    const entry = this.preferences.entryOf(userPreferences.lastEmailOptions, stored);
    this.userService.setPreferences([entry]).subscribe();
  }

  /** An address that opens the documents. */
  createLink(draft: EmailDraft, content: ChosenContent): Observable<string> {
    return this.administration.getProxyLink(createRequest(draft, content)).pipe(whenTextComes());
  }

  /** Emits once the e-mail is on its way, or the user knows why it isn't. */
  send(draft: EmailDraft, content: ChosenContent): Observable<unknown> {
    const email = new EmailOptions(draft.email);
    const attachments = this.prepareAttachments(draft, content);
    return this.administration.getEmailBody(createRequest(draft, content)).pipe(
      awaitOverride(),
      switchMap((answer) => {
        email.Body = textOf(answer);
        return attachments;
      }),
      switchMap((Attachments) =>
        this.administration.emailMessage(
          new EmailMessagePackage({ Attachments, EmailOptions: email }),
        ),
      ),
      whenAccepted(),
      tap(() => {
        this.dropDraft(content);
        this.notices.succeed(appStrings.mailSentSuccessfully);
      }),
      catchError((failure: unknown) => of(this.failures.tell(failure))),
      takeUntil(this.givenUp),
    );
  }

  private prepareAttachments(
    draft: EmailDraft,
    { ids }: ChosenContent,
  ): Observable<string[] | null> {
    if (!draft.email.IsAttachment) {
      return of(null);
    }
    const request = new PrepForSendPackage({
      ...ids,
      SendOptions: draft.copy,
      IncludeCoverPages: false,
      UseClient: false,
      // The copies need no texts beyond those that are kept.
      EmailOptions: {
        ...draft.toStored(this.keptTexts).EmailOptions,
        CompressedFilePassword: draft.email.CompressedFilePassword,
      },
    });
    return this.documentService.prepForSend(request).pipe(
      whenTextComes(),
      map((path) => [path]),
    );
  }

  private get keptTexts(): KeptTexts {
    const { emailOptions, lastEmailOptions } = userPreferences;
    return this.isStored(lastEmailOptions.key) ? this.preferences.read(emailOptions) : nothing;
  }

  private isStored(key: string): boolean {
    return !!this.preferences.storedValue(key);
  }
}

function keyOf({ ids }: ChosenContent): string {
  return JSON.stringify(ids);
}

function createRequest(draft: EmailDraft, { ids }: ChosenContent): SubmitPackage {
  const request = new SubmitPackage({
    DocumentIds: ids.DocumentIds,
    PackageIds: ids.PackageIds,
    EmailOptions: draft.email,
    SendOptions: draft.copy,
    IncludeCoverPages: false,
  });
  // Nothing is submitted; an empty record would say otherwise.
  return Object.assign(request, { SubmissionData: null });
}
