import type { OxMenuEntry } from '@platform/components/menu/menu-entry';
import { actionEntries } from './action-entries';
import type { OxActionItem } from './action-items';

/** The entries as a text: "a(b) c!" for a folder a with the entry b, and a disabled entry c. */
function outline(entries: OxMenuEntry<OxActionItem>[]): string {
  return entries
    .map(({ item, children, isDisabled }) => {
      const below = children ? `(${outline(children)})` : '';
      return `${item.id}${below}${isDisabled ? '!' : ''}`;
    })
    .join(' ');
}

describe('actionEntries', () => {
  const a = { id: 'a' };
  const b = { id: 'b', parent: 'a' };
  const c = { id: 'c', parent: 'b' };
  const d = { id: 'd' };

  it.each<[string, OxActionItem[], OxActionItem[], string]>([
    ['nests folders', [a, b, c, d], [a, b, c, d], 'a(b(c)) d'],
    ['drops folders without a shown entry', [a, b, d], [a, b, c, d], 'd'],
    ['shows a disabled folder', [a, { ...b, disabled: true }, c], [a, b, c], 'a(b(c)!)'],
    ['lists nothing below a parent that is missing', [b], [b], ''],
    ['ends where items stand below themselves', [a, { id: 'a', parent: 'a' }], [a, b], ''],
  ])('%s', (_name, shown, all, expected) => {
    expect(outline(actionEntries(shown, all))).toBe(expected);
  });
});
