import { defaultIfEmpty, isObservable, take } from 'rxjs';
import { processOxPromise } from '@platform/core/utils/streams';
import type { OxPromise } from '@platform/core/utils/streams';
import { isCancelObject } from '@platform/core/utils/types';
import { logFailure } from '../log-failure';

/** What a handler says to a proposed change, at once or later: false refuses it. */
export type OxAnswer = OxPromise<unknown>;

/**
 * Asks for an answer and hands on its value, exactly once: false when it throws, fails or is the
 * cancel object. A plain answer is handed on before this returns.
 */
export function whenAnswered(ask: () => OxAnswer, done: (answer: unknown) => void): void {
  let answer: OxAnswer;
  try {
    answer = ask();
  } catch (error) {
    logFailure('A change was refused because its handler or action failed.', error);
    done(false);
    return;
  }
  processOxPromise(
    // A stream that ends without a word has nothing against the change.
    isObservable(answer) ? answer.pipe(take(1), defaultIfEmpty(undefined)) : answer,
    (value) => done(isCancelObject(value) ? false : value),
    (error) => {
      logFailure('A change was refused because its handler or action failed.', error);
      done(false);
    },
  );
}
