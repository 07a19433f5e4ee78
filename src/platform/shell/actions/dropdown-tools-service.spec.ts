/*
 * Checks how the tools service remembers template tools, orders items and divides them between
 * toolbar and overflow list. Each test takes the service from `TestBed`, and a stubbed window
 * width is undone after it.
 */
import { TestBed } from '@angular/core/testing';
import type { OxActionItem } from './action-items';
import { OxDropdownToolsService } from './dropdown-tools-service';

describe('OxDropdownToolsService', () => {
  let service: OxDropdownToolsService;
  const ids = (items: readonly OxActionItem[]) => items.map(({ id }) => id).join('');

  beforeEach(() => (service = TestBed.inject(OxDropdownToolsService)));
  afterEach(() => vi.unstubAllGlobals());

  it('takes the template tools out once and applies them to the built-in tools', () => {
    const template = { id: 'a', sysType: 'template_exportToExcelGrid', caption: 'Export' };
    const items = [template, { id: 'b' }];
    expect(ids(service.removeSysTypeTemplateTools(items))).toBe('b');
    // A template is remembered by now, so the very same array comes back, templates included.
    expect(service.removeSysTypeTemplateTools(items)).toBe(items);
    const tool = { id: 'c', sysType: 'exportToExcelGrid', caption: 'Excel', icon: 'mdi' };
    // Only the caption changes: the template sets no icon, and unset properties leave the tool's
    // own value.
    expect(service.getFilteredData({ data: [tool] })).toEqual([{ ...tool, caption: 'Export' }]);
    service.clearOverriddenTools();
    expect(ids(service.removeSysTypeTemplateTools(items))).toBe('b');
  });

  it('puts items with a sequence first', () => {
    const items = [{ id: 'w', sequence: 3 }, { id: 'x' }, { id: 'y', sequence: 1 }, { id: 'z' }];
    // Sequence 1 precedes 3, then x and z keep their given order.
    expect(ids(service.sortTools(items))).toBe('ywxz');
  });

  // Width limits are inclusive: 768 allows one item, 1024 three, while 1025 leaves only the
  // model's maximum.
  it.each([
    { width: 768, most: 6, toolbar: 'a', rest: 'bcdefgh' },
    { width: 1024, most: 6, toolbar: 'abc', rest: 'defgh' },
    { width: 1025, most: 6, toolbar: 'abcdef', rest: 'gh' },
    { width: 1025, most: undefined, toolbar: 'abcdefgh', rest: '' },
    { width: 768, most: 0, toolbar: '', rest: 'abcdefgh' },
  ])('divides 8 items between toolbar and list: %o', ({ width, most, toolbar, rest }) => {
    vi.stubGlobal('innerWidth', width);
    const data = [...'abcdefgh'].map((id) => ({ id, showInToolBar: true }));
    // The hidden item must turn up in neither result.
    const model = { data: [...data, { id: 'i', hidden: true }], maxItemsInToolBar: most };
    expect(ids(service.getFilteredTools(model, true, true))).toBe(toolbar);
    expect(ids(service.getFilteredTools(model, false))).toBe(rest);
  });
});
