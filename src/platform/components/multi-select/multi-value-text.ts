import { isMissing } from '@platform/core/utils/types';

/** The values of a column's text; none for an empty one. A value can't hold the delimiter. */
export function splitValues(text: unknown, delimiter: string): string[] {
  return isMissing(text) ? [] : String(text).split(delimiter);
}

export function joinValues(values: readonly unknown[], delimiter: string): string {
  return values.join(delimiter);
}
