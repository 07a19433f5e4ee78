import { map, pipe } from 'rxjs';
import type { MonoTypeOperatorFunction, OperatorFunction } from 'rxjs';
import { isRefused, textOf } from '@client/data/server/answers';
import { awaitOverride } from '@client/data/server/overridable-exception';
import { appStrings } from '@client/strings/app-strings';

/** Hands an answer on, and fails when the server has refused the change without saying why. */
export function assertAccepted<Answer>(answer: Answer): Answer {
  if (isRefused(answer)) {
    throw new Error(appStrings.workflowNotChanged);
  }
  return answer;
}

/**
 * Delivers the answer to what users want done, also when they have to insist on it: where the server
 * objects, they are asked, and nothing comes if they don't. A refusal is a failure.
 */
export function whenAccepted<Answer>(): MonoTypeOperatorFunction<Answer> {
  return pipe(awaitOverride<Answer>(), map(assertAccepted));
}

/** The same for a text, such as the path of a file. Without one, the action has failed. */
export function whenTextComes(
  failure = appStrings.errorHasOccurred,
): OperatorFunction<unknown, string> {
  return pipe(
    awaitOverride(),
    map((answer) => {
      const text = textOf(answer);
      if (!text) {
        throw new Error(failure);
      }
      return text;
    }),
  );
}
