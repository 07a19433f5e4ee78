/*
 * Shows the results of the latest search and decides, whenever the screen opens, whether a search
 * has to run. A request in the navigation state comes first, then the one that the list still
 * holds, and last the user's default search; if there is none, the search panel opens. The list is
 * provided in root and so outlives this component, which is why a return can find its rows in
 * place. New request texts go through run, which adds the settings of this screen, while repeats
 * hand the held request straight back to the list.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { Navigation } from '@angular/router';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxPullToRefresh } from '@platform/components/gestures/pull-to-refresh';
import type { OxPullToRefreshModel } from '@platform/components/gestures/pull-to-refresh';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { MenuActionsService } from '@client/actions/menu-actions-service';
import { RetrieveEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import { ContextMenuType } from '@client/data/enums/action-enums';
import { PredefinedSearch } from '@client/data/enums/search-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { SearchService } from '@client/data/proxies/search-service';
import { SearchRequest } from '@client/data/records/search-records';
import { SearchModelService } from '@client/data/results/search-model-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { createMenuOpeners } from '@client/shell/action-menu/action-menu-openers';
import type { ResultsMenuData } from '@client/shell/action-menu/result-actions-menu-model';
import { ColumnChooserViewModel } from '@client/shell/column-chooser/column-chooser-view-model';
import type { FolderForRows } from '@client/shell/folder-filter/folder-filter-node';
import { whenOpenedAgain } from '@client/shell/opened-again';
import { CommonActionsViewModel } from '@client/shell/results/common-actions-view-model';
import { rowsPerBlock } from '@client/shell/results/result-list';
import { ResultUpdates } from '@client/shell/results/result-updates';
import { Results } from '@client/shell/results/results';
import type { ResultsModel } from '@client/shell/results/results-model';
import { appStrings } from '@client/strings/app-strings';
import { RetrieveActionsMenuModel } from './retrieve-actions-menu-model';
import { createDefaultColumns } from './retrieve-columns';
import { RetrieveList } from './retrieve-list';
import { FieldedCriteriaViewModel } from './search/criteria/fielded-criteria-view-model';
import { Search } from './search/search';
import { SearchPreferencesService } from './search/search-preferences-service';
import { SearchRequestViewModel } from './search/search-request-view-model';

/** The results of a search. */
@Component({
  selector: 'app-retrieve',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgTemplateOutlet, OxNavLink, OxPullToRefresh, OxView, Results],
  templateUrl: './retrieve.html',
  styleUrl: './retrieve.scss',
})
export class Retrieve implements OnInit {
  protected readonly strings = appStrings;
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  /**
   * The menu's data is made by a callback when it is asked for, not here: the results view that it
   * reads doesn't exist yet while fields are being set.
   */
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'search'),
    // The rows take the focus once they are here.
    autoTabIndex: false,
    actions: {
      data: createMenuOpeners(inject(OxShellService), 'contextMenu', () => this.createMenuData()),
    },
  };
  protected readonly pullModel: OxPullToRefreshModel = { oxOnRefresh: () => this.searchAgain() };
  private readonly list = inject(RetrieveList);
  private readonly menuActions = inject(MenuActionsService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly searchModelService = inject(SearchModelService);
  private readonly searchPreferences = inject(SearchPreferencesService);
  private readonly searchService = inject(SearchService);
  private readonly shell = inject(OxShellService);
  /** A search that can't be had leaves the choice to the user. */
  private readonly defaultSearch = new ServerQuestion(() => this.showSearch());
  /** How the user came here. */
  private readonly navigation = inject(Router).currentNavigation();
  /**
   * Fields are set in the order they are written, so this must stay below list; above it, the
   * model would get undefined for its list.
   */
  protected readonly retModel: ResultsModel = {
    contextMenuType: ContextMenuType.Retrieve,
    columns: inject(ColumnChooserViewModel).readColumns(
      userPreferences.searchColumns,
      createDefaultColumns,
    ),
    columnsKey: userPreferences.searchColumns.key,
    list: this.list,
    createRequest: () => this.createRequest(),
  };

  /**
   * Reading a required view child before the template has been rendered throws, so it is read when
   * the menu needs its data and not in the constructor or ngOnInit.
   */
  private readonly resultsView = viewChild.required(Results);

  constructor() {
    inject(ResultUpdates).follow(this.list, '/retrieve');
    // A request in the navigation is tried first, also on a step through the browser's history.
    // Without one to run, such a step leaves the rows as they are, while another way of opening
    // the screen again repeats the search.
    whenOpenedAgain((navigation) => {
      if (!this.runRequestOf(navigation) && navigation?.trigger !== 'popstate') {
        this.searchAgain();
      }
    });
    // Injected here because the callback below runs later, outside the injection context, where
    // inject would throw.
    const commonActions = inject(CommonActionsViewModel);
    inject(VyrEventService)
      .on<FolderForRows>(RetrieveEvents.MoveToSelected)
      .pipe(takeUntilDestroyed())
      .subscribe((target) => commonActions.onMoveToSelection(target));
  }

  ngOnInit(): void {
    const { list } = this;
    list.show();
    // A request that came with the navigation wins over what the list holds, so nothing is
    // refreshed that would be replaced at once.
    if (this.runRequestOf(this.navigation)) {
      return;
    }
    // With nothing wanted yet, searchAgain goes on to the default search. Otherwise the rows stay,
    // and are fetched anew just when the list says that they are due.
    if (!list.wanted) {
      this.searchAgain();
    } else if (list.isDue) {
      list.refresh().subscribe();
    }
  }

  protected editSearch({ event }: OxComponentEventArgs): void {
    event.preventDefault();
    this.showSearch();
  }

  /** Finds everything that the user wants to be searched. */
  private createRequest(): SearchRequest {
    const { searchRequest } = new SearchRequestViewModel(this.searchPreferences.read());
    // The two settings come after the spread, so they override whatever the view model has set for
    // them.
    return new SearchRequest({ ...searchRequest, SaveAsRecent: true, SortOrder: 'desc' });
  }

  /**
   * Made anew on each call, so that the hiding rules see the rows that are selected now.
   */
  private createMenuData(): ResultsMenuData {
    return {
      viewModel: new RetrieveActionsMenuModel(this.menuActions, this.isMobile),
      gridSelectedRows: this.resultsView().selectedRows,
    };
  }

  private showSearch(): void {
    // The list notes the text before it asks the server, so after a failed search the panel opens
    // with the one that failed. Before the first run there is no text, and the model is asked for
    // with undefined.
    this.shell.showSlidePanel(Search, this.searchModelService.getModel(this.list.lastRun));
  }

  /** Runs the search with which the screen was opened, unless the list comes from it already. */
  private runRequestOf(navigation: Navigation | null): boolean {
    const state = navigation?.extras.state;
    const request = state?.['searchRequest'] as string | undefined;
    // The browser keeps the state with the history entry, so going back brings the same request
    // again. If its text equals the origin of the list, nothing runs; a fresh navigation with that
    // same text does run, as the user has asked for it anew.
    const isKnown = navigation?.trigger === 'popstate' || state?.['isRebuilt'];
    if (!request || (isKnown && request === this.list.origin)) {
      return false;
    }
    this.run(request);
    return true;
  }

  private searchAgain(): void {
    const { wanted } = this.list;
    if (wanted) {
      // The held request still has the settings that run gave it, so a changed row limit counts
      // from the next run, not from a repeat.
      this.list.search(wanted).subscribe();
    } else {
      this.runDefaultSearch();
    }
  }

  private runDefaultSearch(): void {
    const id = this.preferences.read(userPreferences.searchDefault);
    if (id.toLowerCase() === 'none') {
      this.showSearch();
      return;
    }
    // There are two ways to fail: an error reaches the callback given to defaultSearch, and an
    // empty answer reaches the else branch. Both end in the search panel.
    this.defaultSearch.ask(this.searchService.getSavedSearch(id)).subscribe((search) => {
      if (search) {
        // Dates such as "today" are those of the day on which the search was saved.
        const FieldedCriteria = search.FieldedCriteria?.map(
          (saved) => new FieldedCriteriaViewModel(saved).fieldedCriteria,
        );
        // The rebuilt criteria replace the saved ones because they come last. If the search has
        // none, the member is undefined and JSON.stringify leaves it out.
        this.run(JSON.stringify({ ...search, FieldedCriteria }));
      } else {
        this.showSearch();
      }
    });
  }

  /**
   * The list lays these settings over the parsed text but keeps the text itself unchanged as its
   * origin. That is what lets runRequestOf compare texts: the settings never become part of them.
   */
  private run(text: string): void {
    this.list.run(text, {
      PredefinedSearch: PredefinedSearch.None,
      MaxRows: this.isMobile ? rowsPerBlock : this.preferences.read(userPreferences.gridMaxRows),
    });
  }
}
