import { HttpErrorResponse } from '@angular/common/http';

/** Statuses of a gateway that has passed the request on, perhaps, and has no answer to give back. */
const answerLostCodes = [502, 504];

/**
 * Whether a request got no answer at all. Its status is 0, but so may be that of an error which the
 * server has told: only the browser's own errors speak of a lost connection.
 */
export function isUnanswered(failure: unknown): boolean {
  const { status, error } = (failure ?? {}) as Partial<HttpErrorResponse>;
  return (
    status === 0 &&
    (!error ||
      error instanceof Event ||
      error instanceof TypeError ||
      error instanceof DOMException)
  );
}

/** Whether the server may have done the work of a failed call, and only its answer was lost. */
export function mayHaveRun(failure: unknown): boolean {
  return (
    isUnanswered(failure) ||
    (failure instanceof HttpErrorResponse && answerLostCodes.includes(failure.status))
  );
}
