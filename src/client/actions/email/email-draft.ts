import type { StoredEmail } from '@client/data/constants/user-preferences';
import { ExportType } from '@client/data/enums/document-enums';
import { AuditAction } from '@client/data/enums/entity-enums';
import { EmailOptions } from '@client/data/records/send-records';
import { chooseExportType, createCopyOptions } from '../sending/copy-options';

/** Which texts of an e-mail the user wants to find again in the next one. */
export interface KeptTexts {
  optionsToAddress: boolean;
  optionsSubject: boolean;
  optionsBody: boolean;
}

/** An e-mail that is being written, and the form in which documents go with it. */
export class EmailDraft {
  readonly email = new EmailOptions({
    Addresses: '',
    Subject: '',
    Body: '',
    IsDirectLink: false,
    SendDecompressed: false,
    LanguageCulture: 'en-US',
  });
  readonly copy = createCopyOptions(AuditAction.Emailed);
  /** The texts before the user has changed any. */
  private firstTexts = this.texts;

  /** Some companies send no attachments, but links to them. */
  constructor(readonly mayAttach: boolean) {
    this.sendContent();
  }

  /** Whether the e-mail would go without any document. */
  get isEmpty(): boolean {
    const { IsAttachment, IsDirectLink, IsLink } = this.email;
    return !IsAttachment && !IsDirectLink && !IsLink;
  }

  /** Whether the user would miss something of it. */
  get isWritten(): boolean {
    return this.texts !== this.firstTexts;
  }

  private get texts(): string {
    const { Addresses, Body, Subject } = this.email;
    return JSON.stringify([Addresses, Subject, Body]);
  }

  /** Lets a link lead to the documents themselves, in place of a copy of them. */
  setDirectLink(isOn: boolean): void {
    const { copy, email } = this;
    email.IsDirectLink = isOn;
    if (isOn) {
      chooseExportType(copy, ExportType.Native);
      Object.assign(email, { IsAttachment: false, IsLink: false, SendDecompressed: false });
    } else {
      this.sendContent();
    }
  }

  /** Begins as the last e-mail did. */
  take({ EmailOptions: last = {}, SendOptions = {} }: StoredEmail, kept: KeptTexts): void {
    const { copy, email } = this;
    email.Addresses = (kept.optionsToAddress && last.Addresses) || '';
    email.Subject = (kept.optionsSubject && last.Subject) || '';
    email.Body = (kept.optionsBody && last.Body) || '';
    this.firstTexts = this.texts;
    if (last.IsDirectLink) {
      this.setDirectLink(true);
      return;
    }
    email.IsAttachment = this.mayAttach && !!last.IsAttachment;
    email.IsLink = !!last.IsLink || !this.mayAttach;
    email.SendDecompressed = !!last.SendDecompressed;
    const { CombineOutput, IncludeAnnotations, IncludeRedactions } = SendOptions;
    Object.assign(copy, {
      CombineOutput,
      IncludeAnnotations,
      IncludeRedactions,
      RememberSettingsChecked: SendOptions.RememberSettingsChecked,
    });
    chooseExportType(copy, SendOptions.ExportType ?? ExportType.Native);
  }

  /** What is kept for the next e-mail; the draft stays as it is. */
  toStored(kept: KeptTexts): StoredEmail {
    const { CompressedFilePassword: _, ...email } = this.email;
    const { Password: __, ...SendOptions } = this.copy;
    return {
      EmailOptions: {
        ...email,
        Addresses: kept.optionsToAddress ? email.Addresses : '',
        Subject: kept.optionsSubject ? email.Subject : '',
        Body: kept.optionsBody ? email.Body : '',
      },
      SendOptions,
    };
  }

  /** Lets the password of the archive be typed anew. */
  forgetPassword(): void {
    this.email.CompressedFilePassword = undefined;
    this.copy.Password = undefined;
  }

  private sendContent(): void {
    this.email.IsAttachment = this.mayAttach;
    this.email.IsLink = !this.mayAttach;
  }
}
