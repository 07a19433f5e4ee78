/** Whether two values of a control are the same: dates by their instant, all else by identity. */
export function isSameValue(first: unknown, second: unknown): boolean {
  return first instanceof Date && second instanceof Date
    ? first.getTime() === second.getTime()
    : Object.is(first, second);
}
