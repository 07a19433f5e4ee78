/*
 * Puts a table of records on the screen and passes nearly all the work to helper objects that each
 * hold a reference back to the grid, so they reach each other through it. The model and the
 * settings are the state they share. Each Angular check takes columns first, then rows, then the
 * slots to draw, while events that bypass Angular end in `redraw()`. A change of order goes
 * through `rearrange()`, which tells the application or the loader before it takes the rows over.
 * Queries report their start and end here, and that count decides whether the grid shows as
 * loading.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  ErrorHandler,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewChecked } from '@angular/core';
import { OxBindingItem } from '@platform/components/binding/binding-item';
import { OxButton } from '@platform/components/button/button';
import { OxContextMenu } from '@platform/components/menu/context-menu';
import type { OxContextMenuModel } from '@platform/components/menu/context-menu';
import { OxPopover } from '@platform/components/tooltip/popover';
import { OxToolTip } from '@platform/components/tooltip/tooltip';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxDataFilter } from '@platform/data/criteria/data-filter';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { Observable } from 'rxjs';
import { OxButtonGroup } from '@platform/inputs/button-group/button-group';
import { fitColumns } from './columns/column-fitting';
import { OxGridFoot } from './aggregates/grid-foot';
import { OxGridAggregates } from './aggregates/grid-aggregates';
import { OxGridColumnMenus } from './columns/column-menus';
import { OxGridColumns } from './columns/grid-columns';
import { OxGridHeaderChecks } from './columns/header-checks';
import { OxGridCopy } from './copy/grid-copy';
import { OxGridDetails } from './details/grid-details';
import { OxGridActionKeys } from './editing/action-keys';
import { OxGridEditKeys } from './editing/edit-keys';
import { OxGridEditing } from './editing/grid-editing';
import { readStoredFilter } from './filters/filter-conditions';
import { OxGridFilters } from './filters/grid-filters';
import { OxGridEditMode } from './model/grid-editing-options';
import type { OxGridEditState } from './model/grid-editing-options';
import { OxGridRowDragging } from './dragging/row-dragging';
import { OxGridGroups } from './groups/grid-groups';
import { OxGridExport } from './export/grid-export';
import { OxGridEvents } from './grid-events';
import { OxGridGroupPanel } from './groups/group-panel';
import { OxGridConstants } from './model/grid-constants';
import { OxGridEvent } from './model/grid-event';
import type { OxGridCellClick, OxGridModel, OxGridShownColumn } from './model/grid-model';
import type { OxGridKey } from './model/grid-selection-options';
import { createGridSettings } from './model/grid-settings';
import type { OxGridDataState, OxGridSort } from './model/grid-state';
import { gridStrings } from './model/grid-strings';
import type { OxGridSavedSettings } from './model/saved-settings';
import { OxGridPaste } from './paste/grid-paste';
import type { OxGridClipboard } from './paste/grid-paste';
import { OxGridCurrentRow } from './rows/current-row';
import { OxGridLoading } from './rows/grid-loading';
import { OxGridPaging } from './rows/grid-paging';
import { OxGridRows } from './rows/grid-rows';
import { OxGridRowRules } from './rows/row-rules';
import { OxGridRowWriter } from './rows/row-writer';
import { OxGridViewFollower } from './rows/view-follower';
import { OxGridSaving } from './saved-settings/grid-saving';
import { OxGridSelection } from './selection/grid-selection';
import { OxGridSelectAll } from './selection/select-all';
import { OxGridSelectorService } from './selection/selector-service';
import { OxGridActiveCell } from './table/active-cell';
import { titleCutText } from './table/cut-text';
import { OxGridBody } from './table/grid-body';
import { OxGridHead } from './table/grid-head';
import { OxGridPager } from './table/grid-pager';
import { OxGridScrolling } from './table/grid-scrolling';
import { OxGridSight } from './table/grid-sight';
import { OxGridSlots } from './table/grid-slots';
import { OxLoadingSign } from './table/loading-sign';

/** How long a press on a link waits for its row to become the current one, in milliseconds. */
const linkDelay = 100;

/**
 * A table of records, however many: of the screen, of a data view, or of a loader that delivers them
 * part by part. Its model describes it and receives its events; each of its fields below does one part
 * of the work.
 */
@Component({
  selector: 'ox-grid',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxButton,
    OxBindingItem,
    OxContextMenu,
    OxButtonGroup,
    OxGridBody,
    OxGridFoot,
    OxGridGroupPanel,
    OxGridHead,
    OxGridPager,
    OxPopover,
    OxToolTip,
  ],
  templateUrl: './grid.html',
  styleUrls: [
    '../components/check-box/check-control.scss',
    '../components/check-box/check-box.scss',
    './grid.scss',
  ],
  host: {
    '[class.ox-auto-size-container]': 'model.autoSize === "container"',
    '(focusin)': 'activeCell.take($event.target)',
    '(keydown)': 'useKey($event)',
  },
})
export class OxGrid extends OxGridEvents implements AfterViewChecked {
  readonly strings = gridStrings;
  readonly settings = createGridSettings();
  /**
   * Fields are set from top to bottom, and each part gets the grid while those below are still
   * undefined. A part must therefore not read a later part in its own constructor, only once its
   * methods are called, and moving a field can matter.
   */
  readonly loading = new OxGridLoading(this);
  readonly details = new OxGridDetails(this);
  readonly groups = new OxGridGroups(this);
  readonly slots = new OxGridSlots(this);
  readonly paging = new OxGridPaging(this);
  readonly saving = new OxGridSaving(this);
  readonly dragging = new OxGridRowDragging(this);
  readonly columns = new OxGridColumns(this);
  readonly columnMenus = new OxGridColumnMenus(this);
  readonly headerChecks = new OxGridHeaderChecks(this);
  readonly rows = new OxGridRows(this);
  readonly aggregates = new OxGridAggregates(this);
  readonly filters = new OxGridFilters(this);
  readonly writer = new OxGridRowWriter(this);
  readonly follower = new OxGridViewFollower(this);
  readonly currentRow = new OxGridCurrentRow(this);
  readonly rowRules = new OxGridRowRules(this);
  readonly selection = new OxGridSelection(this);
  readonly selectAll = new OxGridSelectAll(this);
  readonly activeCell = new OxGridActiveCell(this);
  readonly editing = new OxGridEditing(this);
  readonly editKeys = new OxGridEditKeys(this);
  readonly actionKeys = new OxGridActionKeys(this);
  /**
   * Idle until `ngAfterViewInit()` gives it the scroller to follow; `ngOnDestroy()` stops it
   * again.
   */
  readonly sight = new OxGridSight();
  readonly scrolling = new OxGridScrolling(this);
  protected readonly buttonStyle = OxButtonStyle.Outline;
  protected readonly sign = new OxLoadingSign();
  private readonly copying = new OxGridCopy(this);
  protected readonly pasting = new OxGridPaste(this);
  private readonly exporting = new OxGridExport(this);
  private readonly selectors = inject(OxGridSelectorService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly changeDetector = inject(ChangeDetectorRef);
  /**
   * Read once when the grid is created, so `rowHeight` doesn't switch between phone and desktop
   * heights later on.
   */
  private readonly isOnPhone = inject(OxFeatureDetectionService).browserIsMobile();
  /** Whether columns wait for rows to get the width of their content; all of these are drawn then. */
  mustFitColumns = false;
  /**
   * The number of queries under way. It is a count and not a flag because queries can overlap:
   * after two starts and one end it is 1, and the grid still shows as loading.
   */
  private queryCount = 0;

  /**
   * Static queries are filled in before the first check, so both elements are at hand early. In
   * return they must not stand inside a conditional or repeated block of the template.
   */
  @ViewChild('scroller', { static: true }) private scroller!: ElementRef<HTMLElement>;
  @ViewChild('tableElement', { static: true }) private tableElement!: ElementRef<HTMLElement>;
  /**
   * Not static, so it is undefined until the view has been drawn; hence the optional calls in the
   * scroll callbacks.
   */
  @ViewChild(OxGridBody) private body?: OxGridBody;

  override getDefaultModel(): Partial<OxGridModel> {
    return { ...super.getDefaultModel(), objectName: 'OxGrid', configKey: 'ox-grid' };
  }

  // Life cycle

  override initializeModel(): void {
    super.initializeModel();
    const { model, paging } = this;
    // These defaults fill in only null or undefined, so a `false` from the screen is kept.
    model.navigable ??= true;
    model.pageable ??= false;
    model.allowCopyOptions ??= true;
    // Here 0 counts as not given too, since virtual scrolling needs a real height to work out
    // which rows are in sight.
    if (model.scrollable === 'virtual') {
      model.rowHeight ||= OxGridConstants.VirtualScrollRowHeight;
    }
    // Rows that users drag into an order can't be sorted or grouped as well. Unlike the defaults
    // above, this overwrites what the screen has set, and it empties any sort and group already
    // there.
    if (model.rowReorder?.enabled) {
      Object.assign(model, { isDraggableItems: true, isDroppableItems: true });
      Object.assign(model, { sortable: false, sort: [], groupable: false, group: [] });
    }
    this.selectors.registerBindingForSelectAll(model, this.settings);
    const hasMenu = model.allowCopyOptions || model.editable;
    // As copying is allowed by default, a grid goes without a menu of its own only if
    // `allowCopyOptions` is off and it isn't editable. A menu from the screen is left alone.
    model.contextMenuModel ??= hasMenu ? this.createMenu() : undefined;
    // A filter that the settings already hold wins over the stored one. The stored one is read
    // against the model's columns, or against an empty list if there are none yet.
    this.settings.filter ??=
      model.savedFilter && readStoredFilter(model.savedFilter, model.columns ?? []);
    paging.readPageSize();
    this.mustFitColumns = true;
  }

  /**
   * Whether the copy item exists is settled here once, while `hideItem` reads the model at each
   * call. Setting `disablePasteNew` later thus takes effect without a new menu, but changing
   * `allowCopyOptions` does not.
   */
  private createMenu(): OxContextMenuModel {
    const { allowCopyOptions } = this.model;
    return {
      items: [
        ...this.pasting.menuItems,
        ...(allowCopyOptions ? [{ ...this.copying.menuItem, divider: true }] : []),
      ],
      hideItem: ({ id }) =>
        (id === 'pasteNew' && this.shouldHidePasteNew()) ||
        (id === 'pasteUpdate' && this.shouldHidePasteUpdate()),
    };
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // The new loader has to be in place before the check below, which asks whether loading is
    // custom and then rebinds. With such a loader, new `data` causes a rebind as well.
    if (key === 'loader') {
      this.loading.setLoader(this.model.loader);
    }
    if (this.loading.isCustomLoading && (key === 'loader' || key === 'data')) {
      this.loading.rebind();
    }
    if (['pageSize', 'pageable', 'scrollable'].includes(key)) {
      this.paging.readPageSize();
    }
    if (key === 'hidden' || key === 'oxBindingLoading') {
      this.registerBinding();
    }
  }

  /**
   * Angular calls this on each check of the parent, even if nothing changed. The order matters:
   * stored settings come back first, so that columns and rows are made from them in the same pass,
   * and the columns are up to date before the rows are laid out.
   */
  override ngDoCheck(): void {
    super.ngDoCheck();
    this.saving.restore();
    this.columns.update();
    this.updateRows();
    this.loading.update();
    this.headerChecks.update();
    // Only the value `true` itself loads the editors; other truthy values don't. Loading isn't
    // waited for, so the rest of this pass goes on without them.
    if (this.model.editable === true) {
      void this.editing.load();
    }
    this.selection.update();
    this.settings.inHelpMode = !!this.oxShellService.model.inHelpMode;
    this.sign.update(this.isLoading, () => this.redraw());
  }

  /** Takes changed rows over, with what refers to them. */
  updateRows(): void {
    // Taken before `rows.update()`, so that the selection is handed the locator from before the
    // change. Reading it afterwards could give the one for the new rows, by which the old places
    // can't be found.
    const { locator } = this.rows;
    this.scrolling.holdStill(() => {
      const isChanged = this.rows.update();
      if (isChanged) {
        this.selection.followRows(locator);
        this.currentRow.findAgain();
        this.editing.followRows();
        this.paging.stayWithinRows();
      }
      // Runs even if the rows are the same, because what stands in the slots can change without
      // them: opening a group only changes the model's `expandedGroupRowsKey` and then calls
      // `updateRows()`.
      this.slots.update();
      return isChanged;
    });
  }

  /** Draws the grid anew after something that Angular doesn't know of. */
  redraw(): void {
    // Timers, microtasks and listeners can call this before the first drawing is done or after the
    // grid is gone; then there is nothing to draw and the call does nothing.
    if (this.ngAfterViewInitCompleted && !this.ngDestroyCompleted) {
      // `detectChanges()` checks the grid's own template but doesn't run its `ngDoCheck()`, so
      // columns and slots have to be brought up to date by hand first.
      this.columns.update();
      this.slots.update();
      this.changeDetector.detectChanges();
    }
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.model.afterViewInit = true;
    const scroller = this.scroller.nativeElement;
    // Pointer and scroll events come in great numbers, and inside the zone each would set off a
    // check of the whole application. Outside it Angular doesn't notice them, so the callbacks
    // must do their own drawing, through the body or `redraw()`.
    this.oxComponentShared.zone.runOutsideAngular(() => {
      scroller.addEventListener('pointerover', titleCutText);
      this.sight.follow(scroller, {
        onStart: () => this.loading.forgetFailure(),
        onScroll: () => this.body?.showSight(),
        onRest: () => this.body?.comeToRest(),
        onResize: () => this.redraw(),
      });
    });
    // Index 0 needs no scrolling, as the grid starts at the top, and a negative one has no row.
    // The microtask lets the present check finish before anything scrolls.
    if (this.settings.currentRowIndex > 0) {
      queueMicrotask(() => this.scrolling.reveal(this.settings.currentRowIndex));
    }
  }

  ngAfterViewChecked(): void {
    this.activeCell.markTabStop();
    this.scrolling.follow();
    // While there are no rows the flag stays set, so the fitting waits for the first check that
    // has some. It is cleared at once and not in the microtask, or another check in between would
    // queue a second fitting.
    if (this.mustFitColumns && this.rows.total) {
      this.mustFitColumns = false;
      // Widths must not change while the page is being drawn.
      queueMicrotask(() => {
        fitColumns(this);
        this.redraw();
      });
    }
  }

  override ngOnDestroy(): void {
    this.sight.stop();
    this.sign.stop();
    this.selectAll.stop();
    this.editing.leavePage();
    this.loading.stop();
    this.rows.own.stop();
    this.follower.destroy();
    super.ngOnDestroy();
  }

  /**
   * An editable grid opens an editor instead of taking the focus itself: in row mode that of the
   * current record, otherwise that of the first row. If there is no such row, as in an empty grid,
   * the base class sets the focus. The timeout lets the present event finish first.
   */
  override setFocus(flag?: boolean): void {
    const { model, settings, editing, rows } = this;
    const row = editing.mode === OxGridEditMode.row ? settings.currentDataItem : rows.at(0);
    if (model.editable === true && row) {
      setTimeout(() => editing.open(row));
    } else {
      super.setFocus(flag);
    }
  }

  // Binding

  get isBound(): boolean {
    return !!this.model.oxBinding;
  }

  /**
   * Takes the place of the base class's binding, whose method is deliberately not called: the
   * follower does this work. `onModelValueChange()` also comes here when `hidden` or
   * `oxBindingLoading` changes.
   */
  override registerBinding(): void {
    this.follower.follow();
  }

  override setInitialBindingValue(): void {
    this.follower.read();
  }

  /** What is being edited. */
  get editState(): OxGridEditState {
    return this.editing.state;
  }

  /** Closes the open editors without saving. */
  closeEditors(): void {
    this.editing.close();
  }

  /** A filter for the application; users can't see or change it. */
  get dataFilter(): OxDataFilter {
    return this.rows.own.filter;
  }

  // What users make of the grid

  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    super.oxEventHandler(eventId, event, outputName);
    this.saving.follow(eventId);
  }

  /** Stores order, filter, groups and columns, which a grid with the same `objectId` has again. */
  saveGridSettings(): void {
    this.saving.save();
  }

  /** Takes over what was stored. */
  mapGridSettings(settings: OxGridSavedSettings | undefined): void {
    this.saving.map(settings);
  }

  // What the parts of the grid ask

  get table(): HTMLElement {
    return this.tableElement.nativeElement;
  }

  /** Whether only the rows in sight exist in the page, all at one height. */
  get isVirtual(): boolean {
    // A grid that doesn't ask for virtual scrolling still gets it once its page spans more rows
    // than `pageSizeLimit`; a page of exactly that many is drawn in full.
    return (
      this.model.scrollable === 'virtual' ||
      this.paging.end - this.paging.start > OxGridConstants.pageSizeLimit
    );
  }

  get rowHeight(): number {
    const { rowHeight } = this.model;
    const {
      VirtualScrollRowHeight,
      VirtualScrollRowHeightMobile,
      VirtualSelectAndScrollRowHeightMobile,
    } = OxGridConstants;
    // The standard height counts as no choice, because `initializeModel()` itself writes it into
    // the model of a virtual grid. Without this test such a grid would keep the desktop height on
    // a phone and not reach the phone heights below, of which grids with check boxes have their
    // own.
    if (rowHeight && rowHeight !== VirtualScrollRowHeight) {
      return rowHeight;
    }
    if (!this.isOnPhone) {
      return VirtualScrollRowHeight;
    }
    return this.columns.hasCheckBoxes
      ? VirtualSelectAndScrollRowHeightMobile
      : VirtualScrollRowHeightMobile;
  }

  /** Gives the columns their present widths, without drawing the rows anew. */
  layOutColumns(): void {
    this.columns.update();
    const { style } = this.table;
    // Written straight to the element, so new widths show at once without a check by Angular.
    style.setProperty('--ox-grid-columns', this.columns.template);
    style.minWidth = `${this.columns.leastWidth}px`;
  }

  // What users do

  /** Editors have their keys first, then cells; the rest are for the screen. */
  protected useKey(event: KeyboardEvent): void {
    if (!this.editKeys.handle(event)) {
      this.activeCell.handleKey(event);
    }
    // Gets each key, even one that an editor or a cell has already used.
    this.actionKeys.handle(event);
  }

  /** Takes a press on a cell: the selection first, then the screen, then the current row. */
  pressCell(click: OxGridCellClick, event: MouseEvent): void {
    // Behind the leading columns the lookup gives undefined, so a press there counts as one on an
    // ordinary cell.
    if (this.columns.leading[click.columnIndex]?.kind === 'check') {
      this.selection.tick(click.dataItem);
    } else {
      this.selection.press(click.dataItem, event);
    }
    this.currentRow.press(click);
  }

  /** Makes the row of a pressed link the current one, and tells the screen of the press. */
  pressLink(click: OxGridCellClick, event: Event): void {
    const { dataItem, rowIndex, column } = click;
    const { navLinkModel } = column.oxGridColumn;
    // A link without an address has nowhere to go, so the browser must not follow it; the handlers
    // below still run.
    if (!navLinkModel?.href) {
      event.preventDefault();
    }
    if (!navLinkModel?.skipRowChangeOnNavLinkClick) {
      this.currentRow.change(click);
    }
    // Even a delay of 0 goes through the timer, so the handlers run after the press itself has
    // been dealt with. If the row does change, they wait 100 ms, which gives the change time to
    // take effect.
    const delay = navLinkModel?.skipRowChangeOnNavLinkClick ? 0 : linkDelay;
    setTimeout(() => {
      // The column's own handler takes precedence: if it is there, the grid's event isn't raised
      // for this press.
      if (navLinkModel?.onLinkClick) {
        navLinkModel.onLinkClick(rowIndex, column.oxGridColumn, dataItem);
      } else if (this.model.oxOnNavLinkClick) {
        const payload = { rowIndex, column: column.oxGridColumn, dataItem };
        this.callBackEvent(OxGridEvent.navLinkClick, payload);
      }
    }, delay);
  }

  /** Asks the application for help about a column. */
  showHelp({ field }: OxGridShownColumn): void {
    const binding = this.getParsedBinding();
    // The event goes out whether or not the grid is bound; without a binding, the help is asked
    // for with no column binding.
    this.oxEventHandler('oxOnHelpClick', field);
    this.oxShellService.showHelp(
      binding && OxBindingService.getBinding(binding.view, field).oxBinding,
    );
  }

  sortBy(sort: OxGridSort[]): void {
    this.model.sort = sort;
    this.rearrange();
  }

  /** Shows the rows in another order, and the current one among them. */
  rearrange(): void {
    // The order of these steps matters. Remembered positions belong to the old order and go first.
    // The application then hears of the change and may hand over other rows, `updateRows()` takes
    // these and finds the current row again, and only then is its index right for scrolling.
    this.selection.forgetPositions();
    this.onDataStateChange();
    this.updateRows();
    if (this.model.displayCurrentRow && this.settings.currentRowIndex >= 0) {
      this.scrolling.reveal(this.settings.currentRowIndex);
    }
  }

  /** Shows the rows for a new order, filter or page, and tells of it. */
  onDataStateChange(): void {
    const { settings, model, paging } = this;
    // Callers change the model or the settings before they come here, as the state is read from
    // them. With 20 rows a page and a start of 40, it asks to skip 40 and take 20.
    const state: OxGridDataState = {
      skip: paging.start,
      take: settings.pageSize,
      sort: model.sort,
      group: model.group,
      filter: settings.filter,
    };
    settings.currentState = state;
    // A custom loader has to deliver the rows anew for this state, which is already stored by now.
    // Otherwise the grid just goes back to the top.
    if (this.loading.isCustomLoading) {
      this.loading.rebind();
    } else {
      this.sight.scrollTo({ top: 0 });
    }
    this.callBackEvent(OxGridEvent.dataStateChange, state);
  }

  /** The keys of the chosen rows. */
  get selectedKeys(): OxGridKey[] {
    return this.selection.selectedKeys;
  }

  set selectedKeys(keys: OxGridKey[]) {
    this.selection.replace(keys);
  }

  /** Whether row rules disable rows as a whole. */
  disabledByRowRules(): boolean {
    return this.rowRules.areRowsDisabled;
  }

  getSelectedDataRows(): OxDataRow[] {
    return this.selection.getSelectedDataRows();
  }

  copyAllRows(startText = ''): string {
    return this.copying.textOfAll(startText);
  }

  copyAll(): void {
    // The copying isn't waited for, here and in the methods like it below, so the caller gets
    // control back before the text need be on the clipboard.
    void this.copying.copy(this.copying.textOfAll(), gridStrings.allRowsCopied);
  }

  copyAllwithLabels(): void {
    const { copying } = this;
    void copying.copy(copying.textOfAll(copying.labels), gridStrings.allRowsCopiedWithLabels);
  }

  copySelected(): void {
    void this.copying.copySelected('', gridStrings.selectedRowsCopied);
  }

  copySelectedwithLabels(): void {
    const { copying } = this;
    void copying.copySelected(copying.labels, gridStrings.selectedRowsCopiedWithLabels);
  }

  pasteNew(): Observable<unknown> {
    return this.pasting.pasteNew();
  }

  pasteUpdate(): Observable<unknown> {
    return this.pasting.pasteUpdate();
  }

  shouldHidePasteNew(): boolean {
    // Also asked by the context menu through `hideItem`. An unset `disablePasteNew` doesn't hide
    // the item, but `pasting.isOffered` must hold as well.
    return !!this.model.disablePasteNew || !this.pasting.isOffered;
  }

  shouldHidePasteUpdate(): boolean {
    return !!this.model.disablePasteUpdate || !this.pasting.isOffered;
  }

  getClipboard(): Observable<OxGridClipboard> {
    return this.pasting.getClipboard();
  }

  /** Saves the rows as a spreadsheet, as the model's `exportExcel` says. */
  exportExcel(): void {
    void this.exporting.saveSheet();
  }

  exportSelectedToExcel(): void {
    void this.exporting.saveSelected();
  }

  /** Saves the rows as a document, as the model's `exportPdf` says. */
  exportPdf(): void {
    void this.exporting.saveDocument();
  }

  // Loading

  get isLoading(): boolean {
    const { loadingIndicator } = this.model;
    // A function is called anew at each reading, which includes each `ngDoCheck()`, so it should
    // be quick and change nothing. In design mode the grid doesn't show as loading, whatever the
    // queries or the model say.
    const isAskedFor =
      typeof loadingIndicator === 'function' ? loadingIndicator(this) : loadingIndicator;
    return !this.isDesignMode && (this.queryCount > 0 || !!isAskedFor);
  }

  protected get hasToolbar(): boolean {
    const { exportPdf, exportExcel, toolbarButtonGroup, toolbarTemplate } = this.model;
    return !!(
      exportPdf?.builtInExportButton ||
      exportExcel?.builtInExportButton ||
      exportExcel?.builtInExportSelectedRowsButton ||
      toolbarButtonGroup ||
      toolbarTemplate
    );
  }

  protected get emptyText(): string {
    const { loadingTextNoRecords } = this.model;
    return this.isLoading ? this.getString(loadingTextNoRecords) : gridStrings.noRecords;
  }

  /**
   * Each call needs exactly one `onQueryEnded()` after it, also when the query fails, since
   * `onQueryFailed()` leaves the count alone. A missing end keeps the grid loading for good; one
   * too many makes the count -1, and the next query brings it only to 0 and doesn't show.
   */
  onQueryStarted(): void {
    this.queryCount++;
  }

  onQueryEnded(): void {
    this.queryCount--;
  }

  /** Tells the user; the rows stay as they are. */
  onQueryFailed(error: unknown): void {
    // Comes before the error is reported, so the loading state is restored even if the
    // application's error handler throws.
    this.loading.restore();
    this.errorHandler.handleError(error);
  }
}
