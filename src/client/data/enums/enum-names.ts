/** A numeric enumeration: names to values and values back to names. */
export type NumericEnum = Readonly<Record<string, string | number>>;

/**
 * Member names in declaration order, without the numeric keys of the reverse lookup. Values above
 * 2^32 are listed among the names by the engine, so the list is filtered, not cut.
 */
export function enumNames(enumeration: NumericEnum): string[] {
  return Object.keys(enumeration).filter((key) => !/^-?\d/.test(key));
}

/** Name of the member with this value; nothing for a value, or a union of flags, without one. */
export function enumNameOf(
  enumeration: NumericEnum,
  value: number | string | null | undefined,
): string | undefined {
  const key = String(value);
  const name =
    /^-?\d+$/.test(key) && Object.hasOwn(enumeration, key) ? enumeration[key] : undefined;
  return typeof name === 'string' ? name : undefined;
}
