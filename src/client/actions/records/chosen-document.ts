import { AppConstants } from '@client/data/constants/app-constants';
import { EntityType } from '@client/data/enums/entity-enums';
import { firstValueOfField, typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import type { ViewerDataModel } from '@client/data/viewer-data-model';

/** A document with what the server needs to change it. */
export interface ChosenDocument {
  DocumentId: string;
  VersionId: string;
  /** The change stamp of the document as it was loaded. */
  ModifiedTicks: unknown;
}

/** The documents among the rows, in their order. */
export function documentsOf(rows: readonly ResultRow[]): ChosenDocument[] {
  return rows
    .filter((row) => typeOf(row) === EntityType.Document)
    .map((row) => ({
      DocumentId: row.Id,
      VersionId: firstValueOfField(row, AppConstants.VERSIONID) as string,
      ModifiedTicks: firstValueOfField(row, AppConstants.DF_MODIFIED_TICKS),
    }));
}

export function openDocumentOf(data: ViewerDataModel): ChosenDocument {
  return {
    DocumentId: data.documentId()!,
    VersionId: data.versionId()!,
    ModifiedTicks: data.getModifiedTicks(),
  };
}
