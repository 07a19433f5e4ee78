/** The pages that a selection such as "2,5-10" names, out of all of them; an empty one names each. */
export function selectPages<T>(pages: readonly T[], selection: string | null | undefined): T[] {
  const ranges = (selection ?? '').split(',').filter((range) => range.trim());
  if (!ranges.length) return [...pages];
  const bounds = ranges.map((range) => range.split('-').map(Number));
  return pages.filter((_page, index) =>
    bounds.some(([first = 0, last = first]) => index + 1 >= first && index + 1 <= last),
  );
}
