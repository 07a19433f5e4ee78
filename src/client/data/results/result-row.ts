import { sentText } from '@client/data/conversions/date-text';
import { EntityType } from '@client/data/enums/entity-enums';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import { appStrings } from '@client/strings/app-strings';

/** The values of a field, of which a row may have several. */
export interface FieldValues {
  Key: string;
  Value?: unknown[];
}

/** One line of a result list, as the server sends it. */
export interface ResultRow {
  Id: string;
  /** A document when unset. */
  Type?: EntityType;
  Title?: string;
  Keywords?: string;
  Created?: Date;
  Modified?: Date;
  ContentTypeId?: string;
  SecurityClassId?: string;
  Extension?: string;
  /** All other fields. Custom fields stand under their names. */
  DynamicFields?: FieldValues[];
  /** How custom fields look whose values don't tell it. */
  DynamicFieldDisplayValues?: FieldValues[];
  /** Whether the user has selected the row; the client adds it. */
  isRowSelected?: boolean;
}

/** The rows of an answer. One that neither has any nor says that there are none is a failure. */
export function rowsOf(answer: ListAnswer | null | undefined): ResultRow[] {
  if (!answer?.Results && answer?.Total !== 0) {
    throw new Error(appStrings.errorHasOccurred);
  }
  const rows = (answer.Results ?? []) as ResultRow[];
  for (const row of rows) {
    // Texts that look like a date have arrived as one.
    row.Title &&= sentText(row.Title);
    row.Keywords &&= sentText(row.Keywords);
  }
  return rows;
}

export function typeOf({ Type }: ResultRow): EntityType {
  return Type ?? EntityType.Document;
}

/** The values of a dynamic field; nothing when the row doesn't have it. */
export function valuesOfField(row: ResultRow, key: string): unknown[] | undefined {
  return row.DynamicFields?.find((field) => field.Key === key)?.Value ?? undefined;
}

/** The first value of a dynamic field, which for most is the only one. */
export function firstValueOfField(row: ResultRow, key: string): unknown {
  return valuesOfField(row, key)?.[0];
}
