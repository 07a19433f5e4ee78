/*
 * Shows the rows of a list as tiles and handles taps on them. Each time the list replaces its
 * rows, the tiles are built anew, and when the end of the page comes into sight, further rows are
 * asked for and appended. The text of a tile is written on first drawing and kept on the tile
 * until its columns or the known names change. The list model holds the selected ids and the
 * scroll place, so both can be taken up again by a later instance. Column setup has to come before
 * the first tiles, because names are looked up for those columns.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  NgZone,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { AfterViewInit, DoCheck, OnDestroy, OnInit } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { Subscription, filter } from 'rxjs';
import { OxGesture } from '@platform/components/gestures/gesture';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { userPreferences } from '@client/data/constants/user-preferences';
import { EntityType } from '@client/data/enums/entity-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { NotLoaded } from '../../controls/not-loaded';
import { tileColumnsOf } from '../result-columns';
import { selectsFirstRow } from '../results-model';
import type { ResultsModel } from '../results-model';
import { TypeIcon } from '../type-icon';
import { ResultNamesService } from '../values/result-names';
import { TileLines } from './tile-lines';
import type { TileLine } from './tile-lines';

/** As long as "--ox-double-press". */
const doublePress = 400;

/**
 * Pairs a row with its written lines. Clearing `lines` is the way to have a tile written again,
 * since `linesOf` fills it only while it is undefined.
 */
interface Tile {
  row: ResultRow;
  /** Written when the tile is drawn. */
  lines?: TileLine[];
}

/**
 * The results of a list on a phone, one below the other. A tap opens a document and a long press selects
 * it; while something is selected, taps select, too.
 */
@Component({
  selector: 'app-tile',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NotLoaded, OxGesture, OxGrowingList, TypeIcon],
  templateUrl: './app-tile.html',
  styleUrl: './app-tile.scss',
})
export class AppTile implements OnInit, DoCheck, AfterViewInit, OnDestroy {
  readonly resTileModel = input.required<ResultsModel>();

  /** The rows of the selected tiles, in the order in which they were selected. */
  selectedTiles: ResultRow[] = [];
  protected readonly strings = appStrings;
  /** Changes in place, so that as many tiles stay drawn, until another search begins at its top. */
  protected tiles: Tile[] = [];
  protected isExpandable = false;
  /** The row of the tile that shows all columns. */
  protected expandedId?: string;
  /** The row whose document is being opened. */
  protected openedRow?: ResultRow;
  protected readonly opening = new ServerQuestion();
  private columns: OxGridColumn[] = [];
  /**
   * The first of `columns`, as many as the user's preference allows; used for each tile but the
   * expanded one.
   */
  private collapsedColumns: OxGridColumn[] = [];
  private lines!: TileLines;
  /**
   * Starts at minus infinity so that the very first tap is further than `doublePress` from any
   * toggle and gets through.
   */
  private toggleTime = -Infinity;
  private endWatcher?: IntersectionObserver;
  /**
   * The busy state at the previous check, against which `ngDoCheck` notices that loading has
   * ended.
   */
  private wasBusy = false;
  private readonly documentService = inject(DocumentService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly intl = inject(OxInternationalizationService);
  private readonly lateNames = new ServerQuestion();
  /**
   * The pending request for late names; each call of `addTiles` replaces it, so it is kept apart
   * from `subscription`.
   */
  private naming?: Subscription;
  private readonly preferences = inject(UserPreferenceService);
  private readonly resultNames = inject(ResultNamesService);
  private readonly results = inject(SearchGridResultService);
  private readonly router = inject(Router);
  private readonly subscription = new Subscription();
  private readonly zone = inject(NgZone);

  private readonly list = viewChild.required<OxGrowingList<Tile>>('list');
  private readonly end = viewChild.required<ElementRef<HTMLElement>>('end');

  ngOnInit(): void {
    const { columns, list } = this.resTileModel();
    this.columns = tileColumnsOf(columns);
    const lineCount = this.preferences.read(userPreferences.tileMaxFields);
    this.collapsedColumns = this.columns.slice(0, lineCount);
    // With five columns and a limit of three, a collapsed tile shows three lines and can be
    // expanded; with three columns or fewer there is nothing to expand.
    this.isExpandable = this.columns.length > lineCount;
    this.subscription.add(list.replaced.subscribe(() => this.showRows()));
    // Later, the tiles are gone and nothing is scrolled any more.
    const departures = this.router.events.pipe(filter((event) => event instanceof NavigationStart));
    this.subscription.add(departures.subscribe(() => this.keepView()));
    // A list that has already been searched may not announce its rows again, so they are shown
    // right away.
    if (list.request) {
      this.showRows();
    }
  }

  ngDoCheck(): void {
    const { isBusy, question } = this.resTileModel().list;
    // Who has come to the end meanwhile saw nothing load, and may have nowhere to scroll.
    if (this.wasBusy && !isBusy && !question.failure) {
      // Runs only on the change from busy to idle. After a failure the watcher is left alone, so
      // that an end still in sight does not ask again at once.
      this.watchEnd();
    }
    this.wasBusy = isBusy;
  }

  ngAfterViewInit(): void {
    const { view } = this.resTileModel().list;
    if (view) {
      // `drawn` is a count and `showUpTo` gets an index: 40 drawn tiles give 39, and no count
      // gives -1.
      this.list().showUpTo((view.drawn ?? 0) - 1);
      // A browser cuts `scrollTop` to the height that exists, so setting it waits until the
      // running code is done instead of happening here.
      queueMicrotask(() => (this.scroller!.scrollTop = view.scrollTop));
    }
    // The server is asked only when the growing list has nothing left to draw itself. `zone.run`
    // makes Angular notice what the callback changes.
    this.endWatcher = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting) && !this.list().hasMore) {
        this.zone.run(() => this.loadMore());
      }
    });
    this.watchEnd();
  }

  ngOnDestroy(): void {
    this.subscription.unsubscribe();
    this.naming?.unsubscribe();
    this.endWatcher?.disconnect();
  }

  /** Tells the watcher anew whether the end is in sight. */
  private watchEnd(): void {
    const end = this.end().nativeElement;
    // An observer reports a newly observed element once even if nothing moves. Observing the end
    // again therefore yields a fresh report when it has stayed in sight.
    this.endWatcher?.unobserve(end);
    this.endWatcher?.observe(end);
  }

  private get scroller(): HTMLElement | null {
    // The page scrolls in the surrounding `main` element, not in this component. Without one, the
    // kept position is 0.
    return this.element.closest('main');
  }

  private keepView(): void {
    this.resTileModel().list.view = {
      scrollTop: this.scroller?.scrollTop ?? 0,
      drawn: this.list().shown.length,
    };
  }

  // Rows

  private showRows(): void {
    const { list } = this.resTileModel();
    // A kept view means that the user's place still counts: the array is emptied in place and the
    // expanded tile stays expanded. Without a view, a new array, no expanded tile and the top of
    // the page mark a fresh start, and the view set here makes the next replacement count as the
    // same search.
    if (list.view) {
      this.tiles.length = 0;
    } else {
      this.tiles = [];
      this.expandedId = undefined;
      this.scroller?.scrollTo(0, 0);
      list.view = { scrollTop: 0 };
    }
    this.addTiles(list.rows);
    const { selectedIds } = list;
    if (
      !selectedIds.length &&
      list.rows.length &&
      selectsFirstRow(this.preferences, this.resTileModel())
    ) {
      // Pushes into the list's own array, so the automatic choice is remembered there as well.
      selectedIds.push(list.rows[0].Id);
    }
    // Must follow `addTiles`, which hands the rows to the service that flags them and looks them
    // up here.
    this.results.flagSelectedRow(selectedIds);
    this.selectedTiles = this.results.getSelectedRow(selectedIds) ?? [];
  }

  protected loadMore(): void {
    const { list } = this.resTileModel();
    // Takes just the rows that have no tile yet: with 50 tiles and 80 rows, those from index 50
    // on. This relies on tiles and rows having the same order.
    list.loadMore().subscribe(() => this.addTiles(list.rows.slice(this.tiles.length)));
  }

  private addTiles(rows: readonly ResultRow[]): void {
    const names = this.resultNames.read();
    const fields = this.columns.map(({ field }) => field);
    this.lines = new TileLines(names, this.intl);
    this.tiles.push(...rows.map((row) => ({ row })));
    const resTileModel = this.resTileModel();
    // The service gets all rows of the list, not just the added ones, because a selection may
    // include earlier tiles.
    this.results.setModel(resTileModel.list.rows);
    // The new request covers all rows, so the former one is dropped. When names arrive, the
    // written lines of every tile are cleared and `linesOf` writes them again.
    this.naming?.unsubscribe();
    this.naming = this.resultNames
      .addMissing(this.lateNames, names, resTileModel.list.rows, fields)
      .subscribe(() => this.tiles.forEach((tile) => (tile.lines = undefined)));
  }

  protected linesOf(tile: Tile): TileLine[] {
    const columns = tile.row.Id === this.expandedId ? this.columns : this.collapsedColumns;
    return (tile.lines ??= this.lines.create(tile.row, columns));
  }

  /** Shows all columns of a tile, and of no other one. */
  protected toggle(tile: Tile, element: HTMLElement): void {
    const { Id } = tile.row;
    this.toggleTime = Date.now();
    // The expanded tile has to be found before `expandedId` changes. Both tiles lose their lines
    // because both change their set of columns; if none was expanded, `tile` stands in for the
    // former one.
    const former = this.tiles.find(({ row }) => row.Id === this.expandedId) ?? tile;
    former.lines = tile.lines = undefined;
    this.expandedId = Id === this.expandedId ? undefined : Id;
    if (this.expandedId) {
      // Waits until the additional lines are drawn; before that, the element still has its
      // collapsed height.
      setTimeout(() => element.scrollIntoView({ behavior: 'smooth', block: 'nearest' }));
    }
  }

  // Selection

  protected tap(row: ResultRow): void {
    // The second of two quick taps must not reach the tile that has come under the finger.
    if (Date.now() - this.toggleTime < doublePress) {
      return;
    }
    if (this.selectedTiles.length) {
      this.toggleSelection(row);
    } else {
      this.open(row);
    }
  }

  protected toggleSelection(row: ResultRow): void {
    row.isRowSelected = !row.isRowSelected;
    // A new row goes to the end, which keeps the order of selection. Removal compares the row
    // objects themselves, not their ids.
    this.selectedTiles = row.isRowSelected
      ? [...this.selectedTiles, row]
      : this.selectedTiles.filter((other) => other !== row);
    this.resTileModel().list.selectedIds = this.selectedTiles.map(({ Id }) => Id);
  }

  /** Opens the current version of a document. */
  private open(row: ResultRow): void {
    // Rows of other types do not react to a plain tap.
    if (typeOf(row) !== EntityType.Document) {
      return;
    }
    this.openedRow = row;
    this.opening.ask(this.documentService.get(row.Id)).subscribe((answer) => {
      const Id = answer?.Version?.Id;
      // Without a version id in the answer the user stays on the list.
      if (Id) {
        void this.router.navigate(['viewer/documentversion'], { queryParams: { Id } });
      }
    });
  }
}
