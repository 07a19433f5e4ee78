import { exactNumber, ServerError, toJson } from '../protocol.ts';
import { customFields, dataTypes, type CustomField } from './fields.ts';
import { emptyId } from './ids.ts';

type ValueMember =
  | 'BoolValue'
  | 'IntValue'
  | 'LongValue'
  | 'DecimalValue'
  | 'BigDecimalValue'
  | 'DateTimeValue'
  | 'DateValue'
  | 'StringValue';

const valueMembers: Record<number, ValueMember> = {
  [dataTypes.Boolean]: 'BoolValue',
  [dataTypes.Int32]: 'IntValue',
  [dataTypes.Int64]: 'LongValue',
  [dataTypes.Decimal]: 'DecimalValue',
  [dataTypes.BigDecimal]: 'BigDecimalValue',
  [dataTypes.DateTime]: 'DateTimeValue',
  [dataTypes.Date]: 'DateValue',
};
const numbersInText: number[] = [dataTypes.Int16, dataTypes.Double];

/** Integers are given as bigint and decimals as text where a number would lose digits. */
export type Value = string | number | bigint | boolean | Date;

/** What a document holds for a custom field: the value stands in the member for its type. */
export interface FieldValue extends Partial<Record<ValueMember, unknown>> {
  Id: string;
  CustomFieldMetaId: string;
  DocumentVersionId: string;
  PackageId: string;
  /** The empty id for a value in no group. */
  CustomFieldGroupId: string;
  CustomFieldName: string;
  CustomFieldFormat: string | null;
  TypeCode: number;
  ListName: string | null;
  DisplayValue: string;
}

export function createFieldValue(
  id: string,
  versionId: string,
  field: CustomField,
  value: Value,
): FieldValue {
  const member = valueMembers[field.Type] ?? 'StringValue';
  return {
    ...createEmptyValue(id, versionId, field),
    DisplayValue: displayText(value, field.DisplayFormat),
    [member]: storedForms[member]?.(value) ?? value,
  };
}

const storedForms: Partial<Record<ValueMember, (value: Value) => unknown>> = {
  BigDecimalValue: (value) => exactNumber(String(value)),
  // Noon, which is on the same day in nearly every time zone.
  DateValue: (value) => new Date(new Date(value as Date).setUTCHours(12, 0, 0, 0)),
  StringValue: String,
};

function createEmptyValue(id: string, versionId: string, field: CustomField): FieldValue {
  return {
    Id: id,
    CustomFieldMetaId: field.Id,
    DocumentVersionId: versionId,
    PackageId: emptyId,
    CustomFieldGroupId: emptyId,
    CustomFieldName: field.Name,
    CustomFieldFormat: field.DisplayFormat,
    TypeCode: field.Type,
    ListName: field.ListName,
    DisplayValue: '',
  };
}

const amountFormat = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2 });

function displayText(value: Value, format: string | null): string {
  if (value instanceof Date) return value.toISOString().slice(0, 10);
  if (typeof value === 'boolean') return value ? 'True' : 'False';
  if (format === 'C2') return amountFormat.format(value as number);
  return String(value);
}

/** The value itself, from whichever member holds it; undefined for one that was emptied. */
export function valueOf(fieldValue: FieldValue): unknown {
  const value = fieldValue[valueMembers[fieldValue.TypeCode] ?? 'StringValue'] ?? undefined;
  if (value === '') return undefined;
  return numbersInText.includes(fieldValue.TypeCode) ? Number(value) : value;
}

/**
 * Reads a value as clients send it: numbers may be typed texts, and one that was emptied may still
 * have its old member. What the field can't hold is refused.
 */
export function readFieldValue(sent: FieldValue, id: string, versionId: string): FieldValue {
  const field = customFields.find(({ Id }) => Id === sent.CustomFieldMetaId);
  if (!field) {
    throw new ServerError(`There is no custom field with the id ${sent.CustomFieldMetaId}.`);
  }
  const member = valueMembers[field.Type] ?? 'StringValue';
  const value = sent[member] ?? '';
  if (value === '' || sent.DisplayValue === '') {
    return { ...createEmptyValue(id, versionId, field), StringValue: '' };
  }
  // Whatever else was sent, such as the group of the field, stays with it.
  return { ...sent, ...createFieldValue(id, versionId, field, readValue(field, member, value)) };
}

function readValue(field: CustomField, member: ValueMember, value: unknown): Value {
  const text = typeof value === 'string' ? value.trim() : toJson(value);
  const refusal = new ServerError(`${field.Name} can't hold ${text}.`);
  switch (member) {
    case 'BoolValue':
      return /^(true|1)$/i.test(text);
    case 'IntValue':
    case 'LongValue':
      if (!/^-?\d+$/.test(text)) throw refusal;
      return member === 'IntValue' ? Number(text) : BigInt(text);
    case 'DecimalValue':
    case 'BigDecimalValue':
      if (!/^-?\d+(\.\d+)?$/.test(text)) throw refusal;
      return member === 'DecimalValue' ? Number(text) : text;
    case 'DateValue':
    case 'DateTimeValue': {
      const date = value instanceof Date ? value : readDate(text);
      if (Number.isNaN(date.getTime())) throw refusal;
      return date;
    }
    default:
      if (numbersInText.includes(field.Type) && !Number.isFinite(Number(text))) throw refusal;
      if (field.RegExRequirement && !new RegExp(field.RegExRequirement).test(text)) {
        throw new ServerError(field.RegExFailureMessage ?? refusal.message);
      }
      return String(value);
  }
}

/** A day without a time, such as "Sat Mar 01 2025", is the same one in every time zone. */
function readDate(text: string): Date {
  return new Date(/^\w{3} \w{3} \d\d \d{4}$/.test(text) ? `${text} 12:00 UTC` : text);
}
