/*
 * Draws the pages of the current tab as a tree with a single selection and turns the user's choice
 * into a change of page. The nodes, expanded keys and disabled keys come from the navigation
 * service, and parseTreeNodeData copies them into the tree's model whenever pages or their
 * visibility change. A choice first passes beforeSelectionChange, which may refuse it, and then
 * selectionChange, which marks the node and goes to the page's row. The mark is remembered by page
 * id and translated into a node key each time, because keys shift when pages are hidden.
 */
import { ChangeDetectionStrategy, Component, ViewEncapsulation, inject } from '@angular/core';
import { Observable, filter, of } from 'rxjs';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxEvents } from '@platform/core/events';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import type { OxTreeKey, OxTreeNodeEventArgs, OxTreeViewModel } from '../../tree/tree-model';
import { OxTreeView } from '../../tree/tree-view';
import type { OxNavDataItem, OxPageVisibility, OxTreeNavigation } from '../navigation-model';
import { OxNavigationService } from '../navigation-service';
import { openPageBinding } from '../open-page-binding';
import { findPageNodes } from '../page-tree';

/**
 * Key of the first top node, which is marked when the wanted page has no visible node.
 */
const topKey = '0';

/** The pages of the current tab as a tree. Choosing a node leads to its page. */
@Component({
  selector: 'ox-tree-view-nav',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxTreeView],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-tree-view-nav">
      @if (oxTreeView) {
        <ox-tree-view [model]="oxTreeView" />
      }
    </div>
  `,
})
export class IOxTreeViewNav extends OxBindableComponent implements OxTreeNavigation {
  /** Missing while there is no page. */
  protected oxTreeView?: OxTreeViewModel;
  /** The pages that aren't hidden. */
  private parsedData: OxNavDataItem[] = [];
  /**
   * The selection that counts. The tree's model only receives it, through createTree or
   * selectionKeyChange.
   */
  private selectedKeys: string[] = [topKey];
  /** The page whose node is marked; its key changes when others are hidden. */
  private markedPageId?: string;
  private readonly bindingEvents = inject(OxBindingEventService);
  private readonly navigation = inject(OxNavigationService);

  override getDefaultModel(): Partial<OxBindableModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'IOxTreeViewNav',
      configKey: 'ox-tree-view-nav',
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    const { navigation } = this;
    // Comes before the first parseTreeNodeData, so that pages with the hide flag are already left
    // out when the tree is first built.
    navigation.hidePages((page) => !!page.hide);
    navigation.model.treeNavModel = this.model;
    this.parseTreeNodeData();
    this.subs.sink = this.bindingEvents
      .subscriber()
      .pipe(filter(changesPages))
      .subscribe(() => this.parseTreeNodeData());
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<OxPageVisibility>(OxEvents.OxTreeNodeVisibleStatus)
      .subscribe((change) => {
        // The service must know the change first, since parseTreeNodeData reads the filtered pages
        // back from it.
        navigation.setHiddenNodeAsPerRowRuleNode(change);
        this.parseTreeNodeData();
      });
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // The tree is being checked.
    setTimeout(() => this.oxTreeView?.componentInstance?.revealSelectedNode());
  }

  override ngOnDestroy(): void {
    const { model } = this.navigation;
    // Another tree may have come before this one leaves.
    if (model.treeNavModel === this.model) {
      model.treeNavModel = undefined;
    }
    super.ngOnDestroy();
  }

  // Nodes

  /** Takes the pages over from the service; the tree is drawn anew only when they differ. */
  parseTreeNodeData(): void {
    const { navigation } = this;
    const nodes = navigation.filterOutTreeDataAsPerInvisibleRowRule();
    // Compares content, not identity, so a new array with equal pages doesn't count as a change.
    // The order of pages and of their properties matters.
    const isSame = JSON.stringify(nodes) === JSON.stringify(this.parsedData);
    this.parsedData = nodes;
    if (!this.oxTreeView) {
      // Must precede createTree, which copies selectedKeys into the new model. As long as there
      // are no pages, each call passes here again and starts from the page that is current then.
      this.markPage(navigation.getCurrentSysPage()?.pageId);
      this.oxTreeView = nodes.length ? this.createTree() : undefined;
      return;
    }
    const { disabledKeys, expandedKeys } = navigation;
    // The model object is kept, and nodes is assigned only after a real change; Object.assign
    // ignores the false that stands there otherwise. A list that has become empty is assigned too,
    // so the tree stays but has no nodes.
    Object.assign(this.oxTreeView, { disabledKeys, expandedKeys }, !isSame && { nodes });
    this.markPage(this.markedPageId);
  }

  /** Marks the node of a page, or the top one when the page is hidden. */
  private markPage(pageId: string | undefined): void {
    const [node] = findPageNodes(this.parsedData, pageId, 'pageId');
    // The wanted id is stored even if its node is missing. If terms is hidden, key 0 is marked,
    // and once terms is visible again the next parse finds it and moves the mark back.
    this.markedPageId = pageId;
    this.selectedKeys = [node?.nodeIndex ?? topKey];
    this.selectionKeyChange();
  }

  private createTree(): OxTreeViewModel {
    const { disabledKeys, expandedKeys } = this.navigation;
    return {
      labelText: this.navigation.currentSelectedTab,
      nodes: this.parsedData,
      textField: 'text',
      childrenField: 'nodes',
      oxTreeViewSelectable: { mode: 'single' },
      disabledKeys,
      expandedKeys,
      selectedKeys: this.selectedKeys,
      // These handlers read the component's current fields when called, so they remain right after
      // later parses.
      oxOnBeforeSelectionChange: (args) => this.beforeSelectionChange(args),
      oxOnSelectionChange: (args) => this.selectionChange(args),
      oxOnSelectedKeysChange: () => this.selectionKeyChange(),
      oxOnExpandedKeysChange: (args) => this.expandedKeyChange(args),
    };
  }

  // The user's choices

  /** Asks whether the page's data may become current. */
  private beforeSelectionChange({ event }: OxTreeNodeEventArgs<OxNavDataItem>): void {
    const { oxBinding } = event.dataItem;
    // The answer may come late, so the tree gets an observable. The page's data is opened only on
    // subscription, and the answer is inverted: allowed true becomes cancelled false. A page
    // without a binding has nothing to ask and is let through at once.
    event.cancelled = oxBinding
      ? new Observable((subscriber) =>
          openPageBinding(oxBinding, (isAllowed) => {
            subscriber.next(!isAllowed);
            subscriber.complete();
          }),
        )
      : of(false);
  }

  selectionChange({ event }: Parameters<OxTreeNavigation['selectionChange']>[0]): void {
    const { pageId } = event.dataItem;
    // Marked before the row moves, because a parse set off by the move marks markedPageId again
    // and would otherwise return to the former page.
    this.markPage(pageId);
    this.navigation.goToRowOfPage(pageId);
  }

  /** The tree shows what is selected here, not what it selects by itself. */
  private selectionKeyChange(): void {
    // The first call comes from markPage before the tree exists; createTree then takes the keys
    // over itself.
    if (this.oxTreeView) {
      this.oxTreeView.selectedKeys = this.selectedKeys;
    }
  }

  /**
   * With args, the user's expanded keys replace those of the service, as strings, so a numeric 0
   * becomes '0'. Without args, the service's own keys are passed on to the tree. Both cases store
   * them, even when there is no tree.
   */
  expandedKeyChange(args?: OxComponentEventArgs<OxTreeViewModel, OxTreeKey[]>): void {
    const { navigation, oxTreeView } = this;
    navigation.expandedKeys = args?.event.map(String) ?? navigation.expandedKeys;
    if (oxTreeView) {
      oxTreeView.expandedKeys = navigation.expandedKeys;
      oxTreeView.disabledKeys = navigation.disabledKeys;
    }
    navigation.updateExpandedKeysInStorage();
  }
}

/**
 * Lets through only events that can alter the set of pages. A plain move to another row is
 * ignored, so changing pages doesn't parse the tree again. The view isn't checked, so events of
 * other views may pass; the comparison in parseTreeNodeData then leaves the nodes alone.
 */
function changesPages({ event, isRowCountChanged }: OxBindingEvent): boolean {
  return (
    !!isRowCountChanged ||
    event === OxBindingEventType.RowRule ||
    event === OxBindingEventType.ViewLoaded
  );
}
