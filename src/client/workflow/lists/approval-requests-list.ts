/*
 * Feeds the shared result list with approval requests: the base class hands a request to load, and
 * the workflow service answers it. One instance serves the whole application, so what it holds
 * outlives the screen that shows it.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import type { SearchRequest } from '@client/data/records/search-records';
import { ResultList } from '@client/shell/results/result-list';

/** The documents and packages whose approval the user is asked for. */
@Injectable({ providedIn: 'root' })
export class ApprovalRequestsList extends ResultList {
  private readonly workflowService = inject(WorkflowService);

  /** Those that are here. */
  override get count(): number {
    // Taken from the rows at each read, so it needs no update when they change.
    return this.rows.length;
  }

  protected override load(request: SearchRequest): Observable<ListAnswer> {
    return this.workflowService.getApprovalRequestItems(request);
  }
}
