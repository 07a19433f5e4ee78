import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { AutoSelectFirstDocument } from '@client/data/constants/user-preferences';
import { ContextMenuType } from '@client/data/enums/action-enums';
import type { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { SearchRequest } from '@client/data/records/search-records';
import { appStrings } from '@client/strings/app-strings';
import type { ResultList } from './result-list';

/** What a list screen tells the grid or the tiles that show its results. */
export interface ResultsModel {
  /** The kind of list. */
  contextMenuType: ContextMenuType;
  columns: OxGridColumn[];
  /** The user preference that keeps the columns as the user arranges them in the grid. */
  columnsKey: string;
  list: ResultList;
  /** The request of a list in which nothing was searched yet. */
  createRequest(): SearchRequest;
}

/** What such a list is called. */
export function nameOf({ contextMenuType }: ResultsModel): string {
  switch (contextMenuType) {
    case ContextMenuType.Workflow:
      return appStrings.workflow;
    case ContextMenuType.ApprovalRequests:
      return appStrings.approvals;
    default:
      return appStrings.search;
  }
}

const autoSelections: Partial<Record<ContextMenuType, keyof AutoSelectFirstDocument>> = {
  [ContextMenuType.Retrieve]: 'autoSelectFirstDocRetrive',
  [ContextMenuType.Workflow]: 'autoSelectFirstDocWorkFlow',
  [ContextMenuType.ApprovalRequests]: 'autoSelectFirstDocApproval',
};

/** Whether the user wants the first row of such a list to be selected after each load. */
export function selectsFirstRow(
  preferences: UserPreferenceService,
  { contextMenuType }: ResultsModel,
): boolean {
  const member = autoSelections[contextMenuType];
  return !!member && preferences.read(userPreferences.autoSelectFirstDocument)[member];
}
