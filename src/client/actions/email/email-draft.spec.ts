/*
 * Tests how an `EmailDraft` starts from the last e-mail, how it chooses between attachment and
 * link, and what it gives away for storage. The cases share one stored e-mail and one set of
 * choices about which texts to keep. The last case is about the copy options alone, which change
 * with the export type.
 */
import type { StoredEmail } from '@client/data/constants/user-preferences';
import { ExportType } from '@client/data/enums/document-enums';
import { chooseExportType } from '../sending/copy-options';
import { EmailDraft } from './email-draft';

const last: StoredEmail = {
  EmailOptions: { Addresses: 'a@b.test', Subject: 'Offer', Body: 'Hello', IsAttachment: true },
  SendOptions: { ExportType: ExportType.PDF, IncludeRedactions: true },
};
/**
 * The subject is the one text not kept, so each test that uses it can tell a kept text from a
 * dropped one.
 */
const kept = { optionsToAddress: true, optionsSubject: false, optionsBody: true };

describe('EmailDraft', () => {
  it('begins as the last e-mail did, with the texts that the user wants back', () => {
    const draft = new EmailDraft(true);
    draft.take(last, kept);

    expect(draft.email).toMatchObject({
      Addresses: 'a@b.test',
      Subject: '',
      Body: 'Hello',
      IsAttachment: true,
      IsLink: false,
    });
    expect(draft.copy).toMatchObject({ ExportType: ExportType.PDF, IncludeRedactions: true });
  });

  it('never attaches anything where the company forbids it', () => {
    const draft = new EmailDraft(false);
    // Checked after construction, after `take` with a stored e-mail that had an attachment, and
    // after the direct link was switched on and off, since each of these sets the flags anew.
    const expectLink = () =>
      expect(draft.email).toMatchObject({ IsAttachment: false, IsLink: true, IsDirectLink: false });
    expectLink();
    draft.take(last, kept);
    expectLink();
    draft.setDirectLink(true);
    draft.setDirectLink(false);
    expectLink();
  });

  it('stores no password and no text that is not to be kept, and loses neither', () => {
    const draft = new EmailDraft(true);
    Object.assign(draft.email, { Subject: 'Offer', CompressedFilePassword: 'Elm5Chair!' });
    draft.copy.Password = 'Elm5Chair!';
    const stored = JSON.stringify(draft.toStored(kept));

    // The pattern also matches the names of the password fields, so the keys themselves must be
    // missing, not just their values. The two checks below prove that `toStored` works on copies
    // and leaves the draft as it was.
    expect(stored).not.toMatch(/Elm5Chair|Offer|Password/);
    expect(draft.email.Subject).toBe('Offer');
    expect(draft.copy.Password).toBe('Elm5Chair!');
  });

  it('says nothing about pages that the server does not draw', () => {
    const { copy } = new EmailDraft(true);
    // The options are set while TIFF is chosen, so that the later switch to `Signature` has
    // something to reset.
    chooseExportType(copy, ExportType.TIFF);
    Object.assign(copy, { PageSelection: '2', IncludeRedactions: true });
    chooseExportType(copy, ExportType.Signature);

    expect(copy).toMatchObject({ PageSelection: '', IncludeRedactions: false });
  });
});
