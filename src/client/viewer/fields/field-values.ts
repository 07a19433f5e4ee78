import { DateUtils } from '@client/data/conversions/date-utils';
import { isNumberType } from '@client/data/conversions/typed-values';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { DataType } from '@client/data/enums/search-enums';
import type { CustomFieldValue } from '@client/data/records/custom-field-records';
import { ContentFieldTags } from './content-field-view';

type ValueMember =
  | 'BoolValue'
  | 'IntValue'
  | 'LongValue'
  | 'DecimalValue'
  | 'BigDecimalValue'
  | 'DateValue'
  | 'DateTimeValue'
  | 'StringValue';

/** The member that holds the value of a type; all others are kept as texts. */
const valueMembers: Partial<Record<DataType, ValueMember>> = {
  [DataType.Boolean]: 'BoolValue',
  [DataType.Int32]: 'IntValue',
  [DataType.Int64]: 'LongValue',
  [DataType.Decimal]: 'DecimalValue',
  [DataType.BigDecimal]: 'BigDecimalValue',
  [DataType.Date]: 'DateValue',
  [DataType.DateTime]: 'DateTimeValue',
};

const editors: Partial<Record<DataType, ContentFieldTags>> = {
  [DataType.Int16]: ContentFieldTags.IntegerField,
  [DataType.Int32]: ContentFieldTags.IntegerField,
  [DataType.Int64]: ContentFieldTags.IntegerField,
  [DataType.Decimal]: ContentFieldTags.DecimalField,
  [DataType.BigDecimal]: ContentFieldTags.DecimalField,
  [DataType.Date]: ContentFieldTags.DatePicker,
  [DataType.DateTime]: ContentFieldTags.DateTimePicker,
  [DataType.Boolean]: ContentFieldTags.BooleanField,
};

/** The editor of a custom field; nothing for a plain text box. */
export function getFieldTags(type: DataType | undefined): ContentFieldTags | undefined {
  return type ? editors[type] : undefined;
}

/** The value that a record stands for; undefined when it holds none. Emptied ones read as "". */
export function getValue(record: CustomFieldValue): unknown {
  const { TypeCode: type, DisplayValue, StringValue } = record;
  if (!type) {
    return undefined;
  }
  const member = isEmptied(record) ? 'StringValue' : memberOf(type);
  switch (member) {
    case 'BoolValue':
      return record.BoolValue;
    case 'DateValue':
    case 'DateTimeValue':
      return readDate(record[member]);
    case 'StringValue':
      return StringValue;
    default:
      return DisplayValue;
  }
}

export function hasValue(record: CustomFieldValue): boolean {
  return getValue(record) !== undefined;
}

/** The number of a record as it is typed, where `getValue` gives the server's way of writing it. */
export function getTypedNumber(record: CustomFieldValue): string {
  return isEmptied(record) ? '' : String(record[memberOf(record.TypeCode)] ?? '');
}

/** Whether a number is as it was typed: the server sends numbers, and their texts in a form of its own. */
export function isTypedNumber(record: CustomFieldValue): boolean {
  const { DisplayValue, TypeCode } = record;
  return isNumberType(TypeCode) && DisplayValue === record[memberOf(TypeCode)];
}

/** Writes what an editor gives into the record; the empty text empties it. */
export function setValue(record: CustomFieldValue, value: unknown): void {
  record.DisplayValue = value as string;
  if (value === '') {
    record.JSValue = record.StringValue = '';
    record.DateValue = record.DateTimeValue = undefined;
    return;
  }
  // An empty text left behind would make the value read as empty.
  if (record.StringValue === '') {
    record.StringValue = undefined;
  }
  if (record.JSValue === '') {
    record.JSValue = undefined;
  }
  const member = memberOf(record.TypeCode);
  const written =
    member === 'DateValue'
      ? readDate(value as Date | string)!.toDateString()
      : member === 'DateTimeValue'
        ? readDate(value as Date | string)
        : value;
  Object.assign(record, { [member]: written });
}

/** Whether a typed value fits the type. Whole numbers exclude the ends of their range here. */
export function fitsType(value: unknown, type: DataType | undefined): boolean {
  const { intMinValue, intMaxValue, longMinValue, longMaxValue } = ValidationUtils;
  switch (type) {
    case undefined:
      return true;
    case DataType.Int32:
      return ValidationUtils.validateIntegerRange(value, intMinValue + 1, intMaxValue - 1);
    case DataType.Int64:
      return ValidationUtils.validateIntegerRange(value, longMinValue + 1n, longMaxValue);
    case DataType.Date:
    case DataType.DateTime:
      return !value || DateUtils.isJSDateObject(readDate(value as Date | string));
    default:
      return ValidationUtils.validateType(value, type);
  }
}

/** Whether what one editor holds can stay when a type brings another. */
export function canStayInEditor(value: unknown, type: DataType | undefined): boolean {
  switch (getFieldTags(type)) {
    case ContentFieldTags.DatePicker:
    case ContentFieldTags.DateTimePicker:
      return value instanceof Date;
    case ContentFieldTags.BooleanField:
      return typeof value === 'boolean';
    default:
      return typeof value === 'string';
  }
}

/** Whether a text box, which has one line, would join the lines of a value. */
export function isOfSeveralLines(value: unknown): boolean {
  return typeof value === 'string' && /[\r\n]/.test(value);
}

function memberOf(type: DataType | undefined): ValueMember {
  return (type && valueMembers[type]) || 'StringValue';
}

function isEmptied({ DisplayValue, StringValue }: CustomFieldValue): boolean {
  return DisplayValue === '' || StringValue === '';
}

/** Dates that were edited are texts by now, and so are those of lists and queries. */
function readDate(value: Date | string | null | undefined): Date | null | undefined {
  // A day alone is one of the user's clock, where the browser would take it for one in Greenwich.
  const isDay = typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value);
  return value ? new Date(isDay ? `${value}T00:00` : value) : (value as null | undefined);
}
