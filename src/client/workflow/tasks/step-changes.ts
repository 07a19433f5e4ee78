import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Subject,
  catchError,
  defer,
  finalize,
  first,
  map,
  of,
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
import { WFDocumentDataPackage } from '@client/data/records/workflow-records';
import type { WFDocument } from '@client/data/records/workflow-records';
import { resultOf } from '@client/data/server/answers';
import { OverridableException, awaitOverride } from '@client/data/server/overridable-exception';
import { appStrings } from '@client/strings/app-strings';

/** What tells one stay of a document in its workflow from the next; some servers leave out the action. */
const place = ['Id', 'State', 'CurrentStepId', 'CurrentActionId', 'AssigneeId'] as const;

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
   * For a change that needn't have to do with a step, `matters` says whether it does, by where the document
   * stands now.
   */
  make<T>(
    change: Observable<T>,
    seen: WFDocument,
    matters: (present: WFDocumentDataPackage) => boolean = () => true,
  ): Observable<T> {
    return this.attempt(change, seen, matters).pipe(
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

  private attempt<T>(
    change: Observable<T>,
    seen: WFDocument,
    matters: (present: WFDocumentDataPackage) => boolean,
  ): Observable<T> {
    const id = seen.Id!;
    return defer(() => {
      if (this.running.has(id)) {
        return this.ended.pipe(
          first((other) => other === id),
          takeUntil(this.userChange),
          switchMap(() => this.attempt(change, seen, matters)),
        );
      }
      this.running.add(id);
      return this.findPresent(seen).pipe(
        switchMap((present) => {
          const { WFDocument: now } = present;
          const hasMoved = place.some((field) => (now[field] ?? '') !== (seen[field] ?? ''));
          if (hasMoved && matters(present)) {
            throw new StepLeftError(appStrings.workflowChanged);
          }
          return change;
        }),
        catchError((failure: { error?: unknown }) => {
          if (failure.error instanceof OverridableException) {
            // Until the user insists, the document may move on.
            failure.error.guard = (resending) => this.attempt(resending, seen, matters);
          }
          throw failure;
        }),
        finalize(() => this.end(id)),
      );
    });
  }

  /** The document as it stands now, be it in another workflow; empty if it is in none. */
  private findPresent({ Id, VersionId }: WFDocument): Observable<WFDocumentDataPackage> {
    const { workflowService } = this;
    const find = (id: string) =>
      workflowService
        .getWFDocumentData(id)
        .pipe(map((answer) => new WFDocumentDataPackage(resultOf(answer))));
    return find(Id!).pipe(
      catchError((failure: Failure) => {
        if (!VersionId || !serverErrorOf(failure)?.Message) {
          throw failure;
        }
        // The server may know the id no longer.
        return workflowService.GetWFDocumentByVersion(VersionId).pipe(
          switchMap((answer) => {
            const id = resultOf(answer)?.Id;
            if (id === Id) {
              throw failure;
            }
            return id ? find(id) : of(new WFDocumentDataPackage());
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
