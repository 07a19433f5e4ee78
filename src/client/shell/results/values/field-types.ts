import { DataType } from '@client/data/enums/search-enums';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { Utilities } from '@client/data/conversions/utilities';

/** The name that columns have for a database field. */
export function columnNameOf({ Id = '' }: DatabaseField): string {
  return Utilities.containsGuid(Id) ? `_${Id.replaceAll('-', '')}` : Id;
}

/** What the server's fields hold, by the names that columns have for them. */
export function readFieldTypes(
  databaseFields: readonly DatabaseField[],
): ReadonlyMap<string, DataType | undefined> {
  return new Map(
    databaseFields.map((field) => [
      columnNameOf(field),
      DataType[field.Type as keyof typeof DataType],
    ]),
  );
}
