import { DateUtils } from '@client/data/conversions/date-utils';
import { MetadataKeys } from '@client/data/enums/client-enums';
import type { FieldTable } from '@client/data/records/field-kinds';

/**
 * Base of every record exchanged with the server. Field names are those of the server's JSON, and
 * their order is the order in which they are sent.
 */
export class DataContractBase {
  /** The fields of the record type, those of its bases first. */
  static readonly fields: FieldTable = {};

  /** Whether the type is the short form of an entity, as lists for pickers hold it. */
  static readonly isSlim: boolean = false;

  /** The marks of one field whose key begins with the prefix; dates are the only marked fields. */
  static getDecoratorMetadataByKey(
    prefix: string,
    record: DataContractBase,
    fieldName: string,
  ): unknown[] {
    const isMarked = MetadataKeys.IsDate.startsWith(prefix) && hasDateMark(record, fieldName);
    return isMarked ? [true] : [];
  }

  /**
   * Turns the dates of this record into the server's date texts, in place. Nested records keep
   * their dates. An unset date becomes the instant 0, which the server expects.
   */
  prepareWCF(): this {
    const values = this as Record<string, unknown>;
    for (const name of Object.keys(this)) {
      if (hasDateMark(this, name)) {
        values[name] = DateUtils.convertDateToMSJSON(values[name]);
      }
    }
    return this;
  }
}

/** Whether the value is a record in the short form of its entity. */
export function isSlimRecord(value: unknown): boolean {
  return value instanceof DataContractBase && typeOf(value).isSlim;
}

function hasDateMark(record: DataContractBase, fieldName: string): boolean {
  const { fields } = typeOf(record);
  return Object.hasOwn(fields, fieldName) && fields[fieldName].isDate === true;
}

function typeOf(record: DataContractBase): typeof DataContractBase {
  return record.constructor as typeof DataContractBase;
}
