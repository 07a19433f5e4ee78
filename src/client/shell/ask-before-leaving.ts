import { DestroyRef, ErrorHandler, Injectable, inject } from '@angular/core';
import { catchError, concatMap, delay, every, first, from, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxRoutingActivity } from '@platform/session/routing-activity';
import type { OxRoutingArguments } from '@platform/session/routing-activity';
import { OxSessionScope } from '@platform/session/session-scope';
import { appStrings } from '@client/strings/app-strings';
import { askToDrop } from './dialogs/ask-to-drop';
import { UnsentWork } from './unsent-work';

/** What a service holds that exists only on the device until the server has it. */
export interface Unsent {
  /** Whether anything would be lost now. */
  exists(): boolean;
  /** What the user is asked before it is dropped; once for all that ask the same. */
  question?(): string;
  /** Forgets all of it, and ends what is on its way. */
  drop(): void;
}

/** Asks all that there is to ask, one question after the other, until the user stays. */
@Injectable({ providedIn: 'root' })
class LeavingQuestions {
  readonly screens = new Set<(isLogOut: boolean) => Observable<boolean>>();
  readonly unsent = new Set<Unsent>();
  private readonly dialogs = inject(OxDialogService);

  constructor() {
    const errorHandler = inject(ErrorHandler);
    inject(OxRoutingActivity).registerHandler(
      OxActivityPhase.onAfterActivity,
      ({ isLogOut = false }: OxRoutingArguments) =>
        this.ask(Boolean(isLogOut)).pipe(
          catchError((failure: unknown) => {
            errorHandler.handleError(failure);
            return of(false);
          }),
          map((isAllowed) => (isAllowed ? undefined : OxCancelObject.CancelObject)),
        ),
    );
  }

  /** Screens save or give up edits at once, and so come last; unsent things go when the user goes. */
  private ask(isLogOut: boolean): Observable<boolean> {
    const unsent = isLogOut ? [...this.unsent] : [];
    const texts = new Set(unsent.map(questionOf));
    const questions = [
      ...Array.from(texts, (text) => () => this.mayDrop(text)),
      ...Array.from(this.screens, (mayLeave) => () => mayLeave(isLogOut)),
    ];
    return from(questions).pipe(
      concatMap((question) => question().pipe(first(null, false))),
      every(Boolean),
      tap((isAllowed) => isAllowed && unsent.forEach((held) => held.drop())),
    );
  }

  private mayDrop(question: string): Observable<boolean> {
    const isAnyThere = [...this.unsent].some(
      (held) => questionOf(held) === question && held.exists(),
    );
    // The next question notes the focus, which must have come back from this one.
    return isAnyThere ? askToDrop(this.dialogs, question).pipe(delay(0)) : of(true);
  }
}

function questionOf({ question }: Unsent): string {
  return question ? question() : appStrings.dropUnsentTexts;
}

/**
 * Lets a screen say whether the user may go to another screen or document, or log out. The user stays
 * when the question fails or ends without an answer. Call this while the screen is created.
 */
export function askBeforeLeaving(mayLeave: (isLogOut: boolean) => Observable<boolean>): void {
  const { screens } = inject(LeavingQuestions);
  screens.add(mayLeave);
  inject(DestroyRef).onDestroy(() => screens.delete(mayLeave));
}

/**
 * Has the user asked before a log-out or a reload drops something. What is left when another user comes
 * is dropped without a question. Call this while a service is created.
 */
export function askBeforeDropping(unsent: Unsent): void {
  inject(LeavingQuestions).unsent.add(unsent);
  inject(OxSessionScope).onUserChange(() => unsent.drop());
  askBeforeReload(() => unsent.exists());
}

/** Asks all of them. The arguments tell of the change of the screen, or `isLogOut`. */
export function mayLeave(
  routing: OxRoutingActivity,
  args: OxRoutingArguments,
): Observable<boolean> {
  return routing
    .onDeactivate(args)
    .pipe(map((results) => args.canDeactivate !== false && !routing.activityCancelled(results)));
}

/**
 * Lets the browser ask before the page is closed or loaded anew, while something would be lost. Call
 * this while the component or service is created.
 */
export function askBeforeReload(hasUnsent: () => boolean): void {
  inject(DestroyRef).onDestroy(inject(UnsentWork).add(hasUnsent));
}
