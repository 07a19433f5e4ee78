import { HttpContextToken, HttpErrorResponse } from '@angular/common/http';
import type { HttpRequest } from '@angular/common/http';
import { hideValues, secretValuesOf } from '@platform/core/log/redactor';
import { StartConstants } from '@client/data/constants/start-constants';
import { tryParse } from '@client/data/conversions/json';
import { withError } from '@client/data/server/server-error';

/** Marks a request whose body is a bare secret and must not be logged. */
export const SECRET_BODY = new HttpContextToken(() => false);

/** The session's token that a call was made with: in a header or, for files, in the address. */
export function tokenOf({ headers, url }: HttpRequest<unknown>): string | null {
  const name = StartConstants.TOKENHEADER;
  return headers.get(name) ?? new URLSearchParams(url.replace(/.*\?/, '')).get(name);
}

/** The failure without the secrets of its call, which the server may repeat in any text. */
export function withoutSecrets(failure: unknown, request: HttpRequest<unknown>): unknown {
  return failure instanceof HttpErrorResponse && failure.error
    ? withError(failure, hideValues(failure.error, secretsOf(request)))
    : failure;
}

function secretsOf(request: HttpRequest<unknown>): string[] {
  const { body, context } = request;
  const token = tokenOf(request) ?? '';
  return context.get(SECRET_BODY)
    ? [token, String(tryParse(body as string))]
    : [token, ...secretValuesOf(body)];
}
