import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import type { OxShellFavoritesFolder } from '@platform/shell/application-menu/menu-panel-model';
import { filterEntries } from './favorites-filter';

/**
 * Leaves the entries whose text contains the given one: in a folder, or in a list of folders, of which
 * those without such entries are left out.
 */
@Pipe({ name: 'oxShellPanelListFilter' })
export class OxShellPanelListFilterPipe implements PipeTransform {
  transform(
    value: OxShellFavoritesFolder[] | null | undefined,
    text: string,
  ): OxShellFavoritesFolder[] | null;
  transform(value: OxShellFavoritesFolder, text: string): OxShellFavoritesFolder;
  transform(
    value: OxShellFavoritesFolder[] | OxShellFavoritesFolder | null | undefined,
    text: string,
  ): OxShellFavoritesFolder[] | OxShellFavoritesFolder | null {
    if (!value) {
      return null;
    }
    const filterFolder = (folder: OxShellFavoritesFolder) => ({
      ...folder,
      items: text ? filterEntries(folder.items, text) : (folder.items ?? []),
    });
    if (!Array.isArray(value)) {
      return filterFolder(value);
    }
    return text ? value.map(filterFolder).filter(({ items }) => items.length > 0) : value;
  }
}
