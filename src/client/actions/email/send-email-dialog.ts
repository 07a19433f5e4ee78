/*
 * Lets the user write an e-mail for the chosen content and hands it to `EmailService`. The service
 * owns the draft, so what was written outlives this dialog until it is sent or dropped. Recipients
 * exist twice, as chips and as the semicolon-joined `Addresses` of the draft, and each change of
 * the chips updates both. Sending first checks recipients, then content, then documents and pages;
 * the first check that fails stops it with one message. Only after that are the last values
 * written into the draft and the request started.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { findInput } from '@platform/components/base/component-focus';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { filterByText } from '@platform/kit/list/list-navigation';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { Utilities } from '@client/data/conversions/utilities';
import { UserFlags } from '@client/data/enums/entity-enums';
import { Notices } from '@client/data/notices';
import type { User } from '@client/data/records/session-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { askBeforeReload } from '@client/shell/ask-before-leaving';
import { IconButton } from '@client/shell/controls/icon-button';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import type { ChosenContent } from '../sending/chosen-content';
import { CopyForm } from '../sending/copy-form';
import type { EmailDraft } from './email-draft';
import { EmailService } from './email-service';
import { isAddress, readAddresses } from './read-addresses';

/** Accounts of the server itself, which read no e-mail. */
const serverAccount = UserFlags.BuiltIn + UserFlags.Proxy;

/** Sends the content in the model's data by e-mail. */
@Component({
  selector: 'app-send-email',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    CopyForm,
    IconButton,
    OxBaseSlidingPanelComponent,
    OxCheckBox,
    OxMultiSelect,
    OxSwitch,
    OxTextArea,
    OxTextBox,
  ],
  templateUrl: './send-email-dialog.html',
  styleUrls: ['../../shell/dialogs/action-dialog.scss', './send-email-dialog.scss'],
})
export class SendEmailDialog extends ActionDialog implements OnInit {
  protected override readonly commands = { send: () => this.send() };
  protected readonly strings = appStrings;
  private readonly emails = inject(EmailService);
  protected draft!: EmailDraft;
  /**
   * The chips. Joined by semicolons they are the draft's `Addresses`, so a draft that is opened
   * again can restore them.
   */
  protected recipients: readonly string[] = [];
  protected addressError = '';
  protected link = '';
  protected isCopied = false;
  protected readonly linkQuestion = new ServerQuestion();
  /**
   * Must stay above `users`: fields are initialized in order, and that one already reads the
   * store.
   */
  private readonly dataStore = inject(DataStoreService);
  private readonly notices = inject(Notices);
  /** The users' own names are their addresses. */
  private readonly users = (this.dataStore.peek<User[]>(DataStoreKeys.Users) ?? [])
    .filter(({ Flags }) => Flags !== serverAccount)
    .map(({ Username }) => Username);
  /** Those whose names hold the typed text. */
  protected shownUsers = this.users;
  private readonly recipientField = viewChild.required(OxMultiSelect);
  private readonly linkField = viewChild.required<OxTextBox>('linkField');

  constructor() {
    super();
    // Only a function is handed over, because `hasUnsentTexts` needs the draft, which `ngOnInit`
    // sets later.
    askBeforeReload(() => this.hasUnsentTexts);
  }

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'SendEmailDialog',
      configKey: 'app-send-email',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.draft = this.emails.openDraft(this.chosen);
    // A draft may come from an earlier opening or from stored preferences, so its joined text is
    // split into chips again.
    this.recipients = readAddresses(this.users, this.draft.email.Addresses);
    this.askBeforeCollapsing(appStrings.dropUnsentEmail, () => this.hasUnsentTexts);
  }

  /** What is on its way may still fail. */
  protected override dropInput(): void {
    // While the request runs the draft stays in the service, so that a failed e-mail can be opened
    // again as it was written. On success the service drops it itself.
    if (!this.isRunning) {
      this.emails.dropDraft(this.chosen);
    }
  }

  protected override get keepsMenu(): boolean {
    return true;
  }

  protected get chosen(): ChosenContent {
    return this.model.data as ChosenContent;
  }

  /**
   * Text in the recipient field that is no chip yet counts as unsent too. During sending this is
   * false, since the service then asks on its own behalf before the e-mail is dropped.
   */
  private get hasUnsentTexts(): boolean {
    return !this.isRunning && (this.draft.isWritten || !!this.recipientField().typedText);
  }

  protected filterUsers(text: string): void {
    this.shownUsers = filterByText(this.users, text, String);
  }

  /** A typed or pasted text may hold several addresses; each becomes a chip. */
  protected takeRecipients(texts: readonly string[]): void {
    this.recipients = readAddresses(this.users, ...texts);
    this.draft.email.Addresses = this.recipients.join(';');
    this.addressError = '';
  }

  /** Says at once when no document would go with the e-mail. */
  protected checkContent(): boolean {
    const { emailDirectLinkToViewInSolwick, emailSendContentTypeNotSelected } = appStrings;
    const { sendAsAttachment, sendLinkToZip } = appStrings;
    // The message is filled with the labels of the three choices, so it names the same options
    // that the form offers.
    if (this.draft.isEmpty) {
      this.refuse(
        Utilities.FormatString(
          emailSendContentTypeNotSelected,
          emailDirectLinkToViewInSolwick,
          sendLinkToZip,
          sendAsAttachment,
        ),
      );
    }
    return !this.draft.isEmpty;
  }

  protected createLink(): void {
    this.linkQuestion.ask(this.emails.createLink(this.draft, this.chosen)).subscribe((link) => {
      this.link = link;
      // The new link is not on the clipboard yet, even if the one before it was.
      this.isCopied = false;
    });
  }

  protected async copyLink(): Promise<void> {
    try {
      // Where the browser offers no clipboard object, this access throws inside the `try` as well,
      // so a missing clipboard and a refused one both end in selecting the link for copying by
      // hand.
      await navigator.clipboard.writeText(this.link);
      this.isCopied = true;
    } catch {
      // A page that came over plain HTTP has no clipboard.
      findInput(this.linkField())?.select();
      this.notices.warn(appStrings.copyByHand);
    }
  }

  private send(): void {
    const { copy, email } = this.draft;
    // What is typed counts, though it is no chip yet.
    const addresses = readAddresses(
      this.users,
      ...this.recipients,
      this.recipientField().typedText,
    );
    // An empty text means that nothing is wrong; it also removes the message of an earlier
    // attempt.
    this.addressError = this.checkAddresses(addresses);
    if (this.addressError) {
      // Whoever corrects it by mouse goes on typing, and must not press "Send" again by Enter.
      this.recipientField().setFocus();
      return;
    }
    // `checkChoice` is not reached when the content is empty, so the user gets one message at a
    // time.
    if (!this.checkContent() || !this.checkChoice()) {
      return;
    }
    // Both assignments must come before `send`, which reads the draft's e-mail as soon as it is
    // called, not when the request is subscribed to. Set later, the typed recipient and the
    // password would be missing from it.
    email.Addresses = addresses.join(';');
    email.CompressedFilePassword = copy.Password;
    this.run(this.emails.send(this.draft, this.chosen));
    // Stores the options for the next e-mail without waiting for this one, so they are kept even
    // if sending fails.
    this.emails.keep(this.draft);
  }

  /** What is wrong with the recipients: the server takes any text, and says that it was sent. */
  private checkAddresses(addresses: readonly string[]): string {
    // Capitals don't matter here, unlike in `readAddresses`: with a user "okafor", the text
    // "Okafor" is accepted. "bne" is neither a user nor an address, and is listed in the message.
    const isUser = (address: string) =>
      this.users.some((name) => name?.toLowerCase() === address.toLowerCase());
    const unknown = addresses.filter((address) => !isAddress(address) && !isUser(address));
    if (unknown.length) {
      return `${appStrings.invalidUserEmailAddress}: ${unknown.join(', ')}`;
    }
    return addresses.length ? '' : appStrings.emailAddressCannotBeEmpty;
  }

  /** Folders and inboxes travel only as copies, and pages must exist. */
  private checkChoice(): boolean {
    const { ids, isOpen } = this.chosen;
    // With one folder and no documents or packages, `hasLinks` is false and `hasCopies` is true:
    // the e-mail may go with attachments, but not with links alone.
    const hasLinks = ids.DocumentIds.length + ids.PackageIds.length > 0;
    const hasCopies = hasLinks || ids.FolderIds.length + ids.InboxIds.length > 0;
    if (!(this.draft.email.IsAttachment ? hasCopies : hasLinks)) {
      this.notices.warn(appStrings.mustSelectOneDocOrPackage);
      return false;
    }
    // A count that is missing or 0 means that the number of pages isn't known, and the comparison
    // is skipped.
    const pageCount = this.dataStore.peek<number>(DataStoreKeys.PageCount) ?? 0;
    // Only a single number is compared: "12" is refused for a document of 10 pages. A text like
    // "3-5" becomes NaN, which is never greater, and goes on to the server.
    if (isOpen && pageCount && Number(this.draft.copy.PageSelection) > pageCount) {
      this.refuse(appStrings.previewPageOutOfRange);
      return false;
    }
    return true;
  }

  private refuse(text: string): void {
    this.notices.fail(text);
  }
}
