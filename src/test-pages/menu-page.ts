/*
 * Builds menus of a chosen size and logs what is picked from them. One small menu is shown on the
 * page itself; a second set goes to the shell service, along with favourites and recent entries
 * derived from it. The click callbacks end in the same log method, whose list the template prints.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { OxMultiLevelMenu } from '@platform/panels/multi-level-menu/multi-level-menu';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type {
  OxShellFavoritesFolder,
  OxShellListEntry,
} from '@platform/shell/application-menu/menu-panel-model';
import type { OxMultiLevelMenuModel } from '@platform/shell/application-menu/multi-level-menu-model';
import { OxShellService } from '@platform/shell/shell-service';
import { OxView } from '@platform/views/view/view';

const areas = ['Finance', 'Purchasing', 'Sales', 'Production', 'Service'];
const types = ['E', 'T', 'R', 'P', undefined];

/** Five areas with four folders each, and the given number of entries in every folder. */
function createMenu(size: number, action: (item: OxMenuItem, options?: object) => void) {
  // Yields 26 + 20 × size items: News, 5 areas, 20 folders and their entries. Size 3 gives 86 and
  // the default of 60 gives 1,226. Folders get no action, and a parent stands before its children
  // in the list.
  const items: OxMenuItem[] = [{ id: 'news', caption: 'News', icon: 'mdi mdi-star', action }];
  for (const area of areas) {
    items.push({ id: area, caption: area, folder: true });
    for (const part of ['Setup', 'Operations', 'Reports', 'Archive']) {
      const parentId = `${area}-${part}`;
      items.push({ id: parentId, caption: part, parentId: area, folder: true });
      // Counting starts at 1, so the first entry gets "T" and the fifth wraps round to "E"; the
      // fourth has no subtype. A size that is not a number gives NaN, the comparison fails and the
      // folders stay empty.
      for (let number = 1; number <= size; number++) {
        items.push({
          id: `${parentId}-${number}`,
          parentId,
          caption: `${area} ${part.toLowerCase()} ${number}`,
          description: `Entry ${number} of ${area}`,
          OptionSubType: types[number % types.length],
          action,
        });
      }
    }
  }
  return items;
}

/** Fills the menu panel with a menu as large as its address asks for, and shows a menu of its own. */
@Component({
  selector: 'app-test-menu-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxMultiLevelMenu, OxView],
  template: `
    <ox-view [model]="{ title: 'Menus', showMenuButton: true }">
      <ox-multi-level-menu [model]="actionMenu" style="max-width: 400px" />
      <output data-testid="log">{{ entries.join(', ') }}</output>
    </ox-view>
  `,
})
export class TestMenuPage {
  protected readonly entries: string[] = [];
  protected readonly actionMenu: OxMultiLevelMenuModel = {
    menuSetId: 'Test_Actions',
    openLinkExternal: 'button',
    // Toggles the flag on the item itself. Each call of createMenu makes its own items, so this
    // does not touch those of the panel, although ids recur.
    onFavoriteAction: (item) => (item.favorite = !item.favorite),
    items: createMenu(3, (item, options) => this.log(item.caption, options)),
  };

  constructor() {
    const { size = '60', flat } = inject(ActivatedRoute).snapshot.queryParams;
    const shellService = inject(OxShellService);
    const items = createMenu(Number(size), (item, options) => this.log(item.caption, options));
    const open = ({ event }: { event: OxShellListEntry }, options?: object) =>
      this.log(event.text, options);
    // Takes entries 0 to 4 for the first folder and 5 to 9 for the second, after leaving out the
    // menu's folders. With 60 entries per folder, the first holds News and Finance setup 1 to 4.
    // If the menu is too small, slice simply returns fewer or none.
    const folders = ['Daily work', 'Month end'].map((category, index): OxShellFavoritesFolder => ({
      id: `folder-${index}`,
      category,
      limit: 3,
      items: items
        .filter(({ folder }) => !folder)
        .slice(index * 5, index * 5 + 5)
        .map(({ id, caption: text }) => ({ id, text, leftIcon: 'mdi mdi-file-outline' })),
      oxOnListItemClick: open,
    }));
    shellService.loadMenu({
      items,
      flat: !!flat,
      onFavoriteAction: (item) => (item.favorite = !item.favorite),
    });
    shellService.loadFavorites({
      flat: !!flat,
      lists: folders,
      // The folder may be absent, in which case the text ends in "undefined".
      oxOnFavoriteItemAction: (entry, folder) => this.log(`star ${entry.text} ${folder?.category}`),
      oxOnFavoriteFolderAction: ({ category }) => this.log(`edit ${category}`),
    });
    shellService.loadRecent({
      lists: [{ items: folders[1].items, oxOnListItemClick: open }],
    });
  }

  private log(text: string | undefined, options?: object): void {
    // Options are added as JSON when given, even if empty: "News {}" against plain "News".
    this.entries.push(options ? `${text} ${JSON.stringify(options)}` : `${text}`);
  }
}
