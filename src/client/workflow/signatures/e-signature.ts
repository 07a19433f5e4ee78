/*
 * Turns the signature packages in the viewer's data into cards with dates, a status text and a
 * grid of recipients, and lets the user refresh, open, inspect or delete an envelope. What needs
 * the e-signature service goes through act(), which gets an authorisation from the provider model
 * before it runs the server call. Cards are not patched after an action: finish() reloads the
 * document instead, and the cards are built anew when the input changes.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { oxFormat } from '@platform/core/utils/text';
import { OxGrid } from '@platform/grid/grid';
import type { OxGridModel } from '@platform/grid/model/grid-model';
import { OxShellService } from '@platform/shell/shell-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { enumNameOf } from '@client/data/enums/enum-names';
import { SigEnvelopeStatus } from '@client/data/enums/workflow-enums';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import { Notices } from '@client/data/notices';
import { ESignService } from '@client/data/proxies/e-sign-service';
import type { ESignAuthData } from '@client/data/proxies/e-sign-service';
import type { SigPackage, SigRecipient } from '@client/data/records/signature-records';
import { textOf } from '@client/data/server/answers';
import { ServerChange } from '@client/data/server/server-requests';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { IconButton } from '@client/shell/controls/icon-button';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import type { PromptDialogBody } from '@client/shell/prompt-panel/prompt-dialog-body';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { appStrings, appText } from '@client/strings/app-strings';
import { OpenDocument } from '@client/viewer/open-document';
import { ESignatureProviderModel } from './e-signature-provider-model';
import { OutsidePageOpener } from './outside-page-opener';

/** Up to so many letters, a name leaves room for address and status in the narrowest panel. */
const shortName = 12;

/**
 * What is shown of one envelope, as finished texts, along with the record itself, which the
 * actions take as their argument.
 */
interface EnvelopeCard {
  envelope: SigPackage;
  createdOn: string;
  modifiedOn: string;
  status: string;
  isCompleted: boolean;
  recipients: OxGridModel;
}

/** The envelopes in which the open document was sent out for signature, and how far they are. */
@Component({
  selector: 'app-e-signature',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [IconButton, OxGrid],
  templateUrl: './e-signature.html',
  styleUrl: './e-signature.scss',
})
export class ESignature implements OnChanges {
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  protected readonly strings = appStrings;
  protected cards: EnvelopeCard[] = [];
  /** Also runs when the user has gone on to another document. */
  protected readonly change = new ServerChange();
  /** The envelope on which the user acted last. */
  protected chosenId?: string;
  private readonly document = inject(OpenDocument);
  private readonly eSignService = inject(ESignService);
  private readonly intl = inject(OxInternationalizationService);
  private readonly notices = inject(Notices);
  private readonly outsidePages = inject(OutsidePageOpener);
  private readonly provider = inject(ESignatureProviderModel);
  private readonly shell = inject(OxShellService);

  ngOnChanges(): void {
    // Built once for each change of the input rather than in a getter, which would create new grid
    // models at every check.
    this.cards = this.bulkViewerDataPackage()
      .getSigPackages()
      .map((envelope) => this.createCard(envelope));
  }

  /** Whether something is being done at the e-signature service, or waits for the way there. */
  protected get isBusy(): boolean {
    // The time in which the user signs in in the browser is not covered: the connection is there
    // by then, and the server call has not begun.
    return this.change.isBusy || this.provider.isConnecting;
  }

  /** Asks the e-signature service how far the envelope is. */
  protected refresh({ Id, ProviderId = '' }: SigPackage): void {
    // Taken before the sign-in and the call, which may last a while; finish() compares it with the
    // document that is open by then.
    const entityId = this.bulkViewerDataPackage().entityId();
    this.act(Id, (AuthData) =>
      this.eSignService.updateStatus({ ProviderIds: [ProviderId], AuthData: AuthData! }),
    ).subscribe((answer) => {
      // The text may come inside a Result or be the answer itself; both forms end up as one
      // message.
      const message = textOf((answer as { Result?: unknown } | null)?.Result ?? answer);
      // There is no new status to show yet, so the user gets a notice and the document is not
      // reloaded.
      if (message === AppConstants.GONE_OOP) {
        this.notices.show(appStrings.statusOnItsWay);
      } else {
        // Any other text is treated as a failure, and an empty one as success.
        this.finish(entityId, message);
      }
    });
  }

  /** Opens the envelope at the e-signature service. */
  protected view({ Id, ProviderId = '' }: SigPackage): void {
    // Opening an envelope changes nothing in the document, so finish() is not called here.
    this.act(Id, (AuthData) =>
      this.eSignService.createView({
        AuthData: AuthData!,
        EnvelopeId: ProviderId,
        NoCallback: true,
        CreateConsole: true,
      }),
    ).subscribe((answer) => {
      const address = textOf(answer);
      if (address) {
        this.outsidePages.open(address);
      }
    });
  }

  /**
   * Shows only what the record already holds, so it needs neither a sign-in nor a server call.
   */
  protected showDetails({ Exceptions, ProviderId }: SigPackage): void {
    const { advancedInformation, close, envelopeId, exception } = appStrings;
    const panel = new GenericDialogViewModel<PromptDialogBody>({
      title: advancedInformation,
      hideClose: true,
      dialogBody: {
        message: [`${envelopeId}: ${ProviderId}`],
        labelPrompt: Exceptions ? [`${exception}: ${Exceptions}`] : [],
      },
      buttons: [
        { id: 'close', labelText: close, oxOnClick: () => this.shell.collapseSlidingPanel() },
      ],
    });
    this.shell.showSlidePanel(PromptPanel, panel);
  }

  protected askToDelete({ Id = '', Name }: SigPackage): void {
    const entityId = this.bulkViewerDataPackage().entityId();
    const { deleteConfirm_T, deleteInDocuSign, sp_DeleteSigEnvelope } = appStrings;
    // Shared with the dialog: run() reads isChosen from this same object when it is called, so a
    // choice made there counts, not the false set here.
    const option = { labelText: deleteInDocuSign, isChosen: false };
    askToConfirm(this.shell, {
      title: sp_DeleteSigEnvelope,
      message: oxFormat(deleteConfirm_T, Name),
      option,
      run: () => {
        // The choice decides about the sign-in as well. Without it, act() passes null as AuthData
        // and the user is not sent to the sign-in page, though the service must still be set up
        // for the deletion to run.
        const { isChosen: DeleteInProvider } = option;
        // Only an answer of exactly true counts as success. Anything else is reported with its own
        // text, or with the general message if it has none.
        this.act(
          Id,
          (AuthData) =>
            this.eSignService.deleteEnvelope({ SigEnvelopeId: Id, DeleteInProvider, AuthData }),
          DeleteInProvider,
        ).subscribe((answer) =>
          this.finish(
            entityId,
            answer === true ? '' : textOf(answer) || appStrings.envelopeNotDeleted,
          ),
        );
      },
    });
  }

  private createCard(envelope: SigPackage): EnvelopeCard {
    const { CreatedOn, IsAncillary, ModifiedOn, Recipients, Status } = envelope;
    const status = statusText(Status);
    // For an ancillary envelope the label comes before the status, separated by a comma. An empty
    // status text is filtered out first, so that no comma is left hanging.
    return {
      envelope,
      createdOn: this.intl.formatDate(CreatedOn, 'g'),
      modifiedOn: this.intl.formatDate(ModifiedOn, 'g'),
      status: IsAncillary ? [appStrings.ancillary, status].filter(Boolean).join(', ') : status,
      isCompleted: FlagUtils.hasFlag(Status, SigEnvelopeStatus.Completed),
      recipients: createRecipients(Recipients),
    };
  }

  /** Does something at the e-signature service, once the user has signed in there. */
  private act<T>(
    envelopeId: string | undefined,
    operation: (authData: ESignAuthData | null) => Observable<T>,
    needsSignIn = true,
  ): Observable<T> {
    // Set before the sign-in and not reset afterwards, so it already names the envelope while the
    // provider is still connecting.
    this.chosenId = envelopeId;
    // Nothing starts until the caller subscribes. The provider emits at most once, so the
    // operation runs at most once. If no service is set up, or a later authorize() takes over
    // during the sign-in, it does not run at all and the subscriber gets no answer.
    return this.provider
      .authorize(needsSignIn)
      .pipe(switchMap((authData) => this.change.run(operation(authData))));
  }

  /** Shows what has changed, unless the user has gone on to another document. */
  private finish(entityId: string | null, failure: string): void {
    // Reloads after a failure too, as long as the same document is open. The message below appears
    // in either case, since the user should hear of a failure even after moving on.
    if (this.document.package?.entityId() === entityId) {
      this.document.reload();
    }
    if (failure) {
      this.notices.fail(failure);
    }
  }
}

function statusText(status: SigEnvelopeStatus | undefined): string {
  // The key is a prefix with the name of the status, so a new status needs a text of its own;
  // without one it shows as empty.
  return appText(`sgSt_${enumNameOf(SigEnvelopeStatus, status)}`) ?? '';
}

/**
 * The name column fits its content only if every name is short enough. Names of 5 and 12 letters
 * keep that on, while a single one of 13 turns it off for the whole column. Missing names count as
 * short, and so does an empty list.
 */
function createRecipients(recipients: readonly SigRecipient[]): OxGridModel {
  return {
    labelText: appStrings.recipients,
    scrollable: 'none',
    sortable: false,
    selectable: false,
    // Where room is short, a long name or an address rather than the status is cut off.
    columns: [
      {
        field: 'Name',
        title: appStrings.name,
        autoSize: recipients.every(({ Name }) => !Name || Name.length <= shortName),
        leastWidth: 80,
      },
      { field: 'Email', title: appStrings.email, leastWidth: 60 },
      { field: 'Status', title: appStrings.status, autoSize: true },
    ],
    data: recipients.map(({ Email, Name, Status }) => ({
      Name,
      Email,
      Status: statusText(Status),
    })),
  };
}
