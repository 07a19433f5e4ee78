/*
 * Draws a strip of tabs, follows which one is selected, and lets users move tabs and take the
 * moves back. At each content check the tabs are gathered, filtered and ordered into the drawn
 * list, and then the selection flags are compared with the known tab. Tab objects are shared with
 * the owner: flags and places are written straight into them. A chosen tab passes through
 * `chooseTab` and `moveSelection` to `onTabSelect`, which may wait for a page to open before the
 * event is raised. A drop passes through `onDropItem`, which stores the new places and reports the
 * move.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ContentChildren,
  ElementRef,
  EventEmitter,
  Injector,
  Input,
  Output,
  QueryList,
  ViewChildren,
  ViewEncapsulation,
  afterNextRender,
  inject,
} from '@angular/core';
import type { AfterContentChecked, TemplateRef } from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxBindingItem } from '@platform/components/binding/binding-item';
import { OxDraggableDirective } from '@platform/components/drag-drop/draggable';
import { OxDroppableDirective } from '@platform/components/drag-drop/droppable';
import type { OxDroppableModel } from '@platform/components/drag-drop/droppable';
import { OxOrientation } from '@platform/core/enums/control-enums';
import { sortByProps } from '@platform/core/utils/lists';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxActionItem, OxActionsModel } from '@platform/shell/actions/action-items';
import { OxActions } from '@platform/shell/actions/actions';
import { OxMessageHandlerService } from '@platform/shell/messages/message-handler-service';
import {
  OxMessageButtonResult,
  OxMessageButtons,
  OxMessageLevel,
  OxMessageType,
} from '@platform/shell/messages/message-types';
import { OxNavigationService } from '../navigation/navigation-service';
import { openPageBinding, rememberBinding } from '../navigation/open-page-binding';
import { fullViewEvent } from '../view/full-view';
import type { OxFullViewModel } from '../view/full-view';
import { moveTab, originalOrder, settleOrder } from './tab-order';
import { OxTabRow } from './tab-row';
import type {
  OxTabMoveArgs,
  OxTabMoveEvent,
  OxTabPosition,
  OxTabSelectArgs,
  OxTabSelectEvent,
  OxTabStripItem,
  OxTabStripModel,
} from './tab-strip-model';
import { OxTabStripStrings } from './tab-strip-strings';
import { OxTabStripTab } from './tab-strip-tab';

/** What a tab's title carries while it is dragged, and what it offers as a target. */
interface TabDragData {
  /**
   * Has to be the very object in the strip's list, since `moveTab` looks it up by identity.
   */
  item: OxTabStripItem;
  /** The strip that the tab belongs to. */
  objectId: string;
}

const headerLevel = 8;
const tabOnlyHeight = 26;

/**
 * Tabs and the content of the selected one. The tabs come from the model's data and from the
 * `ox-tab-strip-tab` elements inside the strip.
 */
@Component({
  selector: 'ox-tab-strip',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxActions,
    OxBindingItem,
    OxDraggableDirective,
    OxDroppableDirective,
    OxTabRow,
  ],
  templateUrl: './tab-strip.html',
  styleUrl: './tab-strip.scss',
})
export class OxTabStrip
  extends OxBindableComponent<OxTabStripModel>
  implements AfterContentChecked
{
  @Input() @ModelField() data?: OxTabStripItem[];
  @Input() @ModelField() animate?: boolean;
  @Input() @ModelField() tabOnlyMode?: boolean;
  @Input() @ModelField() keepTabContent?: boolean;
  @Input() @ModelField() tabPosition?: OxTabPosition;
  @Input() @ModelField() scrollable?: OxTabStripModel['scrollable'];
  @Input() @ModelField() dragDisabled?: boolean;
  /**
   * Not an input, unlike the fields above. When set, it takes the place of the template of each
   * tab in the data.
   */
  @ModelField() template?: TemplateRef<unknown>;

  @Output() readonly oxOnTabSelect = new EventEmitter<OxTabSelectArgs>();
  /**
   * Gives the bare event, where `oxOnTabSelect` wraps it in arguments; `raiseSelection` names
   * both.
   */
  @Output() readonly tabSelect = new EventEmitter<OxTabSelectEvent>();
  @Output() readonly oxOnItemMoved = new EventEmitter<OxTabMoveArgs>();
  @Output() readonly oxOnAllowDragDrop = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnFocus = new EventEmitter<OxComponentEventArgs>();

  @ContentChildren(OxTabStripTab) private readonly children?: QueryList<OxTabStripTab>;
  /**
   * `setFocus` and `findTabAt` take a place in this list for the same place in `shownTabs`, so
   * there must be one header for each drawn tab, in the same order.
   */
  @ViewChildren('header') private readonly headers!: QueryList<ElementRef<HTMLElement>>;

  /** Whether the user may move tabs in a designer. */
  reOrderTabs = false;
  displayActions = false;
  actions: OxActionsModel = { iconOrientation: OxOrientation.Vertical };
  /** All tabs; one list as long as they are the same. */
  protected tabs: OxTabStripItem[] = [];
  /** The tabs that are drawn, in their order. */
  protected shownTabs: OxTabStripItem[] = [];
  /**
   * The strip's own record. Owners write only the flags on the tabs, and `followSelection` finds
   * out where the two differ.
   */
  protected selectedTab?: OxTabStripItem;
  protected headerZIndex = headerLevel;
  private readonly bindings = inject(OxBindingComponentService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly injector = inject(Injector);
  private readonly navigation = inject(OxNavigationService);

  constructor() {
    super();
    this.addDesignerEvent('oxOnItemMoved');
    this.addDesignerEvent('oxOnAllowDragDrop');
  }

  override getDefaultModel(): Partial<OxTabStripModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTabStrip',
      configKey: 'ox-tab-strip',
      scrollable: false,
      dragDisabled: true,
    };
  }

  // Life cycle

  override ngAfterContentInit(): void {
    super.ngAfterContentInit();
    this.setTabOnlyMode();
  }

  /**
   * Runs before the strip's own view is checked, so the lists and the selection are ready when the
   * template is drawn. This is also how changes made inside the tab objects are noticed.
   */
  ngAfterContentChecked(): void {
    const tabs = this.getData();
    const isSame =
      tabs.length === this.tabs.length && tabs.every((tab, index) => tab === this.tabs[index]);
    // `getData` builds a new array each time, so the tabs are compared one by one. Adding or
    // swapping tabs replaces the list; changing a title does not.
    if (!isSame) {
      this.tabs = tabs;
    }
    // Binding events keep the state of tabs that are known.
    this.shownTabs = this.arrange(this.bindings.getVisibleItems(this.tabs, isSame));
    // Needs the new `shownTabs`: a selected tab that was just hidden or removed gets its successor
    // here.
    this.followSelection();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.subscribeToFullViewChanges();
  }

  override onEnterDesignMode(): void {
    super.onEnterDesignMode();
    // A designer starts at the tab the user had selected, unless a tab already carries the
    // designer's flag.
    if (this.data && !this.data.some((tab) => tab.builderySelected)) {
      this.data.forEach((tab) => (tab.builderySelected = tab.selected));
    }
    this.displayActions = true;
    this.actionMenuData();
  }

  /** Fills in what a row of tabs without contents looks like. */
  setTabOnlyMode(): void {
    const { model } = this;
    if (model.tabOnlyMode) {
      model.tabPosition ??= 'top';
      model.height ??= tabOnlyHeight;
      // Only a plain `true` is turned into an object, which is where `scrollButtons` looks. False,
      // or an object from the owner, stays as it is.
      if (model.scrollable === true) {
        model.scrollable = { scrollButtons: 'auto' };
      }
    }
  }

  /** When a row of tabs has buttons that scroll it; a column has none. */
  protected get scrollButtons(): 'auto' | 'visible' | undefined {
    // A plain `true` gives no buttons; outside the mode with tabs only it stays a boolean.
    const { isVertical, scrollable } = this;
    return typeof scrollable === 'object' && !isVertical ? scrollable.scrollButtons : undefined;
  }

  // Tabs

  /** The tabs of the data, then those of the template. */
  getData(): OxTabStripItem[] {
    const { data = [], template } = this;
    // Written at each call, so the shared template wins over one that a data tab brought along.
    // Tabs from elements keep their own.
    if (template) {
      for (const tab of data) {
        tab.template = template;
        tab.isKeyField ||= this.isDesignMode;
      }
    }
    // The children are undefined until Angular has run the content query; until then the data
    // alone counts.
    return [...data, ...(this.children?.map((child) => child.model) ?? [])];
  }

  /** The tabs that are drawn, in their order. */
  filteredData(): OxTabStripItem[] {
    // Worked out anew, whereas `shownTabs` is only as recent as the last content check.
    return this.arrange(this.bindings.getVisibleItems(this.getData()));
  }

  private arrange(tabs: OxTabStripItem[]): OxTabStripItem[] {
    // A move changes `tabIndex` on the tabs and leaves the owner's array in its order, so the
    // drawn order has to come from this sort.
    return sortByProps(tabs, ['tabIndex']);
  }

  protected isTabDisabled(tab: OxTabStripItem): boolean {
    return this.disabled || !!tab.disabled || !!tab.inactive;
  }

  // Selection

  private get selectionField(): 'selected' | 'builderySelected' {
    // With a flag of its own, looking through tabs in a designer leaves the `selected` values of
    // the data alone.
    return this.isDesignMode ? 'builderySelected' : 'selected';
  }

  /** Designers look into a tab without asking anyone. */
  private get isSelectedByOwner(): boolean {
    return !!this.model.isSelectedByOwner && !this.isDesignMode;
  }

  getTabSelected(tab: OxTabStripItem): boolean {
    return !!tab[this.selectionField];
  }

  getActiveTabIndex(): number {
    return this.selectedTab ? this.shownTabs.indexOf(this.selectedTab) : -1;
  }

  /** Takes over what the owner has selected; a strip always shows one of its tabs. */
  private followSelection(): void {
    const { selectedTab, shownTabs } = this;
    // `markSelected` leaves one flag set, so a flag on another tab is the owner's new wish. With b
    // known and a flagged as well, a is found and b loses its flag. When several are new, the
    // first drawn one wins. Merely clearing the flag of the known tab changes nothing on show.
    const wanted = shownTabs.find((tab) => tab !== selectedTab && this.getTabSelected(tab));
    if (wanted) {
      this.markSelected(wanted);
      // The headers are drawn only after this check, so moving the focus has to wait for them.
      afterNextRender(() => this.gatherFocus(), { injector: this.injector });
    } else if (!selectedTab || !shownTabs.includes(selectedTab)) {
      // The fallback passes over disabled tabs, though an owner may select one. If all are
      // disabled, nothing is selected and the next check looks again.
      this.markSelected(shownTabs.find((tab) => !this.isTabDisabled(tab)));
    }
  }

  private markSelected(selectedTab: OxTabStripItem | undefined): void {
    this.selectedTab = selectedTab;
    // Covers hidden tabs too; a flag left on one would select it as soon as it is drawn again.
    for (const tab of this.tabs) {
      tab[this.selectionField] = tab === selectedTab;
    }
  }

  /** Selects a tab by its place among those that are drawn. */
  selectTab(index: number): void {
    // A place outside the list does nothing. Unlike a user's choice, this neither looks for a page
    // nor minds whether the tab is disabled.
    const tab = this.shownTabs[index];
    if (tab) {
      this.raiseSelection(this.moveSelection(tab));
    }
  }

  protected chooseTab(_event: Event, [tab]: unknown[]): void {
    const isChange = tab !== this.selectedTab || this.isSelectedByOwner;
    if (isChange && !this.isTabDisabled(tab as OxTabStripItem)) {
      // The order matters: the focus goes to the tab that is marked by now, and `onTabSelect`
      // comes last because a refused page takes the mark and the focus back.
      const event = this.moveSelection(tab as OxTabStripItem);
      this.gatherFocus();
      this.onTabSelect(event);
    }
  }

  /** Selects a tab, unless the owner does. */
  private moveSelection(tab: OxTabStripItem): OxTabSelectEvent {
    // The earlier tab and the way back are noted before the mark moves. `preventDefault` needs
    // them later, possibly only once a page has been refused.
    const previous = this.selectedTab;
    const { isSelectedByOwner } = this;
    const goBack = rememberBinding();
    if (!isSelectedByOwner) {
      this.markSelected(tab);
    }
    const event: OxTabSelectEvent = {
      index: this.shownTabs.indexOf(tab),
      title: this.getString(tab.title),
      prevented: false,
      preventDefault: () => {
        event.prevented = true;
        // When the owner selects, no mark was moved here, so there is none to put back.
        if (!isSelectedByOwner) {
          this.markSelected(previous);
          this.gatherFocus();
        }
        goBack();
      },
    };
    return event;
  }

  /** Follows the user to a tab: its binding or its page becomes the current one. */
  onTabSelect(event: OxTabSelectEvent): void {
    // Brings the view up to date with the new mark before the binding changes and anyone hears of
    // the selection.
    this.changeDetector.detectChanges();
    const tab = this.shownTabs[event.index];
    // Only a tab that is not in the data, such as one from an element, makes its own binding
    // current.
    if (tab.oxBinding && !this.data?.includes(tab)) {
      this.dataModel?.setCurrentBinding(OxBindingService.parseBinding(tab.oxBinding));
    }
    event.id = tab.id;
    event.userData = tab.userData;
    const isOnShow = this.isSelectedByOwner && tab === this.selectedTab;
    const isInDesigner = this.isDesignMode && tab.title !== 'toolbar';
    // No page is looked up for a tab that an owner already has on show, nor in a designer, except
    // for the tab titled `toolbar`. The event then follows at once.
    const page = isOnShow || isInDesigner ? undefined : this.findPage(tab);
    if (page) {
      // The event waits for the answer. After a refusal it is not raised at all, and the earlier
      // tab returns.
      openPageBinding(page.oxBinding, (isAllowed) =>
        isAllowed ? this.raiseSelection(event) : event.preventDefault(),
      );
    } else {
      this.raiseSelection(event);
    }
  }

  private raiseSelection(event: OxTabSelectEvent): void {
    this.oxEventHandler('oxOnTabSelect', event, 'tabSelect');
  }

  private findPage({ title }: OxTabStripItem): { oxBinding?: string } | undefined {
    const pages = this.dataModel?.view(this.navigation.model.sysPageDataView);
    // Compares the title as the tab holds it, not the text from `getString` that the event
    // carries. A tab without a title has no page.
    return title ? pages?.findRow((row) => row['pageId'] === title) : undefined;
  }

  // Keyboard

  override setFocus(): void {
    // With no active tab the place is -1, for which there is no header, and the focus stays where
    // it is.
    this.headers.get(this.getActiveTabIndex())?.nativeElement.focus();
  }

  /** Takes the focus from another tab to the selected one. */
  private gatherFocus(): void {
    // Acts only when a header has the focus; otherwise a selection made by the owner would pull
    // users out of a field they are typing in.
    if (this.headers.some(({ nativeElement }) => nativeElement === document.activeElement)) {
      this.setFocus();
    }
  }

  protected get isVertical(): boolean {
    return this.tabPosition === 'left' || this.tabPosition === 'right';
  }

  protected onKeyDown(event: KeyboardEvent): void {
    // Disabled tabs are left out before counting, so the arrows step over them.
    const tabs = this.shownTabs.filter((tab) => !this.isTabDisabled(tab));
    const current = tabs.indexOf(this.selectedTab!);
    const [back, forth] = this.isVertical ? ['ArrowUp', 'ArrowDown'] : ['ArrowLeft', 'ArrowRight'];
    // Both ends join. With three tabs, going back from 0 gives -1, which `at` reads as the last;
    // going forth from 2 gives 3 % 3 = 0. Without any tabs `at` finds nothing and the key is left
    // alone.
    const targets: Record<string, number> = {
      [back]: current - 1,
      [forth]: (current + 1) % tabs.length,
      Home: 0,
      End: -1,
    };
    const tab = event.key in targets ? tabs.at(targets[event.key]) : undefined;
    if (tab) {
      // Keeps the browser from also scrolling on these keys; other keys retain their usual effect.
      event.preventDefault();
      this.oxEventHandlerConditional('oxOnClick', event, this.chooseTab, this, tab);
    }
  }

  // Order

  protected get isDragAllowed(): boolean {
    // Outside a designer only an explicit false allows moving; an undefined value does not.
    return this.isDesignMode ? this.reOrderTabs : this.dragDisabled === false;
  }

  protected onDropItem({ event, model }: OxComponentEventArgs<OxDroppableModel>): void {
    const source = event.dragData as Partial<TabDragData> | undefined;
    // A finger's events go to the tab where it began.
    const target = event.changedTouches
      ? this.findTabAt(event.changedTouches[0])
      : (model.oxDropData as TabDragData).item;
    // Tabs stay within their own strip. An unset `draggable` permits the move, while false on
    // either tab stops it, so a fixed tab can't be pushed aside by dropping onto it.
    if (
      !source?.item ||
      !target ||
      source.objectId !== this.objectId ||
      source.item.draggable === false ||
      target.draggable === false
    ) {
      return;
    }
    // Places are those among the drawn tabs: in a, b, Last, dropping b on a gives source 1, target
    // 0 and the order b, a, Last. The new `tabIndex` values take effect at the next content check.
    const move = moveTab(this.shownTabs, source.item, target);
    if (move) {
      this.displayActions = true;
      // An existing menu is kept, since a new one would start with the caption for enabling even
      // while moving is on.
      if (!this.actions.data?.length) {
        this.actionMenuData();
      }
      this.raiseMove(move);
    }
  }

  private findTabAt({ clientX, clientY }: Touch): OxTabStripItem | undefined {
    // Lists everything at that point, so a header is found even beneath something that covers it.
    // If there is none, the index is -1 and the result undefined.
    const elements = document.elementsFromPoint(clientX, clientY);
    const index = this.headers
      .toArray()
      .findIndex(({ nativeElement }) => elements.includes(nativeElement));
    return this.shownTabs[index];
  }

  /** Keeps the present order for good, or takes the user's moves back. */
  reinstateOrder(reset = false): void {
    let data = this.filteredData();
    if (reset) {
      data = originalOrder(data);
      // Raised before the places are settled: the list is already in the earlier order, but its
      // tabs still carry the `tabIndex` values of the moves.
      this.raiseMove({ data, resetToDefault: true });
    }
    // Numbers the tabs from 0 in the order of this list and drops their original places, so the
    // next move starts a new record to return to.
    settleOrder(data);
    // Outside a designer the menu goes away, as there are no more moves to take back.
    this.displayActions = !!this.isDesignMode;
  }

  private raiseMove(move: OxTabMoveEvent): void {
    this.oxEventHandler('oxOnItemMoved', move);
  }

  /** Builds the menu that switches moving on and takes moves back. */
  actionMenuData(): void {
    const { enableTabReordering, disableTabReordering, undoTabReorder } = OxTabStripStrings;
    // Only a designer has use for this switch, because elsewhere `isDragAllowed` goes by
    // `dragDisabled`. Whether it is hidden is decided when the menu is built.
    const allow: OxActionItem = {
      id: 'allowTabReOrdering',
      caption: enableTabReordering,
      hidden: !this.isDesignMode,
      allowDesignModeClick: true,
      onAction: () => {
        this.reOrderTabs = !this.reOrderTabs;
        // The caption names what the next press will do, not the present state.
        allow.caption = this.reOrderTabs ? disableTabReordering : enableTabReordering;
        this.oxEventHandler('oxOnAllowDragDrop', this.reOrderTabs);
      },
    };
    const undo: OxActionItem = {
      id: 'ResetToDefault',
      caption: undoTabReorder,
      allowDesignModeClick: true,
      onAction: () => this.askToUndo(),
    };
    this.actions.data = [allow, undo];
  }

  private askToUndo(): void {
    this.oxComponentShared.injector
      .get(OxMessageHandlerService)
      .handleMessage({
        type: OxMessageType.Slideout,
        level: OxMessageLevel.warning,
        buttons: OxMessageButtons.yesNo,
        message: OxTabStripStrings.warningTabReOrderMessage,
      })
      .subscribe(({ result }) => {
        // Any other answer leaves the moved tabs and the menu as they are.
        if (result === OxMessageButtonResult.Yes) {
          this.reinstateOrder(true);
        }
      });
  }

  // Cards in full view

  subscribeToFullViewChanges(): void {
    // Listens to every such event, without asking whether the strip lies inside the card.
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<OxFullViewModel>(fullViewEvent)
      .subscribe((card) => this.setFixedHeaderZIndex(card));
  }

  /** Lowers the row of tabs beneath a card that covers the view. */
  setFixedHeaderZIndex(card: OxFullViewModel): void {
    this.headerZIndex = card.fullView ? -1 : headerLevel;
  }
}
