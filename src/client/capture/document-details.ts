import { newGuid } from '@platform/core/utils/guid';
import { CreateAsOption } from '@client/data/enums/capture-enums';
import { DocumentUploadArgs } from '@client/data/records/upload-records';
import type { Sent } from '@client/data/records/record';
import type { CapturedFile, SentDocument } from './capture-records';

/**
 * The document that files go out as. After a failure, the same files are the same document again, so that
 * the server never has it twice.
 */
export function documentOf(files: readonly CapturedFile[]): SentDocument {
  const last = files.find(({ document }) => document)?.document;
  if (last?.files.length === files.length && files.every((file) => file.document === last)) {
    return last;
  }
  const former = last?.lostDetails ? last : last?.former;
  const document = { id: newGuid(), files, former };
  files.forEach((file) => (file.document = document));
  return document;
}

/**
 * What users have changed in the details between two attempts to send them, as far as the server's record
 * of the document shows it.
 */
export function changesBetween(before: string, after: string): Partial<DocumentUploadArgs> {
  const former: Partial<DocumentUploadArgs> = JSON.parse(before);
  const latest: typeof former = JSON.parse(after);
  const { ContentTypeId, IsDraft, Keywords, Title } = latest;
  const { InboxId, SecurityClassId, WorkflowId } = latest;
  const shown = Object.entries({ ContentTypeId, IsDraft, Keywords, Title });
  // Where one of these is left empty, the server takes what the content type has for it.
  const chosen = Object.entries({ InboxId, SecurityClassId, WorkflowId }).filter(([, id]) => id);
  return Object.fromEntries(
    [...shown, ...chosen].filter(([name, value]) => value !== former[name as keyof typeof former]),
  );
}

/** What the server is told of a new document, as it is sent. */
export function writeDetails(details: Sent<DocumentUploadArgs>, createAs: CreateAsOption): string {
  return JSON.stringify(
    new DocumentUploadArgs({
      Pages: 1,
      MessageId: '',
      IsDraft: createAs === CreateAsOption.Draft,
      ScanOrder: 1,
      PendingImport: false,
      CustomFields: null,
      ...details,
    }),
  );
}
