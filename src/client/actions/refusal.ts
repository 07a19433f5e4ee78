import { isRefused, textOf } from '@client/data/server/answers';
import { appStrings } from '@client/strings/app-strings';

/** Hands an answer on, and fails when the server has refused the change without saying why. */
export function assertAccepted<Answer>(answer: Answer): Answer {
  if (isRefused(answer)) {
    throw new Error(appStrings.workflowNotChanged);
  }
  return answer;
}

/** The text that a change was to deliver, such as the path of a file. Without one, it has failed. */
export function requireText(answer: unknown, failure = appStrings.errorHasOccurred): string {
  const text = textOf(answer);
  if (!text) {
    throw new Error(failure);
  }
  return text;
}
