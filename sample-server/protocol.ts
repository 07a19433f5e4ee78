/** How values travel between client and server: the answer envelope, dates and 64-bit numbers. */

const loginRequiredType = 'Maravel.Framework.DataContracts.LoginRequiredException';

/** A failure that reaches the client as the `Error` of the envelope. */
export class ServerError extends Error {
  readonly type: string;
  readonly data: unknown;

  constructor(message: string, type = 'System.ApplicationException', data: unknown = null) {
    super(message);
    this.type = type;
    this.data = data;
  }
}

const loginReasons = {
  Credentials: 'Username or password is incorrect',
  Disabled: 'You have been denied access due to your account being disabled.',
  InvalidConnection:
    'The connection used by your last login is no longer valid; please login again.',
  NoToken: 'An authentication Token was not provided',
};

/** The failure that sends a user to the sign-in screen, where the reason is shown. */
export function loginRequired(reason: keyof typeof loginReasons): ServerError {
  return new ServerError(loginReasons[reason], loginRequiredType, reason);
}

/** A warning that users can override: their client sends the call once more and says so. */
export function overridable(message: string): ServerError {
  return new ServerError(message, 'Maravel.Framework.DataContracts.OverridableException');
}

export function errorEnvelope(error: unknown) {
  const message = error instanceof Error ? error.message : String(error);
  const { type, data } =
    error instanceof ServerError ? error : { type: 'System.Exception', data: null };
  return { Error: { Message: message, Type: type, Stack: '', Data: data } };
}

// Node knows both; the standard library types don't yet.
const { rawJSON } = JSON as unknown as { rawJSON(text: string): unknown };
const parseWithSource = JSON.parse as (
  text: string,
  reviver: (key: string, value: unknown, context: { source: string }) => unknown,
) => unknown;

/** A number with more digits than a JavaScript number can hold. Only `toJson` can read it. */
export function exactNumber(digits: string): unknown {
  return rawJSON(digits);
}

/** Writes dates as "/Date(1741046400000)/" and big integers as numbers with all their digits. */
export function toJson(value: unknown): string {
  return JSON.stringify(value, function (this: Record<string, unknown>, key, item) {
    // A date has already become a text in `item`.
    const original = this[key];
    if (original instanceof Date) return `/Date(${original.getTime()})/`;
    return typeof original === 'bigint' ? rawJSON(String(original)) : item;
  });
}

const dateText = /^\/Date\((-?\d+)(?:[+-]\d{4})?\)\/$/;

function isExact(digits: string): boolean {
  return digits.replace(/e.*$/i, '').replace(/\D/g, '').replace(/^0+/, '').length <= 15;
}

/** Reads what `toJson` writes. A number too long to be exact keeps all its digits. */
export function fromJson(text: string): unknown {
  return parseWithSource(text, (_key, value, { source }) => {
    if (typeof value === 'string') {
      const milliseconds = dateText.exec(value)?.[1];
      return milliseconds === undefined ? value : new Date(Number(milliseconds));
    }
    if (typeof value !== 'number' || isExact(source)) return value;
    return /^-?\d+$/.test(source) ? BigInt(source) : exactNumber(source);
  });
}
