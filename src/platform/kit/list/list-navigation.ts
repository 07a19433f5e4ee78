/** How many entries a list has, and which of them can be chosen. */
export interface OxListShape {
  count: number;
  /** How many entries a page key passes. */
  pageSize: number;
  isDisabled(index: number): boolean;
}

/** Where the key leads from the active entry (-1 for none); nothing when it is no key of a list. */
export function entryByKey(key: string, active: number, list: OxListShape): number | undefined {
  switch (key) {
    case 'ArrowDown':
      return nearestEnabled(active + 1, 1, list) ?? active;
    case 'ArrowUp':
      return nearestEnabled(active < 0 ? list.count - 1 : active - 1, -1, list) ?? active;
    case 'PageDown':
      return nearestEnabled(Math.min(active + list.pageSize, list.count - 1), -1, list) ?? active;
    case 'PageUp':
      return nearestEnabled(Math.max(active - list.pageSize, 0), 1, list) ?? active;
    case 'Home':
      return nearestEnabled(0, 1, list) ?? active;
    case 'End':
      return nearestEnabled(list.count - 1, -1, list) ?? active;
    default:
      return undefined;
  }
}

function nearestEnabled(start: number, step: 1 | -1, list: OxListShape): number | undefined {
  for (let index = start; index >= 0 && index < list.count; index += step) {
    if (!list.isDisabled(index)) {
      return index;
    }
  }
  return undefined;
}

/**
 * The first entry, from `start` on and around the end, whose text begins with the given one; -1 when
 * there is none.
 */
export function findEntryByStart(
  text: string,
  start: number,
  list: OxListShape,
  textOf: (index: number) => string,
  ignoreCase = true,
): number {
  const fold = (value: string) => (ignoreCase ? value.toLocaleLowerCase() : value);
  const wanted = fold(text);
  for (let offset = 0; offset < list.count; offset++) {
    const index = (Math.max(start, 0) + offset) % list.count;
    if (fold(textOf(index)).startsWith(wanted) && !list.isDisabled(index)) {
      return index;
    }
  }
  return -1;
}

/** The entries whose text contains the given one, in any case; all of them for the empty text. */
export function filterByText<T>(
  entries: readonly T[],
  text: string,
  textOf: (entry: T) => string,
): T[] {
  const wanted = text.toLocaleLowerCase();
  return entries.filter((entry) => textOf(entry).toLocaleLowerCase().includes(wanted));
}

/** The word that a user types on a list that has no input; a pause begins a new one. */
export class OxTypedWord {
  private word = '';
  private lastKeyTime = -Infinity;

  /** Whether a character typed now still belongs to the word. */
  isUnfinished(delay: number): boolean {
    return Date.now() - this.lastKeyTime <= delay;
  }

  /** Adds a character and returns the word so far. */
  add(character: string, delay: number): string {
    this.word = this.isUnfinished(delay) ? this.word + character : character;
    this.lastKeyTime = Date.now();
    return this.word;
  }

  /** Whether one letter was typed again and again, which steps through the entries beginning with it. */
  get isRepeatedLetter(): boolean {
    return new Set(this.word).size === 1;
  }
}

/** The rows to draw of a long list of equally high ones: those in sight and some around them. */
export function rowsInSight(
  scrollTop: number,
  height: number,
  rowHeight: number,
  count: number,
  reserve = 4,
): { first: number; end: number } {
  const first = Math.floor(scrollTop / rowHeight) - reserve;
  const end = Math.ceil((scrollTop + height) / rowHeight) + reserve;
  return { first: Math.max(0, Math.min(first, count)), end: Math.min(count, end) };
}
