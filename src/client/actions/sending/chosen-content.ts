import { AppConstants } from '@client/data/constants/app-constants';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import type { PrepForSendPackage } from '@client/data/records/send-records';
import { firstValueOfField } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { selectionOf } from '../selection';

/** What is to leave the server, and what there is of it. */
export interface ChosenContent {
  /** The ids, each list in the order of the selection. */
  ids: Pick<
    PrepForSendPackage,
    'DocumentIds' | 'VersionIds' | 'InboxIds' | 'FolderIds' | 'PackageIds'
  >;
  hasSignedCopy: boolean;
  /** Whether pages can be chosen: the numbers mean something else in each document. */
  isSingle: boolean;
  /** Whether it is what the viewer shows. */
  isOpen: boolean;
}

export function contentOfRows(rows: readonly ResultRow[]): ChosenContent {
  const { documentIds, folderIds, inboxIds, packageIds } = selectionOf(rows);
  return {
    ids: {
      DocumentIds: [...documentIds],
      VersionIds: rows.map(
        (row) => (firstValueOfField(row, AppConstants.VERSIONID) as string | undefined) ?? null,
      ),
      InboxIds: [...inboxIds],
      FolderIds: [...folderIds],
      PackageIds: [...packageIds],
    },
    hasSignedCopy: rows.some((row) =>
      BoolUtils.convertToBool(firstValueOfField(row, AppConstants.DF_SIG_SIGNED)),
    ),
    isSingle: rows.length === 1,
    isOpen: false,
  };
}

export function contentOfViewer(data: ViewerDataModel): ChosenContent {
  const ids: ChosenContent['ids'] = {
    DocumentIds: [],
    VersionIds: [],
    InboxIds: [],
    FolderIds: [],
    PackageIds: [],
  };
  if (data.isPackageGetPackage()) {
    ids.PackageIds = [data.packageId()!];
  } else {
    ids.DocumentIds = [data.documentId()!];
    ids.VersionIds = [data.versionId()!];
  }
  const hasSignedCopy = !data.isPackageGetPackage() && data.getSigPackages().length > 0;
  return { ids, hasSignedCopy, isSingle: true, isOpen: true };
}
