/*
 * Runs findPage over rows built from a word, one letter per page, to show which pages are passed
 * over and where the search ends.
 */
import { findPage } from './page-steps';

describe('page steps', () => {
  // Each letter is a page: open, read-only, with closed inputs, with hidden ones, without any.
  it.each([
    ['oo', 0, 1, 1],
    ['oorco', 1, 2, 4],
    ['ooc', 1, 2, 1],
    ['ooor', 0, 3, 2],
    ['ochro', 4, 3, 0],
    ['cco', 2, 1, 2],
    ['ono', 0, 1, 1],
  ])('in "%s" lead from %i by way of %i to %i', (kinds, present, wanted, found) => {
    const pages = [...kinds].map((kind, index) => ({
      PageSeq: index + 1,
      SkipPageNoInputs: true,
      ReadOnly: kind === 'r',
    }));
    // A page of kind "h" or "r" keeps one input that isn't read-only, so it is skipped only for
    // being hidden or for its own flag.
    const inputs = [...kinds].flatMap((kind, index) =>
      kind === 'n'
        ? []
        : [
            { PageSeq: index + 1, ReadOnly: kind === 'c', Invisible: kind === 'h' },
            { PageSeq: index + 1, ReadOnly: kind !== 'o', Invisible: kind === 'h' },
          ],
    );
    expect(findPage(pages, inputs, wanted, present)).toBe(found);
  });
});
