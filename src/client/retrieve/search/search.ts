/*
 * Holds the request that the search panel edits and sends it to the results page. Typed text,
 * criteria rows and kept searches come in through the template and through events, and the parts
 * of the panel share one view model that is replaced whenever a search starts anew. Running a
 * search checks the rows, waits for the preferences if need be, and navigates with a JSON copy, so
 * the text as typed stays in the panel. The same JSON is remembered, so that a search coming back
 * to the panel is not loaded over what is there.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { OxButtonStyle, OxButtonType } from '@platform/core/enums/control-enums';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { SearchEvents } from '@client/data/client-events';
import { LocalizationService } from '@client/data/client-localization-service';
import { sentText } from '@client/data/conversions/date-text';
import { VyrEventService } from '@client/data/event-service';
import { SearchRequest } from '@client/data/records/search-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { AdvancedSearch } from './advanced-search';
import { areComplete } from './criteria/fielded-criteria-view-model';
import type { FieldedCriteriaViewModel } from './criteria/fielded-criteria-view-model';
import { quickSearchText } from './quick-search';
import { AppRecentSearch } from './recent-search';
import { AppSavedSearch } from './saved-search';
import { SearchPreferencesService } from './search-preferences-service';
import { SearchRequestViewModel, includesAnything } from './search-request-view-model';
import type { KeptSearch } from './search-request-view-model';

/** The slide-out in which the user says what to search for. */
@Component({
  selector: 'app-search',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    AdvancedSearch,
    AppRecentSearch,
    AppSavedSearch,
    OxBaseSlidingPanelComponent,
    OxButton,
    OxNavLink,
    OxSearchBox,
  ],
  templateUrl: './search.html',
  styleUrl: './search.scss',
})
export class Search extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly OxButtonType = OxButtonType;
  protected readonly searchModel: OxSearchBoxModel = {
    searchValue: '',
    autoFocus: true,
    supportsFocus: true,
  };
  /** The search that was run or shown last, as JSON text. */
  private knownSearch?: string;
  /** The rows of the fielded criteria, from the top. */
  searchComponents: readonly FieldedCriteriaViewModel[] = [];
  /** The preferences, which a search waits for. */
  protected readonly loading = new ServerQuestion();
  private readonly bulkData = inject(BulkDataService);
  private readonly dataStore = inject(DataStoreService);
  private readonly events = inject(VyrEventService);
  private readonly localization = inject(LocalizationService);
  private readonly preferences = inject(SearchPreferencesService);
  /**
   * Must stand below the injected preferences: fields are set from top to bottom, and
   * createRequest reads them at once.
   */
  searchRequestVM = this.createRequest();

  private readonly recentSearch = viewChild(AppRecentSearch);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'Search', configKey: 'app-search' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // The request is built with whatever preferences are known at that moment, so the kinds of
    // results may have to be filled in later.
    this.subs.sink = this.dataStore.lateData.subscribe(() => this.takeLatePreferences());
    this.subs.sink = this.events
      .on<{ comp: readonly FieldedCriteriaViewModel[] }>(SearchEvents.FieldedCriteriaChanged)
      .subscribe(({ comp }) => (this.searchComponents = comp));
    // A deleted search must not stay in the panel, or its id would go along with the next save.
    this.subs.sink = this.events
      .on(SearchEvents.SearchRemoved)
      .subscribe(() => this.updateSearchRequestVM());
    this.subs.sink = this.events.on(SearchEvents.Search).subscribe(() => this.search());
    // A new panel is left to ngAfterViewInit. This covers one that exists already and is opened
    // again, perhaps with another search.
    this.model.onPanelComponentLoaded = (isNew) => isNew || this.showEdited();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // Not while the page is being drawn.
    queueMicrotask(() => this.showEdited());
  }

  /** The panel stays while it is closed, and searches may have been made meanwhile. */
  override activate(): void {
    super.activate();
    // The list of recent searches may not be drawn yet. It reads its entries itself when it is
    // created.
    this.recentSearch()?.getRecentSearches();
  }

  /** Shows the search that is to be edited, before the user can type anything. */
  private showEdited(): void {
    const edited = this.model.data as string | undefined;
    // A search that this panel has just run is known already. Loading it again would replace the
    // typed text with its expanded form and drop later edits.
    if (edited && edited !== this.knownSearch) {
      this.knownSearch = edited;
      this.events.broadcast(SearchEvents.SearchChanged, JSON.parse(edited));
    }
  }

  /** Hands the request to the screen of results, unless something in it is unfinished. */
  search(): void {
    const { searchRequest, errors } = this.searchRequestVM;
    // Comes before the check, so that the rows can report their latest state through
    // FieldedCriteriaChanged.
    this.events.broadcast(SearchEvents.FieldedCriteriaRefresh);
    if (!areComplete(this.searchComponents) || !errors.isValidModel) {
      return;
    }
    if (!this.preferences.areLoaded) {
      // Starts over once the data is there, so the rows are checked again and the request is built
      // from what the panel holds by then.
      this.loading.ask(this.bulkData.loadBulkData()).subscribe(() => this.search());
      return;
    }
    const text = this.searchModel.searchTerm ?? '';
    const preferences = this.preferences.read();
    // A copy: what is saved afterwards is what the user has entered.
    const request = new SearchRequest({
      ...searchRequest,
      ...this.preferences.readOrder(),
      FieldedCriteria: this.searchComponents.map((row) => row.fieldedCriteria),
      SaveAsRecent: true,
      TextCriteria: text && quickSearchText(text, preferences),
      WholeStringMatch: text ? preferences.wholeStringMatch : searchRequest.WholeStringMatch,
    });
    // Remembered before the page changes, so that showEdited recognises this search if the panel
    // is given it back.
    this.knownSearch = JSON.stringify(request);
    this.events.broadcast(SearchEvents.Collapse);
    void this.localization.refreshPage('/retrieve', { searchRequest: this.knownSearch });
  }

  protected takeText(text: string): void {
    // Kept as typed, without quotes or wildcard. Those are added only to the copy that search()
    // sends, so a saved search doesn't collect them.
    this.searchRequestVM.searchRequest.TextCriteria = text;
    this.events.broadcast(SearchEvents.SearchRequestChanged);
  }

  /** Starts anew, from a kept search or from nothing. */
  protected updateSearchRequestVM(search: KeptSearch = {}): void {
    // A new view model, not a cleared one: a save still under way compares the objects to see
    // whether the panel has moved on.
    this.searchRequestVM = this.createRequest();
    // Comes after the preferred kinds have been set, so a kept search brings its own. Its id and
    // type come along too, and decide later whether saving updates it.
    Object.assign(this.searchRequestVM.searchRequest, search);
    this.searchModel.searchTerm = sentText(search.TextCriteria);
  }

  protected clear({ event }: OxComponentEventArgs): void {
    event.preventDefault();
    this.updateSearchRequestVM();
    // Sent after the request has been replaced, so listeners that reset themselves already find
    // the new one.
    this.events.broadcast(SearchEvents.Clear);
  }

  /** Asks for the kinds of results that the user prefers, unless some are chosen already. */
  private takeLatePreferences(): void {
    const { searchRequestVM } = this;
    // Kinds that were chosen by hand or came with a kept search must survive the late arrival of
    // the preferences.
    if (!includesAnything(searchRequestVM.searchRequest)) {
      searchRequestVM.includePreferredKinds(this.preferences.read());
    }
  }

  private createRequest(): SearchRequestViewModel {
    return new SearchRequestViewModel(this.preferences.read());
  }
}
