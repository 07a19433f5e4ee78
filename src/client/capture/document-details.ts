import { CreateAsOption } from '@client/data/enums/capture-enums';
import { DocumentUploadArgs } from '@client/data/records/upload-records';
import type { Sent } from '@client/data/records/record';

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
