/*
 * Checks the order and the on or off state that both functions give, with lists of items written
 * as strings.
 */
import { arrangeItems, resetItems } from './personalized-items';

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
    // The item X has no `selected`, which is neither true nor false, so it drops out.
    expect(lettersOf(arrangeItems([...itemsOf('BdCa'), { id: 'x', text: 'X' }]))).toBe('BCad');
  });

  it('return to the defaults, and to their order', () => {
    // Y and W are both off and keep their order, as the sort is stable.
    expect(lettersOf(resetItems(itemsOf('YzxW'), itemsOf('XyZ')))).toBe('XZyw');
  });
});
