/*
 * Checks the search logic against a stub panel made of plain state and spies, without drawing a
 * component. Each test builds its own model, panel and search with `setUp`, and then types through
 * the search box model's `onChange`, which skips the debounce.
 */
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { OxShellMenuPanelModel } from '@platform/shell/application-menu/menu-panel-model';
import { OxMenuPanelSearch } from './menu-panel-search';
import type { OxMenuPanelTab } from './menu-panel-search';

const items: OxMenuItem[] = [
  { id: '1', caption: 'Sales entry', OptionSubType: 'E' },
  { id: '2', caption: 'Sales report', OptionSubType: 'R' },
  { id: '3', caption: 'Stock report', OptionSubType: 'R' },
];

function setUp(isMobile = false) {
  const model: OxShellMenuPanelModel = {
    menuModel: { items },
    favoritesModel: {},
    recentModel: { items: [{ text: 'Sales yesterday' }, { text: 'Stock' }] },
  };
  const panel = {
    model,
    isMobile,
    currentTab: 'menu' as OxMenuPanelTab,
    hideSecondaryPanel: vi.fn(),
    restoreTab: vi.fn(),
    focusSearchBox: vi.fn(),
    focusFirstResult: vi.fn(),
  };
  const search = new OxMenuPanelSearch(panel);
  const type = (text: string) => search.searchModel.onChange!(text);
  // Joins the ids in the order of the results, so '12' stands for entries 1 and 2.
  const found = () => search.menuSearchData.map(({ id }) => id).join('');
  return { panel, search, type, found };
}

describe('the search of the menu panel', () => {
  it('keeps the type that was chosen until the user leaves the menu', () => {
    const { panel, search, type, found } = setUp();
    type('sales');
    expect(found()).toBe('12');
    search.getFilterByType('R');
    expect(found()).toBe('2');
    // Spaces and capitals are dropped before the search, and type R still applies, so both reports
    // are found.
    type(' REPORT ');
    expect(found()).toBe('23');

    panel.currentTab = 'recent';
    type('SALES ');
    search.followTab();
    expect(search.recentSearchData).toEqual([{ text: 'Sales yesterday' }]);
    // Leaving for the recent tab cleared type R, so entry 1 is back beside entry 2.
    panel.currentTab = 'menu';
    search.followTab();
    expect(found()).toBe('12');
  });

  it('shows what was there before, once the text is empty', () => {
    const { panel, search, type } = setUp();
    type('sales');
    expect(panel.focusFirstResult).toHaveBeenCalled();
    type('');
    expect(search.isSearching).toBe(false);
    expect(panel.restoreTab).toHaveBeenCalled();
    expect(panel.focusSearchBox).toHaveBeenCalled();
  });

  it('leaves the menu of a phone to itself, with the type to show', () => {
    const { panel, search, type, found } = setUp(true);
    const { menuModel } = panel.model;
    type('sales');
    search.getFilterByType('R');
    expect(found()).toBe('');
    expect(panel.focusFirstResult).not.toHaveBeenCalled();
    expect(menuModel.searchTerm).toBe('sales');
    // The predicate looks at the type alone, so 'Stock report' passes although the text is
    // 'sales'; the text travels separately in `searchTerm`.
    expect(items.filter(menuModel.isListed!).map(({ id }) => id)).toEqual(['2', '3']);
    search.getFilterByType('');
    expect(menuModel.isListed).toBeUndefined();
  });
});
