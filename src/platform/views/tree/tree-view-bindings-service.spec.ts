/*
 * Checks how rows become nodes, and how nodes lead back to rows, with a real data model and no
 * component. Rows are written as short text, put into the view Units and built into a tree, which
 * is then compared as text again. Each test gets its own services from TestBed, so views and
 * filters don't leak from one to the next.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxTreeBinding } from './tree-binding';
import type { OxTreeNode, OxTreeViewModel } from './tree-model';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

/** Rows such as "a<b", a below b. */
const rowsOf = (text: string): OxDataRow[] =>
  text.split(' ').map((part) => {
    // 'b<a' gives the row b with ParentID 'a' and Name 'B'. A part without '<' takes the default
    // parent and ends up at the top, as d does in the first case below.
    const [SysRowID, ParentID = ''] = part.split('<');
    return { SysRowID, ParentID, Name: SysRowID.toUpperCase() };
  });

/**
 * The binding names itself as its child, which makes the tree recursive: for row a the child
 * condition becomes ParentID = 'a', for each row found there it is filled again.
 */
const unit: OxTreeBinding = {
  id: 'unit',
  oxBinding: 'Units',
  displayColumns: ['Name'],
  topLevelFilter: "ParentID = ''",
  childBindings: [{ childBindingId: 'unit', filter: "ParentID = '?{SysRowID}'" }],
};

describe('OxTreeViewBindingsService', () => {
  let service: OxTreeViewBindingsService;
  let dataModel: OxDataViewModelService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    // The service doesn't inject the data model but reads OxDataViewModelService.current, so the
    // views added here must be in that same instance.
    dataModel = TestBed.inject(OxDataViewModelService);
    service = TestBed.inject(OxTreeViewBindingsService);
  });

  const show = (nodes: OxTreeNode[]): string =>
    nodes
      .map(({ text, nodes: below }) => text + (below.length ? `(${show(below)})` : ''))
      .join(' ');

  // The order matters: addShadowViews skips names without a view, so the rows come first, and
  // initializeModel finds the recursive views, which refreshTreeNodes would otherwise leave as an
  // empty list.
  function buildModel(rows: OxDataRow[], ...treeBindings: OxTreeBinding[]): OxTreeViewModel {
    dataModel.add('Units', rows);
    const model: OxTreeViewModel = { treeBindings };
    service.initializeModel(model, () => undefined);
    service.refreshTreeNodes(model);
    return model;
  }
  const nodesOf = (model: OxTreeViewModel) => model.nodes as OxTreeNode[];
  const nodeOf = (model: OxTreeViewModel, id: string) =>
    service.findNode(nodesOf(model), ({ sysRowID }) => sysRowID === id)!;

  it.each<[string, string, Partial<OxTreeBinding>, string]>([
    ['rows below their parents', 'a b<a c<b d', {}, 'A(B(C)) D'],
    // Each row once below the other, and no further.
    ['rows in a circle', 'a<b b<a', { topLevelFilter: "Name = 'A'" }, 'A(B)'],
    [
      'nothing below rows whose condition makes no sense',
      'a b<a',
      { childBindings: [{ childBindingId: 'unit', filter: 'ParentID == (' }] },
      'A',
    ],
    [
      'nothing below rows of the same binding without a condition',
      'a b c',
      { childBindings: [{ childBindingId: 'unit' }] },
      'A B C',
    ],
    [
      'a title with a count that is lower by one for all hidden rows',
      'a b c',
      {
        titleNodeText: 'Units',
        showCount: true,
        hiddenRule: "Name = 'A'",
        childBindings: [],
      },
      'Units (2)(B C)',
    ],
  ])('builds %s', (_, rows, binding, expected) => {
    // The spread replaces childBindings as a whole, so a case that gives a child without a filter
    // really has none. In the last case three rows less the hidden A give the count 2.
    expect(show(nodesOf(buildModel(rowsOf(rows), { ...unit, ...binding })))).toBe(expected);
  });

  it('puts the nodes below phantom rows in their place', () => {
    // No binding is marked as top level, so the first one, top, is. Its rows A and D vanish, and
    // their children come from unit.
    const top: OxTreeBinding = { ...unit, id: 'top', isPhantom: true };
    expect(show(nodesOf(buildModel(rowsOf('a b<a c<b d e<d'), top, unit)))).toBe('B(C) E');
  });

  it('compares with values as they are, whatever they look like', () => {
    // Pasted into the condition as plain text, this value would close the quotes and add an "or"
    // that lets other rows through. Only X, whose parent it is, may appear below A.
    const odd = "o'k' or Name <> '";
    const rows = [...rowsOf('a b c'), { SysRowID: 'x', ParentID: odd, Name: 'X' }];
    rows[0]['SysRowID'] = odd;
    const model = buildModel(rows, unit);
    expect(show(nodesOf(model))).toBe('A(X) B C');
    expect(service.buildFilter({ id: "o'k" }, "Name = '?{ID}'")).toBe("Name = 'o%_sq_%k'");
  });

  it('keeps the state of nodes that are built anew', async () => {
    const model = buildModel(rowsOf('a b<a'), unit);
    // The key 'a~b' means b below a; 'gone' belongs to no node and must be dropped.
    Object.assign(model, { expandedKeys: ['a', 'gone'], selectedKeys: ['a~b'] });
    dataModel.view('Units')!.addRow({ SysRowID: 'c', ParentID: 'a', Name: 'C' });
    service.refreshTreeNodes(model, true);
    // refreshTreeNodes empties selectedKeys and writes the surviving ones in a microtask, which
    // this lets run.
    await Promise.resolve();
    expect(show(nodesOf(model))).toBe('A(B C)');
    expect([model.expandedKeys, model.selectedKeys]).toEqual([['a'], ['a~b']]);
  });

  it('makes the row of a node current, within the rows that the node stands among', () => {
    const model = buildModel(rowsOf('a b<a c<a'), unit);
    const view = dataModel.view('Units')!;
    const answers: boolean[] = [];
    service.tryNodeSelect(model, nodeOf(model, 'c'), (success) => answers.push(success));
    expect(view.dataRow()?.['SysRowID']).toBe('c');
    expect(view.data.map((row) => row['SysRowID'])).toEqual(['b', 'c']);

    // The row has moved since the tree was built: its neighbours no longer hold it.
    view.tableData[1]['ParentID'] = 'elsewhere';
    service.tryNodeSelect(model, nodeOf(model, 'b'), (success) => answers.push(success));
    expect(answers).toEqual([true, false]);
    // Units counts as recursive because unit leads back to itself, so its filter is cleared and
    // all three rows return.
    service.clearRecursiveBindings(model);
    expect(view.count).toBe(3);
  });

  it('removes its own views with the last tree that uses them', () => {
    const first = buildModel(rowsOf('a'), unit);
    const second: OxTreeViewModel = { treeBindings: [unit] };
    service.initializeModel(second, () => undefined);
    service.removeShadowViews(first);
    // Both models share one additional view over the same table; it stays while the second is
    // still among its users.
    expect(dataModel.view('Units-Tree')).toBeDefined();
    service.removeShadowViews(second);
    expect(dataModel.view('Units-Tree')).toBeUndefined();
  });

  it('accepts drops as the bindings say', () => {
    const model = buildModel(rowsOf('a'), {
      ...unit,
      titleNodeText: 'Units',
      droppableEntities: [{ entityType: 'Part' }, { entityType: 'Bin', canDropOnTitle: true }],
    });
    const [title] = nodesOf(model);
    // Each pair holds the answer for the row's node, then for the title. Part lacks
    // canDropOnTitle, and Other isn't listed at all.
    const accepted = ['Part', 'Bin', 'Other'].map((entityType) =>
      [nodeOf(model, 'a'), title].map((node) => service.canDrop(model, { entityType }, node)),
    );
    expect(accepted).toEqual([
      [true, false],
      [true, true],
      [false, false],
    ]);
    // Without bindings the answer comes before the arguments are looked at, so even missing ones
    // are accepted.
    expect(service.canDrop({}, undefined, undefined)).toBe(true);
  });
});
