/*
 * Covers the pure helpers for keys, typed text and visible rows, without drawing a list. The key
 * and search tests share one list in which two entries are disabled.
 */
import {
  OxTypedWord,
  entryByKey,
  filterByText,
  findEntryByStart,
  rowsInSight,
} from './list-navigation';

const fruits = ['Apple', 'Banana', 'Blueberry', 'Cherry', 'Bilberry'];
/**
 * Apple and Cherry are disabled, which leaves 1, 2 and 4 to be reached.
 */
const disabled = new Set([0, 3]);
const list = {
  count: fruits.length,
  pageSize: 2,
  isDisabled: (index: number) => disabled.has(index),
};

describe('list navigation', () => {
  // A page key that lands on a disabled entry turns back: PageDown from 1 aims at 3 and settles on
  // 2. An arrow with nothing enabled ahead stays put.
  it.each([
    ['ArrowDown', -1, 1],
    ['ArrowDown', 2, 4],
    ['ArrowDown', 4, 4],
    ['ArrowUp', -1, 4],
    ['ArrowUp', 1, 1],
    ['PageDown', 1, 2],
    ['PageUp', 2, 1],
    ['Home', 4, 1],
    ['End', 1, 4],
    ['x', 1, undefined],
  ])('%s from %i leads to %s', (key, active, expected) => {
    expect(entryByKey(key, active, list)).toBe(expected);
  });

  it('finds entries by their beginning, past the end and without disabled ones', () => {
    const find = (text: string, start: number, ignoreCase = true) =>
      findEntryByStart(text, start, list, (index) => fruits[index], ignoreCase);
    expect(find('b', 2)).toBe(2);
    // The search passes the end and comes round to Banana.
    expect(find('ba', 2)).toBe(1);
    expect(find('c', 0)).toBe(-1);
    expect(find('b', 0, false)).toBe(-1);
  });

  it('filters by any part of the text', () => {
    expect(filterByText(fruits, 'BERRY', (text) => text)).toEqual(['Blueberry', 'Bilberry']);
  });

  it('begins a new word after a pause', () => {
    vi.useFakeTimers();
    const word = new OxTypedWord();
    word.add('a', 1000);
    vi.advanceTimersByTime(1000);
    // A pause of exactly the delay still continues the word.
    expect(word.add('b', 1000)).toBe('ab');
    vi.advanceTimersByTime(1001);
    expect(word.add('c', 1000)).toBe('c');
    vi.useRealTimers();
  });

  it('draws only the rows in sight', () => {
    expect(rowsInSight(0, 320, 40, 10_000)).toEqual({ first: 0, end: 12 });
    // Rows 100 to 107 are in sight, with four more on either side.
    expect(rowsInSight(4000, 320, 40, 10_000)).toEqual({ first: 96, end: 112 });
    expect(rowsInSight(9999, 320, 40, 3)).toEqual({ first: 3, end: 3 });
  });
});
