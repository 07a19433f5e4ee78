import { ChangeDetectionStrategy, Component, inject, input, viewChild } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { whenIdle } from '@platform/core/utils/window';
import { LocalizationService } from '@client/data/client-localization-service';
import { Notices } from '@client/data/notices';
import type { SearchRequest } from '@client/data/records/search-records';
import type { ResultRow } from '@client/data/results/result-row';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { AppGridCount } from './grid/app-grid-count';
import { MissingRows } from './missing-rows';
import { getSortingOptions } from './result-columns';
import { copyOf, rowsPerBlock } from './result-list';
import type { ResultsModel } from './results-model';
import { SearchResultsGrid } from './search-results-grid';
import { AppTile } from './tiles/app-tile';

/** The rows of a list screen: a grid on the desktop; tiles with a bar to sort them on a phone. */
@Component({
  selector: 'app-results',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppGridCount, AppTile, MissingRows, OxDropdown, SearchResultsGrid],
  templateUrl: './results.html',
  styleUrl: './results.scss',
})
export class Results implements OnInit, OnDestroy {
  readonly model = input.required<ResultsModel>();

  protected readonly strings = appStrings;
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  protected sortingOptions: { field: string; title: string }[] = [];
  private readonly notices = inject(Notices);
  private readonly results = inject(SearchGridResultService);

  private readonly tiles = viewChild(AppTile);

  constructor() {
    const localization = inject(LocalizationService);
    // Columns, order and kinds of results are the user's own.
    inject(DataStoreService)
      .lateData.pipe(takeUntilDestroyed())
      .subscribe(() => void localization.restartScreen());
    // Who looks at rows opens one of them, and its pages should not wait for code. If that is lost here,
    // they learn so when they need it.
    whenIdle(() => void import('@client/viewer/viewer').catch(() => undefined));
  }

  ngOnInit(): void {
    this.sortingOptions = getSortingOptions(this.model().columns);
  }

  ngOnDestroy(): void {
    this.results.resetViewModel();
  }

  /** The rows that actions work on. */
  get selectedRows(): ResultRow[] {
    return this.tiles()?.selectedTiles ?? this.results.getSelectedRow() ?? [];
  }

  protected get sortBy(): string | undefined {
    return this.model().list.wanted?.SortBy;
  }

  protected get isAscending(): boolean {
    return this.model().list.wanted?.SortOrder === 'asc';
  }

  protected sort(changes: Partial<SearchRequest>): void {
    const { createRequest, list } = this.model();
    // What was chosen a moment ago still counts.
    const request = list.wanted ?? createRequest();
    list.search(copyOf(request, { Start: 0, MaxRows: rowsPerBlock, ...changes })).subscribe();
  }

  protected turnOrder(): void {
    if (this.model().list.wanted) {
      this.sort({ SortOrder: this.isAscending ? 'desc' : 'asc' });
    } else {
      this.notices.refuse(this.strings.selectSortByPreferenceMessage);
    }
  }
}
