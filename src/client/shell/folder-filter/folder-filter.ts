/*
 * Shows inboxes and folders as a tree in a slide-out and broadcasts the one that the user picks.
 * At the start it gives the buttons their handlers, builds the tree model and asks for what is in
 * the roots; deeper folders are asked for when they are opened. The tree reports each selection
 * before it happens, and the accepted node is kept until OK sends it with the event named in the
 * panel's data. Cancel closes the panel without an event.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import type { OxTreeNodeEventArgs, OxTreeViewModel } from '@platform/views/tree/tree-model';
import { OxTreeView } from '@platform/views/tree/tree-view';
import { SearchEvents } from '@client/data/client-events';
import { ContainerType } from '@client/data/enums/client-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { FolderService } from '@client/data/proxies/folder-service';
import { InboxSvc } from '@client/data/proxies/inbox-svc';
import { FolderChildrenRequest } from '@client/data/records/search-records';
import type { ResultRow } from '@client/data/results/result-row';
import { requireAnswer, resultOf } from '@client/data/server/answers';
import { appStrings } from '@client/strings/app-strings';
import { createFolders, createInboxes, createRoot, isUnknown } from './folder-filter-node';
import type { FolderFilterNode } from './folder-filter-node';

/** What the panel is opened with. Its buttons are "ok", "clear" and "cancel", as far as given. */
export interface FolderFilterData {
  /** The event that brings the chosen `FolderFilterNode`, or nothing when none was chosen. */
  event: string;
  /**
   * Leaves the root of the inboxes out of the tree, so they aren't asked for either.
   */
  displayFoldersOnly?: boolean;
  /** Whether all slide-outs close with this one. */
  fromContentFields?: boolean;
  /** The rows of a list that are to go to the chosen place. They come with it. */
  rows?: readonly ResultRow[];
}

/** The slide-out in which a user picks a folder or an inbox. */
@Component({
  selector: 'app-folder-filter',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxTreeView],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <ox-tree-view id="folderFilter" [model]="treeModel" />
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    ox-tree-view {
      display: block;
      padding: var(--ox-space-1);
    }
  `,
})
export class FolderFilter extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected treeModel!: OxTreeViewModel;
  /**
   * The last node that `choose` has accepted; undefined until then, which `confirm` has to allow
   * for.
   */
  private selectedNode?: FolderFilterNode;
  /**
   * Both roots are recognized by identity in `findChildren` and `choose`, so the tree must get
   * these very objects and not copies.
   */
  private readonly inboxes = createRoot(ContainerType.Inbox);
  private readonly folders = createRoot(ContainerType.Folder);
  /** What the server is being asked about. */
  private readonly loading = new Set<FolderFilterNode>();
  private readonly destroyRef = inject(DestroyRef);
  private readonly events = inject(VyrEventService);
  private readonly folderService = inject(FolderService);
  private readonly inboxSvc = inject(InboxSvc);
  private readonly shell = inject(OxShellService);
  private readonly notices = inject(Notices);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'FolderFilter',
      configKey: 'app-folder-filter',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    // The data must be in the model before the panel starts, as it is taken apart here.
    const { displayFoldersOnly, event } = this.data;
    model.title ||= oxStrKey(appStrings.$id, 'folderFilter');
    model.hideClose = true;
    model.onCancelHandler = () => this.close();
    this.prepareButtons();
    const roots = displayFoldersOnly ? [this.folders] : [this.inboxes, this.folders];
    // Nodes are told apart by `expandKey`, since both roots have the same id. The keys "0" and "1"
    // are those of the roots: they start open, except when the panel serves the search filter.
    this.treeModel = {
      nodes: roots,
      labelText: model.title,
      autoFocus: true,
      supportsFocus: true,
      textField: 'text',
      childrenField: 'children',
      expandBy: 'expandKey',
      expandedKeys: event === SearchEvents.FolderFilterChange ? [] : ['0', '1'],
      selectBy: 'expandKey',
      selectedKeys: [],
      // What stands for folders on their way.
      oxTreeViewDisable: 'id',
      disabledKeys: [''],
      oxOnExpand: ({ event: { dataItem } }: OxTreeNodeEventArgs<FolderFilterNode>) =>
        this.loadChildren(dataItem),
      oxOnBeforeSelectionChange: (args: OxTreeNodeEventArgs<FolderFilterNode>) => this.choose(args),
    };
    // Asks at once, even for roots that start closed. When one is opened meanwhile, `loading`
    // keeps it from being asked for twice.
    roots.forEach((root) => this.loadChildren(root));
  }

  private get data(): FolderFilterData {
    return this.model.data as FolderFilterData;
  }

  private prepareButtons(): void {
    const settings = {
      ok: {
        style: OxButtonStyle.Primary,
        oxOnClick: () => this.confirm(),
      },
      clear: {
        style: OxButtonStyle.Outline,
        // Sends the event without a node, whatever is selected in the tree.
        oxOnClick: () => this.answer(SearchEvents.FolderFilterChange),
      },
      cancel: { style: OxButtonStyle.Secondary, oxOnClick: () => this.close() },
    };
    // Ids must match exactly. A button with another id is left as it is, because `Object.assign`
    // ignores undefined.
    for (const button of this.model.buttons ?? []) {
      Object.assign(button, settings[button.id as keyof typeof settings]);
    }
  }

  /** What can't be had leaves its place closed, so that the user can open it again. */
  private loadChildren(parent: FolderFilterNode): void {
    // Inboxes have no `children` and so are never unknown. Folders whose children have come aren't
    // asked for again.
    if (!isUnknown(parent) || this.loading.has(parent)) {
      return;
    }
    this.loading.add(parent);
    this.findChildren(parent)
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => {
          // Runs after success, failure or the end of the panel. On success the children have been
          // set by now. The parent has to leave the set in each case, or it could never be asked
          // for again.
          this.loading.delete(parent);
          // Still unknown means that no child with an id has come, as after a failure or an empty
          // answer. Only the key of this parent goes: when "1_0" fails, "1" stays open.
          if (isUnknown(parent)) {
            const { treeModel } = this;
            treeModel.expandedKeys = treeModel.expandedKeys?.filter(
              (key) => key !== parent.expandKey,
            );
          }
        }),
      )
      .subscribe((children) => (parent.children = children));
  }

  private findChildren(parent: FolderFilterNode): Observable<FolderFilterNode[]> {
    if (parent === this.inboxes) {
      return this.inboxSvc
        .getAllInboxes()
        .pipe(map((answer) => createInboxes(resultOf(requireAnswer(answer)), parent)));
    }
    // The root of the folders stands for no single folder, so its id isn't sent.
    const isTop = parent === this.folders;
    return this.folderService
      .getFolderChildren(FolderChildrenRequest.create(isTop ? undefined : parent.id, isTop ? 2 : 1))
      .pipe(map((answer) => createFolders(resultOf(requireAnswer(answer)), parent)));
  }

  private choose({ event }: OxTreeNodeEventArgs<FolderFilterNode>): void {
    const { dataItem } = event;
    if (dataItem !== this.inboxes && dataItem !== this.folders) {
      this.selectedNode = dataItem;
      return;
    }
    // A root is only a heading. Refusing it leaves `selectedNode` alone, so OK still sends the
    // node accepted before.
    event.cancelled = true;
    this.notices.warn(appStrings.parentNodeSelectionWarning, 2000);
  }

  /** A search may do without a place, but nothing can be moved to none. */
  private confirm(): void {
    const { event, rows } = this.data;
    // A copy, so that the rows don't end up on the node in the tree. It stays undefined when
    // nothing is selected.
    const choice = this.selectedNode && { ...this.selectedNode, rows };
    // With nothing selected, the search filter gets its event without a node and the panel closes;
    // for another event a warning appears and the panel stays open.
    if (choice || event === SearchEvents.FolderFilterChange) {
      this.answer(event, choice);
    } else {
      this.notices.warn(appStrings.multiSelectionContainers);
    }
  }

  private answer(event: string, node?: FolderFilterNode): void {
    this.events.broadcast(event, node);
    this.close();
  }

  /**
   * OK, Clear, Cancel and the cancel handler of the model all end here, so how the panel goes away
   * is decided in one place.
   */
  private close(): void {
    if (this.data.fromContentFields) {
      this.shell.collapseSlidingPanel();
    } else {
      this.shell.popSlidePanel(this.model);
    }
  }
}
