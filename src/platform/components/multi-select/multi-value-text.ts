/** The values of a column's text; none for an empty one. A value can't hold the delimiter. */
export function splitValues(text: unknown, delimiter: string): string[] {
  return text === undefined || text === null || text === '' ? [] : String(text).split(delimiter);
}

export function joinValues(values: readonly unknown[], delimiter: string): string {
  return values.join(delimiter);
}
