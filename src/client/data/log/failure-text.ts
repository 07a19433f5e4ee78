import { HttpStatusCode } from '@angular/common/http';
import { redactText } from '@platform/core/log/redactor';
import { isLostPart } from '@platform/core/new-version';
import { OxOutageAbandonedError } from '@platform/session/rest/connectivity-service';
import { isUnanswered } from '@platform/session/rest/lost-answer';
import { OverridableException } from '@client/data/server/overridable-exception';
import type { ServerError } from '@client/data/server/server-error';
import { appStrings } from '@client/strings/app-strings';

/** The fields by which failures of all kinds are understood. */
export interface Failure extends ServerError {
  /** The server's record, or what the client made of it. */
  error?: ServerError | OverridableException;
  name?: string;
  message?: string;
  stack?: string;
  status?: number;
  url?: string | null;
  /** Whether work that must not be done twice may have been done in spite of the failure. */
  mayHaveRun?: boolean;
  /** What an awaited call failed with. */
  rejection?: unknown;
}

/** How the HTTP client speaks of failures, which tells a user nothing. */
const httpClientText = /\bHttp failure |^HttpErrorResponse$/;
/** How browsers speak of a file that did not arrive. */
const lostFileText = /^Failed to fetch|^Load failed|^NetworkError/;
const gatewayCodes: readonly number[] = [
  HttpStatusCode.BadGateway,
  HttpStatusCode.ServiceUnavailable,
  HttpStatusCode.GatewayTimeout,
];

/** What the server itself tells about a failure. */
export function serverErrorOf({ error }: Failure): ServerError | undefined {
  return error instanceof OverridableException ? error.exceptionsML : error;
}

/** A server may send the page of its web server, or whatever its database said. */
const tooLongText = /^(.{400}).+/su;

/** What went wrong, in words for the user. */
export function failureText(failure: unknown): string {
  const known = (failure ?? {}) as Failure;
  const text = failureLogText(failure).replace(tooLongText, '$1…');
  if (serverErrorOf(known)?.Message) {
    return text;
  }
  if (known.mayHaveRun) {
    return appStrings.answerLost;
  }
  if (known.status === HttpStatusCode.NotFound) {
    const address = (known.url ?? '').replace(/\?.*/, '');
    return `${appStrings.invalidURLAccess} (${redactText(address)})`;
  }
  if (known.status === HttpStatusCode.PayloadTooLarge) {
    return appStrings.tooLargeForServer;
  }
  if (isServerAway(known)) {
    return appStrings.errorConnectingToServer;
  }
  return text && !httpClientText.test(text)
    ? text
    : `${appStrings.errorHasOccurred}\r\n${appStrings.contactTechSupport}`;
}

/** The title over that text. */
export function failureTitle(failure: unknown): string {
  const known = (failure ?? {}) as Failure;
  const isTechnical = known.name === 'HttpErrorResponse' || isServerAway(known);
  return (
    serverErrorOf(known)?.Type || known.Type || (!isTechnical && known.name) || appStrings.error
  );
}

/** What went wrong, as the log keeps it. */
export function failureLogText(failure: unknown): string {
  if (typeof failure === 'string') {
    return redactText(failure);
  }
  const known = (failure ?? {}) as Failure;
  return redactText(serverErrorOf(known)?.Message || known.message || '');
}

function isServerAway(failure: Failure): boolean {
  return (
    failure instanceof OxOutageAbandonedError ||
    isUnanswered(failure) ||
    gatewayCodes.includes(failure.status ?? 0) ||
    isLostPart(failure) ||
    lostFileText.test(failure.message ?? '')
  );
}
