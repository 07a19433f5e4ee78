import { formatDate } from '@platform/core/intl/date-writing';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import { readableText } from '@client/data/conversions/date-text';
import { DateUtils } from '@client/data/conversions/date-utils';
import { NumberUtils } from '@client/data/conversions/number-utils';

/** Kinds of answers that a task may ask for. */
export enum UserPromptTaskFields {
  Boolean = 'Boolean',
  String = 'String',
  Date = 'Date',
  DateTime = 'DateTime',
  Integer = 'Integer',
  Long = 'Long',
  Decimal = 'Decimal',
  BigDecimal = 'BigDecimal',
}

/** What the editor of a prompt begins with. One that can't show the answer so far begins empty. */
export function toEditorValue(type: UserPromptTaskFields | undefined, data: unknown): unknown {
  switch (type) {
    case UserPromptTaskFields.Boolean:
      // What was answered before comes back as a text.
      return BoolUtils.convertToBool(data) ?? false;
    case UserPromptTaskFields.Date:
    case UserPromptTaskFields.DateTime:
      return readDate(data);
    case UserPromptTaskFields.Integer:
    case UserPromptTaskFields.Long:
    case UserPromptTaskFields.Decimal:
    case UserPromptTaskFields.BigDecimal:
      return data !== '' && NumberUtils.isNumber(data) ? String(data) : null;
    default:
      return readableText(data);
  }
}

/** What is sent for the value of an editor. A date has the same form in every language. */
export function toAnswer(value: unknown): unknown {
  return value instanceof Date ? formatDate(value, 'M/d/yyyy, h:mm:ss a', 'en-US') : (value ?? '');
}

function readDate(data: unknown): Date | null {
  const date = DateUtils.isDate(data) ? new Date(data as Date | string) : null;
  return DateUtils.isJSDateObject(date) ? date : null;
}
