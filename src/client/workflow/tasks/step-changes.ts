import { Injectable, inject } from '@angular/core';
import { EMPTY, Subject, catchError, defer, finalize, first, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { RetrieveEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { WFDocument } from '@client/data/records/workflow-records';
import { resultOf } from '@client/data/server/answers';
import { OverridableException } from '@client/data/server/overridable-exception';
import { appStrings } from '@client/strings/app-strings';

/** What tells one stay of a document in its workflow from the next; some servers leave out the action. */
const place = ['State', 'CurrentStepId', 'CurrentActionId', 'AssigneeId'] as const;

/** The document no longer stands where its user has seen it. */
class StepLeftError extends Error {}

/**
 * Makes the changes that users want at a step of a workflow, and at no other. The server would take
 * them for whatever step the document has reached by then, so it is asked for that first.
 */
@Injectable({ providedIn: 'root' })
export class StepChanges {
  /**
   * Brings the id, within its workflow, of each document whose change has ended, well or not: whoever
   * shows it must load it anew.
   */
  readonly ended = new Subject<string>();
  /** The documents that are being changed. Their users may go to other screens and come back. */
  private readonly running = new Set<string | undefined>();
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly workflowService = inject(WorkflowService);

  isRunning({ Id }: WFDocument): boolean {
    return this.running.has(Id);
  }

  /**
   * Makes a change once an earlier one has ended, and delivers its answer. When the document stands
   * elsewhere than the user has seen, nothing is sent, and the user is told.
   */
  make<T>(change: Observable<T>, seen: WFDocument): Observable<T> {
    return this.attempt(change, seen).pipe(
      catchError((failure: unknown) => {
        if (failure instanceof StepLeftError) {
          this.notices.show(failure.message, OxToastType.Warning);
          return EMPTY;
        }
        throw failure;
      }),
    );
  }

  private attempt<T>(change: Observable<T>, seen: WFDocument): Observable<T> {
    const id = seen.Id!;
    return defer(() => {
      if (this.running.has(id)) {
        return this.ended.pipe(
          first((other) => other === id),
          switchMap(() => this.attempt(change, seen)),
        );
      }
      this.running.add(id);
      return this.workflowService.getWFDocumentData(id).pipe(
        switchMap((answer) => {
          const current = resultOf(answer)?.WFDocument;
          if (!current || place.some((field) => (current[field] ?? '') !== (seen[field] ?? ''))) {
            throw new StepLeftError(appStrings.workflowChanged);
          }
          return change;
        }),
        catchError((failure: { error?: unknown }) => {
          if (failure.error instanceof OverridableException) {
            // Until the user insists, the document may move on.
            failure.error.guard = (resending) => this.attempt(resending, seen);
          }
          throw failure;
        }),
        finalize(() => this.end(id)),
      );
    });
  }

  private end(id: string): void {
    this.running.delete(id);
    this.ended.next(id);
    // The way back leads to a list that may show the step.
    this.events.broadcast(RetrieveEvents.RefreshGridResult);
  }
}
