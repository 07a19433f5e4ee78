/*
 * Joins a grid to the card around it, with the model as their common ground: card, grid, actions
 * and design service read it and write to it, and the live grid is reached through its
 * `gridModel`. Changes of the model arrive in `onModelValueChange`, which frees the former grid
 * model before it prepares the next. Events of the grid pass through the card's reactions and then
 * go on to the screen's callbacks. Actions that need the grid are added by a timer once the view
 * is ready. On destruction the callbacks and actions are given back, so that the same model can be
 * shown again.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewChecked, Type } from '@angular/core';
import { take } from 'rxjs';
import { OxPanelCard } from '@platform/cards/panel-card';
import type { OxPanelCardArgs, OxPanelCardStateChange } from '@platform/cards/panel-card-model';
import {
  OxPanelCardBodyDirective,
  OxPanelCardExpandedHeaderDirective,
  OxPanelCardHeaderDirective,
} from '@platform/cards/panel-card-templates';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxStateProperty } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { oxFormat, oxStrEqCi } from '@platform/core/utils/text';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxHotKeyService } from '@platform/shell/hot-keys/hot-key-service';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxNavigationService } from '@platform/views/navigation/navigation-service';
import { OxGrid } from '@platform/grid/grid';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { OxGridColumnResize, OxGridModel } from '@platform/grid/model/grid-model';
import type { OxGridDataState, OxGridGrouping } from '@platform/grid/model/grid-state';
import { gridStrings } from '@platform/grid/model/grid-strings';
import { orderSome } from '@platform/grid/saved-settings/saved-columns';
import { OxColumnPersonalization } from './column-personalization';
import { countFilters } from './filter-count';
import { OxPanelCardActions } from './panel-card-actions';
import { OxPanelCardGridDesign } from './panel-card-grid-design';
import type { OxPanelCardGridModel } from './panel-card-grid-model';
import { panelCardGridStrings } from './panel-card-grid-strings';
import { OxSelectionOptions } from './selection-options';

type CardArgs = OxComponentEventArgs<OxPanelCardGridModel>;
type GridCallback = (...args: unknown[]) => unknown;

/**
 * A grid in a card that folds away. The header of the card shows how many rows there are, and offers
 * what can be done with them.
 */
@Component({
  selector: 'ox-panel-card-grid',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxGrid,
    OxPanelCard,
    OxPanelCardBodyDirective,
    OxPanelCardExpandedHeaderDirective,
    OxPanelCardHeaderDirective,
  ],
  templateUrl: './panel-card-grid.html',
  styleUrl: './panel-card-grid.scss',
})
export class OxPanelCardGrid
  extends OxBindableComponent<OxPanelCardGridModel>
  implements AfterViewChecked
{
  @Input() @ModelField() gridModel?: OxGridModel;
  @Input() @ModelField() gridTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() actionData?: OxPanelCardGridModel['actionData'];
  @Input() @ModelField() dropDownModel?: OxPanelCardGridModel['dropDownModel'];
  @Input() @ModelField() hideDropDown?: boolean;
  @Input() @ModelField() enableAddButton?: boolean;
  @Input() @ModelField() autoFillContainer?: boolean;
  @Input() @ModelField() autoSize?: 'container';
  @Input() @ModelField() expanded?: boolean;
  @Input() @ModelField() disableExpandCollapse?: boolean;
  @Input() @ModelField() hideExpandCollapse?: boolean;
  @Input() @ModelField() headerTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() expandedHeaderTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() footer?: OxPanelCardGridModel['footer'];
  @Input() @ModelField() disablePanelCardStyle?: boolean;
  @Input() @ModelField() fullScreen?: boolean;
  @Input() @ModelField() animate?: boolean;

  @Output() readonly oxOnStateChange = new EventEmitter<CardArgs>();
  @Output() readonly oxOnClickAction = new EventEmitter<CardArgs>();
  @Output() readonly oxOnClickFilter = new EventEmitter<CardArgs>();
  @Output() readonly oxOnClickAdd = new EventEmitter<CardArgs>();
  @Output() readonly oxOnClickFullScreen = new EventEmitter<CardArgs>();
  @Output() readonly oxOnClickBack = new EventEmitter<CardArgs>();
  @Output() readonly oxOnPersonalizeColumnsPanelClose = new EventEmitter<CardArgs>();
  @Output() readonly oxOnPersonalizeColumnsPanelCancel = new EventEmitter<CardArgs>();
  @Output() readonly oxOnPersonalizeColumnsPanelSave = new EventEmitter<CardArgs>();
  @Output() readonly oxOnPersonalizeColumnsPanelReset = new EventEmitter<CardArgs>();

  /** How many rows there are, as the card says it. */
  recordCountText = '';
  /**
   * The helpers get the card while its fields are still being filled. The injected services below
   * aren't there yet, so a helper's constructor can't use them.
   */
  readonly personalization = new OxColumnPersonalization(this);
  readonly selectionOptions = new OxSelectionOptions(this);
  private readonly actions = new OxPanelCardActions(this);
  /**
   * Undefined at first, so that even a count of 0 differs from it and is handled once.
   */
  private shownCount?: number;
  /** What the card does when its grid tells of something, by the callback of the grid's model. */
  private readonly reactions: Record<string, (event: never) => void> = {
    // The services are read when an event comes, not here, as `design` is assigned further down.
    oxOnDataStateChange: ({ sort }: OxGridDataState) =>
      this.design.onSortItemsChange(this.model, sort),
    // An empty reaction still gets a wrapper, so the grid's model holds a function even where the
    // screen gave none.
    oxOnFilterChange: () => undefined,
    oxOnColumnReorder: () => this.takeOrder(),
    // Reports the first column of the event.
    oxOnColumnResize: ([{ column, newWidth }]: OxGridColumnResize[]) =>
      this.design.onColumnWidthChange(this.model, this.getModelColumnIndex(column.field), newWidth),
    oxOnGroupChange: (group: OxGridGrouping[]) => this.design.onGroupItemsChange(this.model, group),
    oxOnAggregateChange: () => this.design.onAggregatesToggle(this.model, true),
    onRowClick: () => undefined,
  };
  /** The callbacks of the card, and those of the screen that they call. */
  private readonly ownCallbacks = new WeakMap<GridCallback, GridCallback | undefined>();
  private readonly activities = inject(OxGenericActivityService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly design = inject(OxPanelCardGridDesign);
  private readonly hotKeys = inject(OxHotKeyService);
  private readonly intl = inject(OxInternationalizationService);
  private readonly navigation = inject(OxNavigationService);
  private readonly shell = inject(OxShellService);

  /**
   * Unset until the view has been created, which is why `ngAfterViewInit` shares the toolbar once
   * more.
   */
  @ViewChild(OxPanelCard) private readonly card?: OxPanelCard;

  override getDefaultModel(): Partial<OxPanelCardGridModel> {
    // Built anew on each call, so cards don't share one `actionData` array.
    return {
      ...super.getDefaultModel(),
      objectName: 'OxPanelCardGrid',
      configKey: 'ox-panel-card-grid',
      actionData: [],
      fullScreenButtonVisible: true,
      hideFilter: false,
      expandedFilter: false,
      hideExportSelected: false,
    };
  }

  @Input()
  get title(): string {
    // Gives the text to show. The name of the exported file and the lookup of a data view use the
    // raw `model.title`.
    return this.getString(this.model.title);
  }

  set title(title: string | undefined) {
    this.model.title = title;
  }

  @Input()
  get fullScreenButtonVisible(): boolean {
    // A card that fills its container has no such button, whatever was set: with
    // `autoFillContainer`, setting true still reads as false.
    const { autoFillContainer, autoSize, fullScreenButtonVisible } = this.model;
    return !autoFillContainer && autoSize !== 'container' && fullScreenButtonVisible === true;
  }

  set fullScreenButtonVisible(isVisible: boolean | undefined) {
    this.model.fullScreenButtonVisible = isVisible;
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    if (model.stacked) {
      // The stack shows title and arrows of its own.
      Object.assign(model, { hideExpandCollapse: true, hideTitle: true });
      // Can switch the button off but not on; a value of false stays false with either navigation
      // tree.
      model.fullScreenButtonVisible &&= !!this.navigation.useLegacyNavTree;
    }
    // A card that can't be folded has to start open, or its grid would stay out of reach.
    if (model.stacked || model.disablePanelCardStyle) {
      Object.assign(model, { disableExpandCollapse: true, expanded: true });
    }
    this.actions.joinToolbars();
    this.actions.addExport();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Read from the model after the base class has handled the change.
    const { gridModel, autoSize, expandedFilter, hideFilter } = this.model;
    if (key === 'gridModel') {
      // The former model gets its callbacks back first. If the new one is a copy of it, the copy
      // still holds the card's wrappers, which `prepareGrid` recognizes and doesn't wrap again;
      // otherwise a reaction would run twice for one event.
      this.releaseGrid(previous as OxGridModel | undefined);
      if (gridModel) {
        this.prepareGrid(gridModel);
      }
    }
    if (key === 'gridModel' || key === 'expanded') {
      this.shareToolbar();
    }
    if (gridModel && (key === 'gridModel' || key === 'autoSize')) {
      // The card decides here: a size mode that the grid's model brings along is overwritten, with
      // `undefined` unless the card has `container`.
      gridModel.autoSize = autoSize === 'container' ? autoSize : undefined;
    }
    if (['gridModel', 'expandedFilter', 'hideFilter'].includes(key)) {
      // Writes the result back to `expandedFilter`, so hiding the filter icon folds the filters
      // too. If that write leads here again, the outcome is the same and it ends there.
      this.setExpandedFilter(!!expandedFilter && !hideFilter);
    }
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    // Filters, rows and editing can change without any change of the card's model, so the actions
    // are compared on each check.
    this.actions.update();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { model } = this;
    this.shareToolbar();
    const handlerId = this.activities.createAndRegisterHandler(
      OxGenericActivityId.GetVersionRecords,
      OxActivityPhase.onActivity,
      () => this.updateRecordCountText(),
    );
    this.subs.sink = () => this.activities.unregisterHandler(handlerId);
    // Puts off the change of the action list until the present check is over, since the header has
    // just been drawn from it. The hot keys are loaded after `addOthers` so that they cover its
    // actions too.
    const timer = setTimeout(() => {
      this.actions.addOthers();
      this.hotKeys.loadActions(model.actionData, this.title);
    });
    // If the card is destroyed before the timer fires, the actions would otherwise be added to the
    // screen's list after `removeAll` had cleaned it.
    this.subs.sink = () => clearTimeout(timer);
  }

  /** Rows come and go without telling the card. */
  ngAfterViewChecked(): void {
    if (this.grid && this.recordCount !== this.shownCount) {
      // Stored before the microtask runs: `detectChanges` leads back to this hook, which then
      // finds equal counts and stops.
      this.shownCount = this.recordCount;
      // The view has just been checked, so changing its text within the hook would come too late
      // for this pass. The microtask writes the text and draws once more.
      queueMicrotask(() => {
        this.updateRecordCountText();
        this.changeDetector.detectChanges();
      });
    }
  }

  override ngOnDestroy(): void {
    // The screen may give the same model to another card, so its list and callbacks are restored
    // while this card still has them at hand.
    this.actions.removeAll();
    this.releaseGrid(this.model.gridModel);
    super.ngOnDestroy();
  }

  override onStateChange(property: OxStateProperty): void {
    super.onStateChange(property);
    if (property === OxStateProperty.hidden) {
      const { isHidden: hidden } = this;
      if (this.shouldBroadcastVisibilityStatus(property)) {
        const status = { controlId: this.model.id, hidden };
        this.oxComponentShared.oxEvents.broadcast(OxEvents.OxTreeNodeVisibleStatus, status);
      }
      if (!hidden) {
        this.handleAutoFill();
      }
    }
  }

  /** Whether the navigation tree hides and shows its node with the card. */
  shouldBroadcastVisibilityStatus(state: string): boolean {
    // Takes the flag from the model, not from the getter, so a card that fills its container can
    // still report. The flag matters just for the legacy tree; with the other one it is enough
    // that the card is active.
    const { fullScreenButtonVisible } = this.model;
    return (
      state === OxStateProperty.hidden &&
      !this.inactive() &&
      (!this.navigation.useLegacyNavTree || !!fullScreenButtonVisible)
    );
  }

  // The grid

  get grid(): OxGrid | undefined {
    // Can be undefined, as there may be no grid model or no grid drawn for it yet, so callers have
    // to test it.
    return this.model.gridModel?.componentInstance;
  }

  private prepareGrid(gridModel: OxGridModel): void {
    const callbacks = callbacksOf(gridModel);
    for (const [name, react] of Object.entries(this.reactions)) {
      const callback = callbacks[name];
      // The same model may be given once more.
      if (!callback || !this.ownCallbacks.has(callback)) {
        const ownCallback: GridCallback = (...args) => {
          // The card reacts first. On a reorder, for example, the screen's callback finds the
          // columns of the model in their new order.
          react((args[0] as OxComponentEventArgs).event as never);
          // Arguments and result pass through unchanged, so the grid gets the screen's answer.
          return callback?.apply(gridModel, args);
        };
        // Stored even if the screen had no callback. That is why `has` is the test for a wrapper,
        // and not `get`, which gives `undefined` in both cases.
        this.ownCallbacks.set(ownCallback, callback);
        callbacks[name] = ownCallback;
      }
    }
    // A grid with a detail template keeps the column menu that its model has.
    if (!gridModel.detailTemplate) {
      gridModel.columnMenu = { lock: false, filter: false, sort: false, columnChooser: false };
    }
    // Sets a value just where there is none; a false from the screen stands, and `isFilterHidden`
    // relies on that.
    gridModel.groupable ??= true;
    gridModel.filterable ??= true;
  }

  /** Gives the screen its callbacks back, which another card may serve later. */
  private releaseGrid(gridModel: OxGridModel | undefined): void {
    const callbacks = callbacksOf(gridModel);
    for (const name of Object.keys(this.reactions)) {
      const callback = callbacks[name];
      // Takes back the card's own wrappers alone. A callback that the screen has set in the
      // meantime stays.
      if (callback && this.ownCallbacks.has(callback)) {
        callbacks[name] = this.ownCallbacks.get(callback);
      }
    }
  }

  /** Shows the rows as they are now, from the first one on. */
  refresh(): void {
    const { grid } = this;
    if (grid) {
      // Has to come before the reload, which would otherwise ask for the page in view: on the
      // third page of two rows, `skip` would still be 4.
      grid.settings.skip = 0;
      grid.sight.scrollTo({ top: 0 });
      // Rows from a loader have to be requested again; for others, `dataReload` is enough.
      if (grid.loading.isCustomLoading) {
        grid.loading.rebind();
      }
      this.dataReload();
    }
  }

  /** Shows the rows as they are now. */
  dataReload(): void {
    this.grid?.follower.catchUp();
    this.grid?.updateRows();
    this.grid?.redraw();
    // Comes last because the text is made from the total that the steps before may change.
    this.updateRecordCountText();
  }

  private get recordCount(): number {
    const view = this.model.title && OxDataViewModelService.current?.view(this.model.title);
    // A data view under the card's title goes first, but a count of 0 falls through to the grid.
    // With 120 in the view and 50 in the grid the result is 120; with 0 and 50 it is 50.
    return (view && view.count) || (this.grid?.rows.total ?? 0);
  }

  updateRecordCountText(): void {
    if (!this.grid) {
      return;
    }
    const { recordCount: count } = this;
    const { record, records } = panelCardGridStrings;
    // The screen's own wording goes first. Without it, 1 gives "1 Record" and 2 gives "2 Records".
    const describe =
      this.model.onGridRecordCountTextUpdate ??
      (() => oxFormat(count === 1 ? record : records, this.intl.formatNumber(count)));
    // No rows give an empty text, so the screen's function isn't called with 0.
    this.recordCountText = count ? describe(count) : '';
  }

  exportGridToExcel(selectedOnly = false): void {
    const { grid } = this;
    if (grid) {
      // A card without a title names the file after the present date and time, in the user's
      // locale.
      const name = this.model.title ?? new Date().toLocaleString(this.intl.localeId);
      const options = (grid.model.exportExcel ??= {});
      options.fileName ??= `${name}.xlsx`;
      // Set on both ways of exporting, because the options object is kept. Without the false, a
      // full export after one of selected rows would be limited to these as well.
      options.selectedRows = selectedOnly;
      grid.exportExcel();
    }
  }

  // Filters

  protected get isFilterHidden(): boolean {
    const { hideFilter, gridModel } = this.model;
    // The icon goes if the screen hides it or if both features are off. Missing settings count as
    // on, since the comparison is with false.
    return !!hideFilter || (gridModel?.filterable === false && gridModel.groupable === false);
  }

  /** Differs while a filter hides rows, which may have been set long ago. */
  protected get filterIcon(): string | undefined {
    if (this.isFilterHidden) {
      return undefined;
    }
    return this.filtersCount ? 'mdi mdi-filter-check ox-grid-filtered' : 'mdi mdi-filter';
  }

  protected get filterLabel(): string {
    const { filtersCount: count } = this;
    // With three conditions, the label is followed by "(3)".
    return count ? `${gridStrings.filter} (${this.intl.formatNumber(count)})` : gridStrings.filter;
  }

  protected clickFilter(event: unknown): void {
    const expanded = !this.model.expandedFilter;
    // The model is changed before the designer and the screen are told, so whoever reads it then
    // sees the new state.
    this.setExpandedFilter(expanded);
    this.design.onFilterGroupButtonToggle(this.model, expanded);
    this.oxEventHandler('oxOnClickFilter', event);
  }

  /** Shows or hides the filters and groupings of the grid. */
  setExpandedFilter(expanded: boolean): void {
    const { model } = this;
    model.expandedFilter = expanded;
    // Without a grid model the values go to an object that is thrown away, and `expandedFilter`
    // alone is kept.
    Object.assign(model.gridModel ?? {}, { hideFilterRow: !expanded, hideGroupRow: !expanded });
  }

  /** How many conditions hide rows. */
  get filtersCount(): number {
    // Counts what the live grid applies, not what the model says. Without a grid, the count is 0.
    return countFilters(this.grid?.settings.filter);
  }

  clearAll(): void {
    this.grid?.filters.clear();
  }

  // Columns

  get columns(): OxGridColumn[] {
    // Without columns this is a new array each time, so adding to it wouldn't reach the model.
    return this.model.gridModel?.columns ?? [];
  }

  /** The columns as the screen has them, for the way back to these. */
  get defaultItems(): OxSelectionListItem[] {
    // Built from the grid's initial columns, so changes that the user made since don't show here.
    return (this.grid?.columns.initial ?? []).map((column) => ({
      id: column.field,
      text: this.getTextColumn(column),
      selected: !column.hidden,
    }));
  }

  getTextColumn({ title, oxBinding, id, field }: OxGridColumn): string {
    // An empty text counts as missing, so the next candidate is taken; the result may be empty but
    // isn't undefined.
    return this.getString(title) || oxBinding || id || field || '';
  }

  getModelColumnIndex(field: string | undefined): number {
    // Upper and lower case count as equal. The result is -1 for an unknown field, which the design
    // service leaves unreported.
    return this.columns.findIndex((column) => oxStrEqCi(column.field, field));
  }

  /** Gives the grid its columns in another order. */
  arrange(columns: OxGridColumn[]): void {
    const former = this.columns;
    columns.forEach((column, index) => {
      // Once set, the mark stays. Going from a, b, c to b, a, c marks a and b but not c, while all
      // three get a new `orderIndex`.
      column.moved ||= column !== former[index];
      column.orderIndex = index;
    });
    // Assigned after the loop, so whoever is told of the new array finds marks and indexes
    // complete.
    this.model.gridModel!.columns = columns;
    this.design.onColumnPersonalizationChange(this.model);
  }

  /** Makes the order in which the user has dragged the headers that of the model. */
  private takeOrder(): void {
    // Hidden columns are left out here, and `orderSome` fits the rest into the places that columns
    // in sight had before.
    const shown = this.grid!.columns.ordered.filter(({ hidden }) => !hidden);
    this.arrange(orderSome(this.columns, shown));
  }

  tellOfColumns(eventId: string): void {
    this.oxEventHandler(eventId, this.columns);
  }

  // Panels

  openPanel(component: Type<unknown>, model: OxSlidingPanelModel): void {
    if (this.shell.isSlidingPanelExtended) {
      this.shell.pushSlidePanel(component, model);
    } else {
      this.shell.showSlidePanel(component, model);
    }
  }

  closePanel(model: OxSlidingPanelModel): void {
    this.shell.popSlidePanel(model);
  }

  // The card

  /** Lets the grid know the actions beside it, as long as they are in sight. */
  private shareToolbar(): void {
    const { gridModel, expanded } = this.model;
    const toolbar = this.card?.oxActions?.model;
    if (gridModel) {
      // A folded card, or one whose view isn't ready, gives an empty list, so the grid doesn't
      // hold on to a toolbar that is out of sight.
      gridModel.actions = expanded && toolbar ? [toolbar] : [];
    }
  }

  handleAutoFill(): void {
    this.card?.handleAutoFill();
  }

  protected takeState({ event }: OxPanelCardArgs<OxPanelCardStateChange>): void {
    const { model } = this;
    // An event without items, or without a state in the first one, leaves the present value.
    model.expanded = event.items[0]?.expanded ?? model.expanded;
    // Sent after the model has been updated, so the activity carries the new state; the screen's
    // handler follows.
    this.activities
      .performActivity(
        { target: model.id, expanded: model.expanded },
        OxActivityPhase.onActivity,
        OxGenericActivityId.PanelCardStateChange,
      )
      .pipe(take(1))
      .subscribe();
    this.oxEventHandler('oxOnStateChange', event);
  }
}

function callbacksOf(gridModel: OxGridModel = {}): Record<string, GridCallback | undefined> {
  // The same object under a looser type, so writing to the result changes the grid's model. The
  // default lets callers pass `undefined` and simply find no callbacks.
  return gridModel as Record<string, GridCallback | undefined>;
}
