import { sentText } from '@client/data/conversions/date-text';
import { appStrings } from '@client/strings/app-strings';

/**
 * What a caller receives when the server's result is false, 0, the empty text or null: the answer
 * still in its envelope, which an `if` would take for a yes.
 */
interface AnswerEnvelope {
  Result?: false | 0 | '' | null;
}

/** The result itself, taken out of its envelope where there is one. */
export function resultOf<T>(answer: T): T {
  return isEnvelope(answer) ? (answer.Result as T) : answer;
}

/** Whether the answer to a question is a yes. */
export function isTrue(answer: unknown): boolean {
  const result = resultOf(answer);
  return typeof result !== 'object' && Boolean(result);
}

/** Whether the server refused a change; operations without a result answer nothing, and succeed. */
export function isRefused(answer: unknown): boolean {
  return resultOf(answer) === false;
}

/** The answer to a question, which has failed when the server refuses it without saying why. */
export function requireAnswer<T>(answer: T): T {
  if (isRefused(answer)) {
    throw new Error(appStrings.errorHasOccurred);
  }
  return answer;
}

/** The text of an answer, empty when there is none. */
export function textOf(answer: unknown): string {
  const result = resultOf(answer);
  const isText = ['string', 'number'].includes(typeof result) || result instanceof Date;
  return isText ? sentText(result) : '';
}

function isEnvelope(answer: unknown): answer is AnswerEnvelope {
  return (
    typeof answer === 'object' &&
    answer !== null &&
    Object.hasOwn(answer, 'Result') &&
    !(answer as AnswerEnvelope).Result
  );
}
