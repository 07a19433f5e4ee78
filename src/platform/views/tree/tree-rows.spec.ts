/*
 * Checks which rows OxTreeRows builds and when its update reports a change. Rows are rendered as
 * one line of text, so a case compares order, index paths and open state at once. The table covers
 * the ways a model can supply nodes; the later tests keep one instance and update it repeatedly.
 */
import type { OxTreeViewModel } from './tree-model';
import { OxTreeRows } from './tree-rows';

/**
 * A function, because a test changes the nodes in place and each needs its own copy.
 */
const nested = () => [
  { text: 'a', nodes: [{ text: 'a0' }, { text: 'a1', nodes: [{ text: 'a10' }] }] },
  { text: 'b', nodes: [] as object[] },
];
const flat = [
  { id: 7, parentId: null, text: 'a' },
  { id: 9, parentId: 8, text: 'a10' },
  { id: 8, parentId: 7, text: 'a1' },
];

describe('OxTreeRows', () => {
  const onLoaded = vi.fn();
  // Writes a row as index:text, with "-" for open, "+" for closed but expandable and nothing for a
  // leaf; "..." stands for the siblings not yet shown.
  const show = (treeRows: OxTreeRows) =>
    treeRows.rows
      .map(({ index, node, isExpandable, isExpanded, isRest }) =>
        isRest ? '...' : `${index}:${node['text']}${isExpanded ? '-' : isExpandable ? '+' : ''}`,
      )
      .join(' ');
  const rowsOf = (model: OxTreeViewModel) => {
    const treeRows = new OxTreeRows(onLoaded);
    treeRows.update(model);
    return treeRows;
  };

  it.each<[string, OxTreeViewModel, string]>([
    [
      'nested nodes by index path',
      { childrenField: 'nodes', expandedKeys: ['0'] },
      '0:a- 0_0:a0 0_1:a1+ 1:b',
    ],
    [
      'nested nodes without the invisible ones, which keep their places',
      { childrenField: 'nodes', expandedKeys: ['0'], isVisible: (node) => node['text'] !== 'a0' },
      '0:a- 0_1:a1+ 1:b',
    ],
    [
      'a flat list in any order',
      {
        nodes: flat,
        idField: 'id',
        parentIdField: 'parentId',
        expandBy: 'id',
        expandedKeys: [7, 8],
      },
      '0:a- 0_0:a1- 0_0_0:a10',
    ],
    [
      'children that a function gives',
      {
        hasChildren: (node) => node['text'] === 'a',
        children: () => [{ text: 'x' }],
        expandedKeys: ['0'],
      },
      '0:a- 0_0:x 1:b',
    ],
    ['the first page', { childrenField: 'nodes', canLoadMore: true, pageSize: 1 }, '0:a+ ...'],
  ])('shows %s', (_, model, expected) => {
    // The case's model is spread last, so the flat list replaces the nested default.
    expect(show(rowsOf({ nodes: nested(), ...model }))).toBe(expected);
  });

  it('finds changes that owners make in place, and only those', () => {
    const nodes = nested();
    const model: OxTreeViewModel = { nodes, childrenField: 'nodes', expandedKeys: ['0'] };
    const treeRows = rowsOf(model);
    expect(treeRows.update(model)).toBe(false);
    // The changes build on each other, and each is caught differently: the first two by the open
    // node's list, the third by expandability, the last by the keys.
    for (const change of [
      () => nodes[0].nodes.push({ text: 'new' }),
      () => nodes[0].nodes.reverse(),
      // A closed node becomes one that can be opened.
      () => nodes[1].nodes.push({ text: 'b0' }),
      () => model.expandedKeys!.push('1'),
    ]) {
      change();
      expect(treeRows.update(model)).toBe(true);
      // A second call must find nothing, which shows that the comparison state was renewed.
      expect(treeRows.update(model)).toBe(false);
    }
    expect(show(treeRows)).toBe('0:a- 0_0:new 0_1:a1+ 0_2:a0 1:b- 1_0:b0');
  });

  it('shows one page more when asked', () => {
    const model: OxTreeViewModel = {
      nodes: nested(),
      childrenField: 'nodes',
      canLoadMore: true,
      pageSize: 1,
    };
    const treeRows = rowsOf(model);
    // The rest row has position 2, so 2 - 1 + 1 = 2 roots are allowed. The rows themselves change
    // only with the next update.
    treeRows.showMore(treeRows.rows[1]);
    treeRows.update(model);
    expect(show(treeRows)).toBe('0:a+ 1:b');
  });
});
