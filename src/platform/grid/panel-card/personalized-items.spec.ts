/*
 * Checks how the items of the columns panel are arranged, reset and searched, with strings of
 * letters standing for lists so that one short string shows both order and selection.
 */
import { arrangeItems, resetItems, searchItems } from './personalized-items';

/** An item for each letter; those in upper case are on. */
const itemsOf = (letters: string) =>
  Array.from(letters, (letter) => {
    const text = letter.toUpperCase();
    return { id: text, text, selected: letter === text };
  });
const lettersOf = (items: ReturnType<typeof arrangeItems>) =>
  items.map(({ text, selected }) => (selected ? text : text!.toLowerCase())).join('');

describe('the items of the columns panel', () => {
  it('begin with the columns that are shown', () => {
    // `X` has no `selected` flag and drops out; the items that are off follow by name, so `d`, `a`
    // becomes `ad`.
    expect(lettersOf(arrangeItems([...itemsOf('BdCa'), { id: 'x', text: 'X' }]))).toBe('BCad');
  });

  it('return to the defaults, and to their order', () => {
    // `w` is not among the defaults, so it goes off and to the end.
    expect(lettersOf(resetItems(itemsOf('YzxW'), itemsOf('XyZ')))).toBe('XZyw');
  });

  it('are found by a part of their names', () => {
    const items = ['Name', 'Final', 'Size', undefined].map((text) => ({ id: text, text }));
    expect(searchItems(items, 'NA').map(({ text }) => text)).toEqual(['Name', 'Final']);
    // An empty search keeps even the item without a text.
    expect(searchItems(items, '')).toHaveLength(4);
  });
});
