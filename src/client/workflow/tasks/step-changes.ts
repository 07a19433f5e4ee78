import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Subject,
  catchError,
  defer,
  finalize,
  first,
  map,
  switchMap,
  takeUntil,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxSessionScope } from '@platform/session/session-scope';
import { RetrieveEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { serverErrorOf } from '@client/data/log/failure-text';
import type { Failure } from '@client/data/log/failure-text';
import { Notices } from '@client/data/notices';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { Sent } from '@client/data/records/record';
import type { WFDocument } from '@client/data/records/workflow-records';
import { resultOf } from '@client/data/server/answers';
import { OverridableException, awaitOverride } from '@client/data/server/overridable-exception';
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
  /** Ends what waits for its turn: it would go out in the name of the next user. */
  private readonly userChange = new Subject<void>();
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly workflowService = inject(WorkflowService);

  constructor() {
    inject(OxSessionScope).onUserChange(() => this.userChange.next());
  }

  isRunning({ Id }: WFDocument): boolean {
    return this.running.has(Id);
  }

  /**
   * Makes a change once an earlier one has ended, and delivers its answer, also when the user has to insist
   * on it. When the document stands elsewhere than the user has seen, nothing is sent, and the user is told.
   */
  make<T>(change: Observable<T>, seen: WFDocument): Observable<T> {
    return this.attempt(change, seen).pipe(
      awaitOverride(),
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
          takeUntil(this.userChange),
          switchMap(() => this.attempt(change, seen)),
        );
      }
      this.running.add(id);
      return this.findCurrent(seen).pipe(
        switchMap((current) => {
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

  /** The document as it stands now; nothing if it has left its workflow. */
  private findCurrent({ Id, VersionId }: WFDocument): Observable<Sent<WFDocument> | undefined> {
    const { workflowService } = this;
    return workflowService.getWFDocumentData(Id!).pipe(
      map((answer) => resultOf(answer)?.WFDocument),
      catchError((failure: Failure) => {
        if (!VersionId || !serverErrorOf(failure)?.Message) {
          throw failure;
        }
        // The server may know the id no longer.
        return workflowService.GetWFDocumentByVersion(VersionId).pipe(
          map((answer) => {
            if (resultOf(answer)?.Id === Id) {
              throw failure;
            }
            return undefined;
          }),
        );
      }),
    );
  }

  private end(id: string): void {
    this.running.delete(id);
    this.ended.next(id);
    // The way back leads to a list that may show the step.
    this.events.broadcast(RetrieveEvents.RefreshGridResult);
  }
}
