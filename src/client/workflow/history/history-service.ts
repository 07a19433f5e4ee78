import { Injectable, inject } from '@angular/core';
import { map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { HistorySortOrder, HistoryTab } from '@client/data/constants/user-preferences';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { ChatRequest } from '@client/data/proxies/workflow-service';
import type { Approval } from '@client/data/records/approval-records';
import { textOf } from '@client/data/server/answers';
import type { ViewerDataModel } from '@client/data/viewer-data-model';

/** What was written and decided while a document went through its workflow, in the user's order. */
@Injectable({ providedIn: 'root' })
export class HistoryService {
  private readonly preferences = inject(UserPreferenceService);
  private readonly workflowService = inject(WorkflowService);

  /** What one tab of the history tells of the chat, as HTML; empty outside of workflows. */
  getChat(data: ViewerDataModel, tab: HistoryTab): Observable<string> {
    return this.ask(data, tab, this.readOrder('Newest To Oldest'));
  }

  /** The same in the form for spreadsheets. */
  getChatForDownload(data: ViewerDataModel, tab: HistoryTab): Observable<string> {
    return this.ask(data, tab, this.readOrder('Oldest To Newest'), { IsHistoryDownload: true });
  }

  /** Adds a comment. The answer is the chat as the tab of the history that was chosen last shows it. */
  addToChat(data: ViewerDataModel, Message: string): Observable<string> {
    const tab = this.preferences.read(userPreferences.historyTab);
    const request = createRequest(data, tab, this.readOrder('Newest To Oldest'));
    return this.workflowService.addToChat({ ...request, Message });
  }

  /** Puts the document's own approvals in order, which they keep. */
  sortApprovals(data: ViewerDataModel, orderIfUnset: HistorySortOrder): Approval[] {
    const approvals = data.getEntity().Approvals;
    approvals.sort((one, other) => Number(one.CreatedOn ?? 0) - Number(other.CreatedOn ?? 0));
    return this.readOrder(orderIfUnset) === 'Newest To Oldest' ? approvals.reverse() : approvals;
  }

  private readOrder(orderIfUnset: HistorySortOrder): HistorySortOrder {
    return this.preferences.read(userPreferences.historySortOrder, orderIfUnset);
  }

  private ask(
    data: ViewerDataModel,
    tab: HistoryTab,
    order: HistorySortOrder,
    options?: { IsHistoryDownload: true },
  ): Observable<string> {
    const request = createRequest(data, tab, order);
    return request.WFDocumentId
      ? this.workflowService.GetFormattedChat({ ...request, ...options }).pipe(map(textOf))
      : of('');
  }
}

function createRequest(
  data: ViewerDataModel,
  tab: HistoryTab,
  HistorySortOrder: HistorySortOrder,
): ChatRequest {
  return {
    WFDocumentId: data.getWFDocument().Id!,
    IncludeUserChat: tab === 'Comments' || tab === 'All',
    IncludeSystemChat: tab === 'System' || tab === 'All',
    HistorySortOrder,
  };
}
