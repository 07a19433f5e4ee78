import { escapeHtml } from '../escape-html';
import { isMissing } from '../utils/types';

/** Stands in place of every value that must not be logged, shown or stored as text. */
export const redactedValue = '***';

const secretWords = new Set(['token', 'tokens', 'password', 'passwords', 'pin', 'pins']);
const nameFields = ['name', 'Name', 'key', 'Key'];
const valueFields = ['value', 'Value'];
const maxDepth = 30;
/** Shorter values would take ordinary words and numbers along. */
const minHiddenLength = 4;

// Words of a name: "UserPIN" is "User" and "PIN", while "Shipping" is one word.
const wordPattern = /[A-Z]+(?![a-z])|[A-Z]?[a-z]+/g;
// "Password: x", "?token=x&", "(PIN='x')"; punctuation behind the value belongs to the sentence.
const assignmentPattern =
  /(?<![\w.$%~-])(?=[\w.$%~-]*(?:authorization|token|password|pin))([\w.$%~-]+)(\s*[:=]\s*)(?:(\\*["']).*?(?<!\\)\3|(?:(?:bearer|basic)\s+)?["']?[^\s&;#"'<>]*[^\s&;#"'<>)\]},.])/gi;
const elementPattern =
  /<(?=[\w:.-]*(?:authorization|token|password|pin))([\w:.-]+)([^<>]*)>[^<]+(?=<\/\1>)/gi;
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
  return copyWithoutSecrets(value, { copies: new Map(), secrets: [] }, 0) as T;
}

/** The values under secret names in a record, or in the JSON text of one. */
export function secretValuesOf(record: unknown): string[] {
  const walk: Walk = { copies: new Map(), secrets: [] };
  copyWithoutSecrets(typeof record === 'string' ? parseRecord(record) : record, walk, 0);
  return walk.secrets.flatMap(textsIn);
}

/** A copy of the value in which none of the secrets stands, under whatever name. */
export function hideValues<T>(value: T, secrets: readonly string[]): T {
  const forms = secrets
    .filter((secret) => secret.length >= minHiddenLength)
    .flatMap((secret) => [
      secret,
      JSON.stringify(secret).slice(1, -1),
      encodeURIComponent(secret),
      escapeHtml(secret),
    ])
    // One secret may begin like another.
    .sort((a, b) => b.length - a.length);
  const hide = (part: unknown): unknown => {
    if (typeof part === 'string') {
      return forms.reduce((text, form) => text.replaceAll(form, redactedValue), part);
    }
    if (Array.isArray(part)) {
      return part.map(hide);
    }
    return part && Object.getPrototypeOf(part) === Object.prototype
      ? Object.fromEntries(Object.entries(part).map(([name, member]) => [name, hide(member)]))
      : part;
  };
  return hide(value) as T;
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
    .replace(assignmentPattern, (match, name, separator, quote = '') =>
      isSecretName(name) ? `${name}${separator}${quote}${redactedValue}${quote}` : match,
    )
    .replace(elementPattern, (match, name, attributes) =>
      isSecretName(name) ? `<${name}${attributes}>${redactedValue}` : match,
    )
    .replace(memberPattern, (match, quote, name, colon) =>
      isSecretName(name)
        ? `${quote}${name}${quote}${colon}${quote}${redactedValue}${quote}`
        : match,
    );
}

/** The texts and numbers in a value, however deep. */
function textsIn(value: unknown): string[] {
  if (typeof value === 'object' && value !== null) {
    return Object.values(value).flatMap(textsIn);
  }
  return typeof value === 'string' || typeof value === 'number' ? [String(value)] : [];
}

function parseRecord(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** What one walk through a value has made and met. */
interface Walk {
  copies: Map<object, unknown>;
  secrets: unknown[];
}

function copyWithoutSecrets(value: unknown, walk: Walk, depth: number): unknown {
  const { copies } = walk;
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
    ? value.map((entry) => copyWithoutSecrets(entry, walk, depth + 1))
    : copyFields(value, walk, depth);
  copies.set(value, copy);
  return copy;
}

function copyFields(source: object, walk: Walk, depth: number): object {
  const copy: Record<string, unknown> = {};
  const fields = fieldsOf(source);
  const nameField = nameFields.find((field) => typeof fields[field] === 'string');
  const holdsSecret = nameField !== undefined && isSecretName(fields[nameField] as string);
  for (const [name, value] of Object.entries(fields)) {
    if (typeof value === 'function') {
      continue;
    }
    const isSecret = isSecretName(name) || (holdsSecret && valueFields.includes(name));
    const hide = isSecret && !isMissing(value);
    if (hide) {
      walk.secrets.push(value);
    }
    Object.defineProperty(copy, name, {
      value: hide ? redactedValue : copyWithoutSecrets(value, walk, depth + 1),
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
