/*
 * Draws a tree and serves as the host that its helper objects call back into for selection,
 * expansion, drag and drop, the context menu and remote control. A model has to be prepared before
 * use: initializeModel installs callbacks, hands the model to the bindings service and, for a
 * bound tree, follows its data; releaseModel undoes this before another model or other bindings
 * take over. Nodes and keys on the model are the shared state, from which ngDoCheck brings the
 * rows up to date. User actions go through the helpers to the key setters, which store the new
 * list and then report it.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ContentChild,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { take } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { outputOf } from '@platform/components/base/event-routing';
import { ModelField } from '@platform/components/base/model-field';
import { OxDraggableDirective } from '@platform/components/drag-drop/draggable';
import { OxDroppableDirective } from '@platform/components/drag-drop/droppable';
import { OxContextMenu } from '@platform/components/menu/context-menu';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import { OxSvgIcon } from '@platform/components/svg-icon/svg-icon';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { attachmentToast } from '../attachments/attachment-drop';
import { OxAttachmentOverlay } from '../attachments/attachment-overlay';
import type { OxTreeBinding } from './tree-binding';
import { checkedStateOf, toggleCheck } from './tree-checks';
import { OxTreeContextMenu } from './tree-context-menu';
import { OxTreeDataFollower } from './tree-data-follower';
import { OxTreeDragDrop } from './tree-drag-drop';
import { OxTreeExpansion, mostNodesToExpand } from './tree-expansion';
import { keyOf } from './tree-host';
import type { OxTreeHost } from './tree-host';
import { OxTreeViewItemTemplate } from './tree-item-template';
import { OxTreeList } from './tree-list';
import { OxTreeviewNodeTextStyle } from './tree-model';
import type {
  OxTreeCheckable,
  OxTreeKey,
  OxTreeNode,
  OxTreeRecord,
  OxTreeSelectable,
  OxTreeViewModel,
} from './tree-model';
import { OxTreeViewNodeTextPipe } from './tree-node-text-pipe';
import { OxTreeRemoteControl } from './tree-remote-control';
import { OxTreeRows } from './tree-rows';
import type { OxTreeRow } from './tree-rows';
import { findNode } from './tree-search';
import { OxTreeSelection } from './tree-selection';
import { treeStrings } from './tree-strings';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

type TreeEventArgs = OxComponentEventArgs<OxTreeViewModel>;

/** The callbacks that the tree puts into models that have none. */
const hookNames = [
  'oxOnExpand',
  'oxOnSelectionChange',
  'oxOnDropItem',
  'oxOnDragEnter',
  'oxOnBeforeExpandAll',
] as const;

/**
 * A tree over nodes of the screen, nested or in a flat list, or over the rows of data views. Its model
 * holds nodes and keys, which the owner may change in place.
 */
@Component({
  selector: 'ox-tree-view',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxAttachmentOverlay,
    OxContextMenu,
    OxDraggableDirective,
    OxDroppableDirective,
    OxSvgIcon,
    OxTreeList,
    OxTreeViewNodeTextPipe,
  ],
  templateUrl: './tree-view.html',
  styleUrl: './tree-view.scss',
  host: { class: 'ox-tree-view' },
})
export class OxTreeView extends OxBaseComponent<OxTreeViewModel> implements OxTreeHost {
  @Input() @ModelField() labelText?: string;
  @Input() @ModelField() nodes?: OxTreeRecord[];
  @Input() @ModelField() textField?: string;
  @Input() @ModelField() childrenField?: string;
  @Input() @ModelField() idField?: string;
  @Input() @ModelField() parentIdField?: string;
  @Input() @ModelField() hasChildren?: OxTreeViewModel['hasChildren'];
  @Input() @ModelField() children?: OxTreeViewModel['children'];
  @Input() @ModelField() isVisible?: OxTreeViewModel['isVisible'];
  @Input() @ModelField() pageSize?: number;
  @Input() @ModelField() navigable?: boolean;
  @Input() @ModelField() animate?: boolean;
  @Input() @ModelField() expandBy?: string;
  @Input() @ModelField() expandedKeys?: OxTreeKey[];
  @Input() @ModelField() selectBy?: string;
  @Input() @ModelField() selectedKeys?: OxTreeKey[];
  @Input() @ModelField() oxTreeViewSelectable?: OxTreeSelectable;
  @Input() @ModelField() oxTreeViewDisable?: string;
  @Input() @ModelField() disabledKeys?: OxTreeKey[];
  @Input() @ModelField() showCheckBox?: boolean;
  @Input() @ModelField() oxTreeViewCheckable?: OxTreeCheckable;
  @Input() @ModelField() checkedKeys?: OxTreeKey[];
  @Input() @ModelField() canLoadMore?: boolean;
  @Input() @ModelField() isDraggableItems?: boolean;
  @Input() @ModelField() isDroppableItems?: boolean;
  @Input() @ModelField() dragImageIcon?: string;

  @Output() readonly oxOnCheckedChange = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnChildrenLoaded = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnCollapse = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnExpand = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnSelectionChange = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnExpandedKeysChange = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnSelectedKeysChange = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnBeforeCreateBindingNode = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnInitStandardTools = new EventEmitter<TreeEventArgs>();
  @Output() readonly oxOnBeforeExpandAll = new EventEmitter<TreeEventArgs>();
  // The same without the model around them.
  @Output() readonly focus = new EventEmitter<FocusEvent>();
  @Output() readonly blur = new EventEmitter<FocusEvent>();
  @Output() readonly checkedChange = new EventEmitter<unknown>();
  @Output() readonly childrenLoaded = new EventEmitter<unknown>();
  @Output() readonly collapse = new EventEmitter<unknown>();
  @Output() readonly expand = new EventEmitter<unknown>();
  @Output() readonly selectionChange = new EventEmitter<unknown>();
  @Output() readonly expandedKeysChange = new EventEmitter<OxTreeKey[]>();
  @Output() readonly selectedKeysChange = new EventEmitter<OxTreeKey[]>();
  @Output() readonly checkedKeysChange = new EventEmitter<OxTreeKey[]>();

  readonly MAX_NODES_TO_EXPAND = mostNodesToExpand;
  readonly strings = treeStrings;
  readonly OxTreeviewNodeTextStyle = OxTreeviewNodeTextStyle;
  /** How the tree's toasts look. */
  readonly tstConfig = attachmentToast;
  /**
   * The rows get this callback to announce loaded children, so that they need not know the
   * component or its outputs.
   */
  readonly treeRows = new OxTreeRows((dataItem, children) =>
    this.oxEventHandler('oxOnChildrenLoaded', { dataItem, children }, 'childrenLoaded'),
  );
  /**
   * The helpers receive the tree while its later fields, such as bindings and hooks, are still
   * unset, so their constructors must not use those. The context menu must also stay below
   * expansion and selection, which it takes as arguments.
   */
  readonly selection = new OxTreeSelection(this);
  readonly expansion = new OxTreeExpansion(this);
  protected readonly drag = new OxTreeDragDrop(this);
  private readonly menu = new OxTreeContextMenu(this, this.expansion, this.selection);
  private readonly follower = new OxTreeDataFollower(this);
  private readonly remoteControl = new OxTreeRemoteControl(this);
  private readonly bindings = inject(OxTreeViewBindingsService);
  private readonly activities = inject(OxGenericActivityService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  /** The model that the tree is set up for. */
  private preparedModel?: OxTreeViewModel;
  /** Whether a bound tree had nodes yet, without which there is no state to preserve. */
  private hadNodes = false;

  @ContentChild(OxTreeViewItemTemplate) protected itemTemplate?: OxTreeViewItemTemplate;
  @ViewChild(OxTreeList) private list?: OxTreeList;

  override getDefaultModel(): Partial<OxTreeViewModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTreeView',
      configKey: 'ox-tree-view',
      navigable: true,
      animate: true,
    };
  }

  // Life cycle

  override setModel(model: OxTreeViewModel): void {
    // The former model is released before the new one is set, so that its hooks and the following
    // of its data end first.
    this.releaseModel();
    super.setModel(model);
  }

  override initializeModel(): void {
    super.initializeModel();
    const { model } = this;
    this.preparedModel = model;
    this.hadNodes = false;
    this.installHooks();
    // Read before either call below hands the model to the bindings service, so that
    // modelContextItems later holds the list as it stood at this point.
    const contextItems = model.contextMenuModel?.items;
    // A bound tree builds its nodes from data, so it is followed and refreshed, while an unbound
    // one only needs its context menu. The refresh waits for a microtask and checks preparedModel
    // again: if the model was released or exchanged in the meantime, nothing is built for it.
    if (this.bindings.hasBinding(model)) {
      this.bindings.initializeModel(model, this.menu.open);
      this.follower.follow();
      // The views may be loaded already; moving their rows waits until the page is drawn.
      void Promise.resolve().then(() => this.preparedModel === model && this.refreshTree());
    } else {
      this.bindings.initializeContextMenu(model, this.menu.open);
    }
    // The spread keeps what else stands in internal, such as defaultNode and isInNav, which other
    // methods read.
    model.internal = { ...model.internal, modelContextItems: contextItems };
    this.menu.update();
  }

  override ngOnInit(): void {
    // The model may have been prepared already, for instance by setTreeBindings. Preparing it
    // twice would initialize its bindings a second time without a release in between.
    if (!this.preparedModel) {
      this.initializeModel();
    }
    super.ngOnInit();
  }

  override ngDoCheck(): void {
    // The rows are updated on each check because the owner may change nodes and keys in place,
    // which gives Angular no new input value to notice.
    super.ngDoCheck();
    this.treeRows.update(this.model);
  }

  override ngOnDestroy(): void {
    const { model } = this;
    // Releasing comes before the follower is destroyed, because releaseModel still has to stop it.
    this.releaseModel();
    this.remoteControl.destroy();
    this.follower.destroy();
    hookNames.forEach((name) => delete model[name]);
    // The key lists are replaced by new arrays, not emptied in place, so an array that the owner
    // still holds keeps its content.
    Object.assign(model, { selectedKeys: [], expandedKeys: [], checkedKeys: [] });
    super.ngOnDestroy();
  }

  /** Leaves a model as it came, apart from the nodes and the keys. */
  private releaseModel(): void {
    // Works on the prepared model, not on this.model, since the two may differ by the time of the
    // call. Without a prepared model there is nothing to undo, so a second call in a row does
    // nothing.
    const model = this.preparedModel;
    if (!model) {
      return;
    }
    this.preparedModel = undefined;
    this.follower.stop();
    this.bindings.clearRecursiveBindings(model);
    this.bindings.releaseContextMenu(model);
    this.bindings.removeShadowViews(model);
    for (const name of hookNames) {
      // Only a callback that is the tree's own function is removed here; one that the owner
      // supplied is a different function and stays.
      if (model[name] === this.hooks[name]) {
        delete model[name];
      }
    }
  }

  // Hooks

  private readonly hooks = {
    oxOnExpand: (args: TreeEventArgs) => this.performTreeEvent(args).subscribe(),
    oxOnSelectionChange: (args: TreeEventArgs) => this.performTreeEvent(args).subscribe(),
    oxOnDropItem: (args: TreeEventArgs) =>
      this.drag.performDragActivity('oxOnDropItem', args).subscribe(),
    // Only the first answer counts. If it exists and its result is falsy, the drop is refused;
    // with no answer at all, allowDrop keeps the value it came with.
    oxOnDragEnter: (args: TreeEventArgs) =>
      this.drag.performDragActivity('oxOnDragEnter', args).subscribe(([answer]) => {
        if (answer && !answer.result) {
          args.event.allowDrop = false;
        }
      }),
    // The order matters: the flag is up while the application answers, then the nodes are built
    // anew with their state preserved, then onSysExpandAll runs on the fresh nodes, and
    // endExpandAll closes the operation last.
    oxOnBeforeExpandAll: (args: TreeEventArgs) => {
      this.expansion.isExpandingAll = true;
      this.performTreeEvent(args).subscribe(() => {
        this.refreshTree(true);
        args.event.onSysExpandAll?.();
        this.expansion.endExpandAll();
      });
    },
  };

  private installHooks(): void {
    const { model } = this;
    for (const name of hookNames) {
      // The owner's callback normally has precedence. With isInNav set, the tree's own one takes
      // its place.
      if (!model[name] || model.internal?.isInNav) {
        model[name] = this.hooks[name];
      }
    }
  }

  /** Tells the application of an event of the tree. */
  private performTreeEvent({ eventId, event }: TreeEventArgs): Observable<OxActivityResult[]> {
    // The application gets the event object itself as treeNodeArgs, not a copy, so what it changes
    // there is visible to the code that raised the event. Only the first set of results is passed
    // on, after which the subscription ends by itself.
    const args = { eventName: eventId, treeId: this.model.id, treeNodeArgs: event };
    return this.activities
      .performActivity(args, OxActivityPhase.onActivity, OxGenericActivityId.onOxTreeEvent)
      .pipe(take(1));
  }

  /** A bound output hears the events that a callback of the model takes, too: it may be the tree's own. */
  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    super.oxEventHandler(eventId, event, outputName);
    const { model } = this;
    // For example, a model without its own oxOnExpand holds the hook of the tree. That is a
    // function, so the oxOnExpand output emits as well, with the event id, the model and the
    // event.
    if (typeof model[eventId as keyof OxTreeViewModel] === 'function') {
      outputOf(this, eventId)?.emit({ eventId, model, event });
    }
  }

  /** Asks whether a binding's nodes may be created; the answer stands in the arguments. */
  onBeforeCreateBindingNode(args: {
    parentNode?: OxTreeNode;
    binding: OxTreeBinding;
    allowCreate: boolean;
  }): void {
    this.oxEventHandler('oxOnBeforeCreateBindingNode', args);
  }

  // Rows

  findRow(target: EventTarget | null | undefined): OxTreeRow | undefined {
    // The list is a view child and is undefined until the template has created it; until then no
    // row is found.
    return this.list?.rowOf(target);
  }

  /** Puts the focus on a row, also on one out of sight. */
  focusRow(row: OxTreeRow): void {
    this.list?.focus(row);
  }

  findRowElement(row: OxTreeRow): HTMLElement | undefined {
    return this.list?.elementOf(row);
  }

  /**
   * Only null and undefined become empty text: a value of 0 is shown as "0". If textField names a
   * field that the node lacks, the result is empty, without a fallback to "text".
   */
  protected readonly textOf = ({ node }: OxTreeRow): string =>
    String(node[this.model.textField ?? 'text'] ?? '');

  /**
   * The key is derived from selectBy, so selectedKeys must hold keys of that same kind. Disabled
   * nodes work alike, but with oxTreeViewDisable, so the two lists may use different kinds of
   * keys.
   */
  protected readonly isSelected = ({ node, index }: OxTreeRow): boolean =>
    !!this.selectedKeys?.includes(keyOf(this.selectBy, node, index));

  protected readonly isNodeDisabled = ({ node, index }: OxTreeRow): boolean =>
    !!this.disabledKeys?.includes(keyOf(this.oxTreeViewDisable, node, index));

  protected readonly checkedState = (row: OxTreeRow) => checkedStateOf(row, this.checkedKeys);

  protected get takesFiles(): boolean {
    return this.bindings.hasBinding(this.model);
  }

  protected chooseRow(row: OxTreeRow): void {
    // A rest row stands for nodes not shown yet, so choosing it shows more of them and leaves the
    // selection alone. For other rows only an explicit enabled: false prevents selection; missing
    // settings allow it.
    if (row.isRest) {
      this.treeRows.showMore(row);
    } else if (this.oxTreeViewSelectable?.enabled !== false) {
      this.selection.choose(row.node, row.index);
    }
  }

  protected checkRow(row: OxTreeRow): void {
    const { checkedKeys = [], oxTreeViewCheckable } = this.model;
    const keys = toggleCheck(row, checkedKeys, this.treeRows, oxTreeViewCheckable);
    // The new keys are stored before anything is reported, so that a handler of either event finds
    // them on the tree.
    this.checkedKeys = keys;
    this.checkedKeysChange.emit(keys);
    const event = { index: row.index, dataItem: row.node };
    this.oxEventHandler('oxOnCheckedChange', event, 'checkedChange');
  }

  /** Reports that the focus comes to the tree or leaves it, not that it moves inside. */
  protected reportFocus(event: FocusEvent, eventId: string, outputName: string): void {
    // relatedTarget is the element at the other end of the focus move. If it lies inside the tree,
    // the focus only moved within; if it is null, as when the window loses focus, the event is
    // reported.
    if (!this.elementReference.nativeElement.contains(event.relatedTarget as Node | null)) {
      this.oxEventHandler(eventId, event, outputName);
    }
  }

  // Keys

  setExpandedKeys(keys: OxTreeKey[]): void {
    // The keys are stored first, so that a handler which reads them from the tree sees the new
    // list.
    this.expandedKeys = keys;
    this.oxEventHandler('oxOnExpandedKeysChange', keys, 'expandedKeysChange');
  }

  setSelectedKeys(keys: OxTreeKey[]): void {
    this.selectedKeys = keys;
    this.oxEventHandler('oxOnSelectedKeysChange', keys, 'selectedKeysChange');
  }

  /** Shows a former selection again, of which only a parent that binds the keys must know. */
  restoreSelectedKeys(keys: OxTreeKey[]): void {
    this.selectedKeys = keys;
    this.selectedKeysChange.emit(keys);
  }

  /** Closes one node, which is known by its index path or its id. */
  collapseNode(index: string, id?: OxTreeKey): void {
    const { expandedKeys = [] } = this.model;
    // With expandedKeys of "0" and "1", index "1" leaves one key, and the change is reported.
    // Index "2" leaves both, the lengths are equal, and nothing is stored or reported. The
    // comparison is strict, so a number does not match its text.
    const keys = expandedKeys.filter((key) => key !== index && key !== id);
    if (keys.length < expandedKeys.length) {
      this.setExpandedKeys(keys);
    }
  }

  /** Draws keys that were changed outside the zone. */
  showKeys(): void {
    if (!this.ngDestroyCompleted) {
      // detectChanges refreshes the template of this component but does not run its own ngDoCheck,
      // so the rows must be updated by hand first.
      this.treeRows.update(this.model);
      this.changeDetector.detectChanges();
    }
  }

  revealSelectedNode(): void {
    // The rows must reflect the current keys before the search. With several selected nodes the
    // first in row order is revealed; if no row is selected, nothing scrolls.
    this.showKeys();
    const row = this.treeRows.rows.find((candidate) => this.isSelected(candidate));
    if (row) {
      this.list?.reveal(row);
    }
  }

  // Data

  get isSelecting(): boolean {
    return this.selection.isUnderWay;
  }

  get isExpandingAll(): boolean {
    return this.expansion.isExpandingAll;
  }

  get contextItems(): OxContextMenuItem[] {
    return this.menu.items ?? [];
  }

  get expandedParentKeys(): OxTreeKey[] {
    return this.expansion.expandedParentKeys;
  }

  /** Builds the nodes of a bound tree anew. */
  refreshTree(preserveState = false): void {
    const { model } = this;
    if (!this.bindings.hasBinding(model)) {
      return;
    }
    // The current node and the state of its row are read before the rebuild, which may replace the
    // nodes.
    const current = this.bindings.getCurrentNode(model);
    const isOnNewRow =
      !!current && this.bindings.getRelatedDataRow(model, current)?.['RowMod'] === 'A';
    const keysToSelect = this.bindings.refreshTreeNodes(model, preserveState || !this.hadNodes);
    const defaultNode = model.internal?.defaultNode;
    // Must be read before the next line raises hadNodes. Once raised, it stays so until a model is
    // initialized again.
    const isFirst = !this.hadNodes;
    this.hadNodes ||= !!model.nodes?.length;
    // The default node is chosen only if the rebuild has no keys to select and the user is not on
    // a row marked "A". A first build with preserveState may still choose it; a later one with
    // preserveState does not, so the user's place is kept.
    if ((!preserveState || isFirst) && defaultNode && !keysToSelect.length && !isOnNewRow) {
      this.selectDataNode(defaultNode);
    }
  }

  /** Selects the node of a row, with the nodes above it open. */
  selectNodeBySysRowID(sysRowID: string): void {
    const { model } = this;
    const node = findNode((model.nodes ?? []) as OxTreeNode[], (n) => n.sysRowID === sysRowID);
    if (node) {
      // The parents are opened before the node is selected. An id that no node carries changes
      // nothing.
      this.bindings.expandParents(model, node);
      this.selectDataNode(node);
    }
  }

  setTreeBindings(treeBindings: OxTreeBinding[]): void {
    // The release has to see the old bindings to clear them, so it comes before the new ones are
    // assigned. The same model is then prepared afresh, and its next build counts as a first one.
    this.releaseModel();
    this.model.treeBindings = treeBindings;
    this.initializeModel();
  }

  private selectDataNode(node: OxTreeNode): void {
    // Taken before selectNode, which may put other keys in their place; the selection run needs to
    // know the former ones. If selectNode returns false, no selection is run.
    const formerKeys = this.model.selectedKeys ?? [];
    if (this.bindings.selectNode(this.model, node)) {
      this.selection.run({ index: node.key, dataItem: node }, formerKeys);
    }
  }
}
