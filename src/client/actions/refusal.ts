import { isRefused } from '@client/data/server/answers';
import { appStrings } from '@client/strings/app-strings';

/** Hands an answer on, and fails when the server has refused the change without saying why. */
export function assertAccepted<Answer>(answer: Answer): Answer {
  if (isRefused(answer)) {
    throw new Error(appStrings.workflowNotChanged);
  }
  return answer;
}
