import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { OxButtonStyle, OxButtonType } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { SearchEvents } from '@client/data/client-events';
import { LocalizationService } from '@client/data/client-localization-service';
import { VyrEventService } from '@client/data/event-service';
import { SearchRequest } from '@client/data/records/search-records';
import { rowsPerBlock } from '@client/shell/results/result-list';
import { appStrings } from '@client/strings/app-strings';
import { AdvancedSearch } from './advanced-search';
import type { FieldedCriteriaViewModel } from './criteria/fielded-criteria-view-model';
import { quickSearchText } from './quick-search';
import { SearchPreferencesService } from './search-preferences-service';
import { SearchRequestViewModel } from './search-request-view-model';

/** The slide-out in which the user says what to search for. */
@Component({
  selector: 'app-search',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AdvancedSearch, OxBaseSlidingPanelComponent, OxButton, OxNavLink, OxSearchBox],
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
  /** The rows of the fielded criteria, from the top. */
  searchComponents: readonly FieldedCriteriaViewModel[] = [];
  private readonly events = inject(VyrEventService);
  private readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly localization = inject(LocalizationService);
  private readonly preferences = inject(SearchPreferencesService);
  searchRequestVM = this.createRequest();

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'Search', configKey: 'app-search' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.events
      .on<{ comp: readonly FieldedCriteriaViewModel[] }>(SearchEvents.FieldedCriteriaChanged)
      .subscribe(({ comp }) => (this.searchComponents = comp));
    this.subs.sink = this.events
      .on(SearchEvents.SearchRemoved)
      .subscribe(() => (this.searchModel.searchTerm = ''));
    this.subs.sink = this.events.on(SearchEvents.Search).subscribe(() => this.search());
  }

  /** Hands the request to the screen of results, unless something in it is unfinished. */
  search(): void {
    const { searchRequest, errors } = this.searchRequestVM;
    this.events.broadcast(SearchEvents.FieldedCriteriaRefresh);
    searchRequest.SaveAsRecent = true;
    searchRequest.FieldedCriteria = this.searchComponents.map((row) => row.fieldedCriteria);
    // Every row is asked, so that each can say what it lacks.
    const isUnfinished = this.searchComponents
      .map((row) => !row.errors.isValidModel || row.isFieldedCriteriaEmpty())
      .includes(true);
    if (!errors.isValidModel || isUnfinished) {
      return;
    }
    Object.assign(searchRequest, this.preferences.readOrder());
    if (this.isMobile) {
      searchRequest.MaxRows = rowsPerBlock;
    }
    const text = this.searchModel.searchTerm ?? '';
    searchRequest.TextCriteria = text;
    if (text) {
      const preferences = this.preferences.read();
      searchRequest.TextCriteria = quickSearchText(text, preferences);
      searchRequest.WholeStringMatch = preferences.wholeStringMatch;
    }
    this.events.broadcast(SearchEvents.Collapse);
    // A loaded saved search has members that no request knows.
    const request = JSON.stringify(new SearchRequest(searchRequest));
    void this.localization.refreshPage('/retrieve', { searchRequest: request });
  }

  protected takeText(text: string): void {
    this.searchRequestVM.searchRequest.TextCriteria = text;
  }

  protected clear({ event }: OxComponentEventArgs): void {
    event.preventDefault();
    this.searchModel.searchTerm = '';
    this.searchComponents = [];
    this.searchRequestVM = this.createRequest();
    this.events.broadcast(SearchEvents.Clear);
  }

  private createRequest(): SearchRequestViewModel {
    return new SearchRequestViewModel(this.preferences.read());
  }
}
