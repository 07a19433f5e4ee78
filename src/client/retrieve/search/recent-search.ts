/*
 * Lists the user's recent searches, newest first, and reads the whole list again after each
 * deletion instead of patching it. A tap fetches the full search by its id and broadcasts it for
 * the rest of the panel to take up. Deletions start from the list itself or from the removal of a
 * saved search with the same name. Both take the same path, and ids whose deletion is still
 * running are kept out of each reading.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize } from 'rxjs';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import type {
  OxSelectionListItem,
  OxSelectionListModel,
} from '@platform/components/selection-list/selection-list-model';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import { SearchEvents } from '@client/data/client-events';
import { AppConstants } from '@client/data/constants/app-constants';
import { SavedSearchType } from '@client/data/enums/search-enums';
import { VyrEventService } from '@client/data/event-service';
import { SearchService } from '@client/data/proxies/search-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';

/** The latest searches of the user. A tap takes one up again. */
@Component({
  selector: 'app-recent-search',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxSelectionList],
  template: `
    @if (recentSearchmodel.items?.length) {
      <ox-selection-list
        id="panelEditList"
        [model]="recentSearchmodel"
        (oxOnListItemClick)="getRecentSearch($event.event)"
        (oxOnDeleteItem)="deleteRecentSearch($event.event)"
      />
    }
  `,
})
export class AppRecentSearch {
  protected readonly recentSearchmodel: OxSelectionListModel = {
    mode: IOxSelectionListMode.Panel,
    header: oxStrKey(appStrings.$id, 'recentSearches'),
    enableEdit: true,
  };
  private readonly events = inject(VyrEventService);
  private readonly searchService = inject(SearchService);
  private readonly question = new ServerQuestion();
  /**
   * Another reading can finish while a deletion is under way and still contain the item. Ids in
   * here are filtered out, so the item doesn't flash back into the list.
   */
  private readonly idsInDeletion = new Set<unknown>();

  constructor() {
    this.getRecentSearches();
    // A search that was kept under a name goes together with the recent one of that name.
    this.events
      .on<string>(SearchEvents.SearchRemoved)
      .pipe(takeUntilDestroyed())
      .subscribe((name) => {
        // Names are compared exactly and only the first match goes. Before the first reading has
        // arrived there are no items, and nothing happens.
        const item = this.recentSearchmodel.items?.find(({ text }) => text === name);
        if (item) {
          this.deleteRecentSearch(item);
        }
      });
  }

  protected getRecentSearch({ id }: OxSelectionListItem): void {
    this.question.ask(this.searchService.getSavedSearch(id)).subscribe((search) => {
      if (search) {
        this.events.broadcast(SearchEvents.RecentSearchChanged, search);
      }
    });
  }

  /** The list has dropped the item already. It comes back when it can't be deleted. */
  protected deleteRecentSearch({ id }: OxSelectionListItem): void {
    this.idsInDeletion.add(id);
    this.searchService
      .deleteSavedSearch(id)
      .pipe(
        finalize(() => {
          // The id must go before the list is read again, or an item whose deletion failed would
          // stay hidden. This runs after success and failure alike.
          this.idsInDeletion.delete(id);
          this.getRecentSearches();
        }),
      )
      .subscribe();
  }

  /** Lists them anew. */
  getRecentSearches(): void {
    this.searchService.getSavedSearches().subscribe((searches) => {
      const timeOf = (date?: Date | string) => new Date(date ?? 0).getTime();
      // Sorting comes before the cut, so the oldest entries are the ones that fall away. Searches
      // without an entry date are left out.
      this.recentSearchmodel.items = searches
        .filter(
          ({ Id, SavedSearchType: type, EntryDate }) =>
            EntryDate && type === SavedSearchType.RecentSearch && !this.idsInDeletion.has(Id),
        )
        .sort((one, other) => timeOf(other.EntryDate) - timeOf(one.EntryDate))
        .slice(0, AppConstants.MAXRECENTSEARCHESINUI_DEFAULT)
        .map(({ Id, Name }) => ({ id: Id, text: Name }));
    });
  }
}
