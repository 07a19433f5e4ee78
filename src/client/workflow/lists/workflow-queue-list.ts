import { Injectable, inject } from '@angular/core';
import { map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import type { SearchRequest } from '@client/data/records/search-records';
import { resultOf } from '@client/data/server/answers';
import { ResultList } from '@client/shell/results/result-list';

/** Asks for the items of a user's queue and of a workflow; for all when none is named. */
export interface QueueRequest extends SearchRequest {
  UserId?: string;
  WorkflowId?: string;
  /** Whether to leave out what waits for a group of the user. */
  ExcludeGroups?: boolean;
}

/** The workflow items that wait for somebody. */
@Injectable({ providedIn: 'root' })
export class WorkflowQueueList extends ResultList<QueueRequest> {
  private readonly workflowService = inject(WorkflowService);

  protected override load(request: QueueRequest): Observable<ListAnswer> {
    return this.isWorkflowKnown(request).pipe(
      switchMap((isKnown) => {
        if (!isKnown) {
          request.WorkflowId = undefined;
        }
        return this.workflowService.getWorkflowItems(request);
      }),
    );
  }

  /** The user may have chosen the workflow long ago. */
  private isWorkflowKnown({ WorkflowId }: QueueRequest): Observable<boolean> {
    return WorkflowId
      ? this.workflowService
          .getSlim()
          .pipe(map((answer) => !!resultOf(answer)?.some(({ Id }) => Id === WorkflowId)))
      : of(true);
  }
}
