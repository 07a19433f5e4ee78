/** Stands in place of every value that must not be logged, shown or stored as text. */
export const redactedValue = '***';

const secretWords = new Set(['token', 'tokens', 'password', 'passwords', 'pin', 'pins']);
const nameFields = ['name', 'Name', 'key', 'Key'];
const valueFields = ['value', 'Value'];
const maxDepth = 30;

// Words of a name: "UserPIN" is "User" and "PIN", while "Shipping" is one word.
const wordPattern = /[A-Z]+(?![a-z])|[A-Z]?[a-z]+/g;
const queryPattern = /([?&;#\s]|^)([\w.~%-]+)=([^&;#\s"'<>]+)/g;
const headerPattern =
  /\b(authorization|qv-token)(["']?\s*[:=]\s*["']?)((?:bearer|basic)\s+)?[^\s"',;&]+/gi;
// JSON within a text; its quotes are escaped when it stands within other JSON. Only the members that
// may be secret match, or one that holds others would hide them.
const memberPattern =
  /(\\*["'])(?=[\w.$-]*(?:authorization|token|password|pin))([\w.$-]+)\1(\s*:\s*)(?:(\\*["']).*?(?<!\\)\4|\[[^\]]*\]|-?\d[\d.]*)/gis;

/** Whether a header, query or body member of this name holds a secret. */
export function isSecretName(name: string): boolean {
  return (
    name.toLowerCase() === 'authorization' ||
    (name.match(wordPattern) ?? []).some((word) => secretWords.has(word.toLowerCase()))
  );
}

/** A copy of the value without its secrets, safe to turn into text; circles are cut. */
export function redact<T>(value: T): T {
  return copyWithoutSecrets(value, new Map(), 0) as T;
}

/** The text without the secrets in its addresses, header lines and JSON members. */
export function redactText(text: string): string {
  if (/^\s*[[{"]/.test(text)) {
    const parsed = parseRecord(text);
    // Written anew only when something was hidden: parsing may cut the digits of long numbers.
    if (parsed) {
      const before = JSON.stringify(parsed);
      const after = JSON.stringify(redact(parsed));
      return before === after ? text : after;
    }
  }
  return text
    .replace(headerPattern, (_match, name, separator) => `${name}${separator}${redactedValue}`)
    .replace(queryPattern, (match, lead, name) =>
      isSecretName(name) ? `${lead}${name}=${redactedValue}` : match,
    )
    .replace(memberPattern, (match, quote, name, colon) =>
      isSecretName(name)
        ? `${quote}${name}${quote}${colon}${quote}${redactedValue}${quote}`
        : match,
    );
}

function parseRecord(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

function copyWithoutSecrets(value: unknown, copies: Map<object, unknown>, depth: number): unknown {
  if (typeof value === 'string') {
    return redactText(value);
  }
  if (typeof value !== 'object' || value === null) {
    return value;
  }
  if (copies.has(value)) {
    return copies.get(value);
  }
  if (value instanceof Date || value instanceof Blob || ArrayBuffer.isView(value)) {
    return value;
  }
  if (depth > maxDepth || value instanceof EventTarget) {
    return String(value);
  }
  copies.set(value, '[circular]');
  const copy = Array.isArray(value)
    ? value.map((entry) => copyWithoutSecrets(entry, copies, depth + 1))
    : copyFields(value, copies, depth);
  copies.set(value, copy);
  return copy;
}

function copyFields(source: object, copies: Map<object, unknown>, depth: number): object {
  const copy: Record<string, unknown> = {};
  const fields = fieldsOf(source);
  const nameField = nameFields.find((field) => typeof fields[field] === 'string');
  const holdsSecret = nameField !== undefined && isSecretName(fields[nameField] as string);
  for (const [name, value] of Object.entries(fields)) {
    if (typeof value === 'function') {
      continue;
    }
    const isSecret = isSecretName(name) || (holdsSecret && valueFields.includes(name));
    const hide = isSecret && value !== null && value !== undefined && value !== '';
    Object.defineProperty(copy, name, {
      value: hide ? redactedValue : copyWithoutSecrets(value, copies, depth + 1),
      enumerable: true,
      configurable: true,
      writable: true,
    });
  }
  return copy;
}

function fieldsOf(source: object): Record<string, unknown> {
  if (source instanceof Map || source instanceof Headers) {
    return Object.fromEntries(source as Iterable<[string, unknown]>);
  }
  if (source instanceof Error) {
    // An error's own texts are no enumerable fields.
    return { ...source, name: source.name, message: source.message, stack: source.stack };
  }
  return source as Record<string, unknown>;
}
