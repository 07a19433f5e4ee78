/*
 * Recognises the shapes in which a message can arrive and turns them into readable text.
 * getMessageText is the main way in: it tries a cancel object, then a component event, then an
 * exception or the message a record carries, and last converts the value to a string. The
 * exception helpers are exported as well, so a caller can place name and details separately.
 */
import { isCancelObject } from '@platform/core/utils/types';
import { messageStrings } from './message-strings';

interface ExceptionDetails {
  Message?: string;
  Program?: string;
  Method?: string;
  Table?: string;
  Field?: string;
}

/** What the server answers when a call fails. */
export interface OxServerException {
  message?: string;
  response: {
    error: { ErrorType?: string; ErrorMessage: string; ErrorDetails?: ExceptionDetails[] };
  };
}

interface ComponentEvent {
  eventId: string;
  model: { objectName?: string; id?: string; value?: unknown; type?: string };
}

export function isExceptionMessage(value: unknown): value is OxServerException {
  // The optional chain lets null, undefined and plain texts through as false; an empty
  // ErrorMessage is false too.
  return !!(value as Partial<OxServerException> | undefined | null)?.response?.error?.ErrorMessage;
}

/** What a record carries as its message; any other value itself. */
export function getEmbeddedMessage(value: unknown): unknown {
  // An exception may have a message field of its own and must not be unwrapped, or its response
  // would be lost. Only one layer is taken off.
  const isWrapped =
    typeof value === 'object' && value !== null && 'message' in value && !isExceptionMessage(value);
  return isWrapped ? value.message : value;
}

/** The readable text of a value, with its line breaks. */
export function getMessageText(value: unknown): string {
  if (isCancelObject(value)) {
    return value.reason ?? '';
  }
  if (isComponentEvent(value)) {
    return getEventMessageText(value);
  }
  const message = getEmbeddedMessage(value);
  return isExceptionMessage(message) ? getExceptionString(message) : String(message ?? '');
}

export function getExceptionName({ response }: OxServerException): string {
  const { ErrorType = '' } = response.error;
  const names: Record<string, string> = messageStrings;
  const key = ErrorType.replaceAll('.', '');
  // App.NotFound is looked up as AppNotFound. Only own keys count, so a type called toString finds
  // no inherited function; without a text the type itself is the name.
  return (Object.hasOwn(names, key) && names[key]) || ErrorType;
}

/** The first of the exception's details, on labelled lines. */
export function getExceptionDetails({ response }: OxServerException): string | undefined {
  // Undefined, when there are no details, is what callers use to choose the shorter form.
  const details = response.error.ErrorDetails?.[0];
  return (
    details &&
    [
      `Description: ${details.Message ?? ''}`,
      `Program: ${details.Program ?? ''}`,
      `Method: ${details.Method ?? ''}`,
      `Table: ${details.Table ?? ''}`,
      `Field: ${details.Field ?? ''}`,
    ].join('\n')
  );
}

function getExceptionString(exception: OxServerException): string {
  const name = getExceptionName(exception);
  const details = getExceptionDetails(exception);
  // With details the name stands alone above a blank line, where toasts split off their title;
  // without them the result is one line, such as App.NotFound: Gone.
  return details ? `${name}\n\n${details}` : `${name}: ${exception.response.error.ErrorMessage}`;
}

function getEventMessageText({ eventId, model }: ComponentEvent): string {
  const lines = [
    `Component Event: ${eventId}`,
    `Component: ${model.objectName}`,
    `Component id: ${model.id}`,
  ];
  // A password is nobody's to read.
  if (model.value && model.type !== 'password') {
    // Reached only by truthy values, so 0, false or an empty text adds no line.
    lines.push(`Component value: ${String(model.value)}`);
  }
  return lines.join('\n  ');
}

function isComponentEvent(value: unknown): value is ComponentEvent {
  // The object test must come first, since the in operator throws on null and on primitives.
  return typeof value === 'object' && value !== null && 'eventId' in value && 'model' in value;
}
