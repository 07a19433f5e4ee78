import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { filterByText } from '@platform/kit/list/list-navigation';
import type {
  OxShellFavoritesFolder,
  OxShellListEntry,
} from '@platform/shell/application-menu/menu-panel-model';

/**
 * The favourites whose text contains the given one, from all folders in one list. Each is a copy that
 * knows its folder's id. Without any match, a single entry says so.
 */
@Pipe({ name: 'oxShellFavoritesFilter' })
export class OxShellFavoritesFilterPipe implements PipeTransform {
  transform(
    folders: readonly OxShellFavoritesFolder[] | null | undefined,
    searchText: string,
  ): OxShellListEntry[] {
    const found = (folders ?? []).flatMap(({ id: folderId, items }) =>
      filterEntries(items, searchText).map((entry) => ({
        ...entry,
        extras: { ...entry.extras, folderId },
      })),
    );
    return found.length ? found : [{ notFound: true }];
  }
}

/** The entries whose text contains the given one, whatever the case. */
export function filterEntries(
  entries: readonly OxShellListEntry[] | undefined,
  searchText: string,
): OxShellListEntry[] {
  return filterByText(entries ?? [], searchText, ({ text }) => text ?? '');
}
