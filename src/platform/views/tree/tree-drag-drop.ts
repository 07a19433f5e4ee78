import { NgZone, inject } from '@angular/core';
import { EMPTY, take } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDragDropService } from '@platform/components/drag-drop/drag-drop-service';
import type { OxDragEvent } from '@platform/components/drag-drop/drag-event';
import { OxDragItemType } from '@platform/components/drag-drop/drag-item';
import type { OxDragItem } from '@platform/components/drag-drop/drag-item';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import type { OxToastConfig } from '@platform/shell/toasts/toast-options';
import { OxAttachmentDrop, attachTo, isUsable } from '../attachments/attachment-drop';
import type { OxTreeNode, OxTreeRecord, OxTreeViewModel } from './tree-model';
import type { OxTreeRow } from './tree-rows';
import { OxTreeViewBindingsService } from './tree-view-bindings-service';

type DragEventArgs = OxComponentEventArgs<object, OxDragEvent>;

/** A node as it is dragged, or dropped on. */
interface NodeRecord {
  item: { index: string; dataItem: OxTreeRecord };
  entityType?: string;
  /** The row that the node shows. */
  dataRows: object[];
}

/** What the drags need of their tree. */
export interface OxDragTree {
  readonly model: OxTreeViewModel;
  readonly tstConfig: OxToastConfig;
  findRow(target: EventTarget | null | undefined): OxTreeRow | undefined;
  findRowElement(row: OxTreeRow): HTMLElement | undefined;
  oxEventHandler(eventId: string, event?: unknown): void;
}

const nodeClass = 'highlight-node';
const draggableNodeClass = 'highlight-node-border';

/** Drags nodes out of a tree, and takes what is dropped on it: nodes, rows of grids and files. */
export class OxTreeDragDrop {
  /** Whether files over the tree can be attached to what the view shows. */
  isOfferingAttachment = false;
  private markedElement?: HTMLElement;
  private readonly activities = inject(OxGenericActivityService);
  private readonly attachments = inject(OxAttachmentDrop);
  private readonly bindings = inject(OxTreeViewBindingsService);
  private readonly dragDrop = inject(OxDragDropService);
  private readonly zone = inject(NgZone);

  constructor(private readonly tree: OxDragTree) {}

  get attachText(): string {
    return attachTo(this.attachments.viewTitle);
  }

  // Nodes

  /** Decides whether the node may be dragged, and what the drag carries. */
  beforeDrag({ event }: DragEventArgs): void {
    const { model } = this.tree;
    const row = this.findRow(event);
    event.allowDrag = !!row && this.bindings.canDragNode(model, row.node as OxTreeNode);
    if (event.allowDrag) {
      event.dragData = this.createDragItem(event);
      event.dragImage = { icon: model.dragImageIcon, text: row?.node[model.textField ?? 'text'] };
      this.tree.oxEventHandler('oxOnBeforeDrag', event);
    }
  }

  enterNode({ event }: DragEventArgs): void {
    const item = this.createDragItem(event, true);
    const row = this.findRow(event);
    const isFileDrag = this.attachments.hasFiles(event);
    if (!isFileDrag) {
      const dragged = event.dragData?.data;
      event.allowDrop =
        this.bindings.canDrop(this.tree.model, dragged, row?.node as OxTreeNode | undefined) &&
        (!!row || !isTouch(event));
    }
    if (event.allowDrop !== false) {
      event.dragData = item;
      this.tree.oxEventHandler('oxOnDragEnter', event);
    }
    this.mark(event.allowDrop === false ? undefined : row, isFileDrag);
  }

  leaveNode({ event }: DragEventArgs): void {
    // The browser tells of the node that is entered before the one that is left.
    if (isTouch(event) || this.markedElement?.contains(event.target as Node)) {
      this.mark(undefined);
    }
  }

  /** Takes what was dropped on a node or beside them. */
  drop({ event }: DragEventArgs): void {
    event.dragData = this.createDragItem(event, true);
    this.tree.oxEventHandler('oxOnDropItem', event);
    this.mark(undefined);
    if (this.attachments.hasFiles(event)) {
      this.dropFiles(event);
    }
  }

  /** Tells the application of a drag over the tree, or of its end; nothing without a drag to tell of. */
  performDragActivity(eventName: string, args: DragEventArgs): Observable<OxActivityResult[]> {
    const { id: treeId } = this.tree.model;
    const treeNodeArgs = this.dragDrop.getTargetNodeFromDragEvent(args);
    if (this.attachments.hasFiles(args.event)) {
      return this.perform({ eventName, treeId, treeNodeArgs, dragEvent: args.event });
    }
    const sourceData = this.dragDrop.getSourceDataItemFromDragEvent(args);
    return treeNodeArgs && sourceData
      ? this.perform({ eventName, treeId, treeNodeArgs, sourceData })
      : EMPTY;
  }

  // Files beside the nodes

  overContainer({ event }: DragEventArgs): void {
    if (
      !this.isOfferingAttachment &&
      this.attachments.hasFiles(event) &&
      isUsable(this.attachments.viewAction)
    ) {
      this.offerAttachment(true);
    }
  }

  leaveContainer({ event }: DragEventArgs): void {
    if (this.isOfferingAttachment && this.attachments.hasFiles(event)) {
      this.offerAttachment(false);
    }
  }

  private offerAttachment(isOffering: boolean): void {
    this.zone.run(() => (this.isOfferingAttachment = isOffering));
  }

  private dropFiles(event: OxDragEvent): void {
    this.offerAttachment(false);
    if (isUsable(this.attachments.viewAction)) {
      this.attachments.handOver(event, this.tree.model);
    } else {
      this.attachments.refuse(this.tree.tstConfig);
    }
  }

  // Both

  private perform(args: object): Observable<OxActivityResult[]> {
    return this.activities
      .performActivity(args, OxActivityPhase.onActivity, OxGenericActivityId.onOxTreeEvent)
      .pipe(take(1));
  }

  private createDragItem(event: OxDragEvent, withSource = false): OxDragItem {
    const row = this.findRow(event);
    const record = row && this.createRecord(row);
    return {
      sourceModel: this.tree.model,
      itemType: OxDragItemType.TreeNode,
      data: withSource ? { source: event.dragData, ...(record && { target: record }) } : record,
    };
  }

  private createRecord({ index, node }: OxTreeRow): NodeRecord {
    const { model } = this.tree;
    const treeNode = node as OxTreeNode;
    const dataRow = this.bindings.getRelatedDataRow(model, treeNode);
    return {
      item: { index, dataItem: node },
      entityType: this.bindings.getNodeEntityType(model, treeNode),
      dataRows: dataRow ? [dataRow] : [],
    };
  }

  private findRow(event: OxDragEvent): OxTreeRow | undefined {
    return this.tree.findRow(this.dragDrop.elementBelow(event));
  }

  /** Shows on which node a drop would fall. */
  private mark(row: OxTreeRow | undefined, isFileDrag = false): void {
    this.markedElement?.classList.remove(nodeClass, draggableNodeClass);
    this.markedElement = row && this.tree.findRowElement(row);
    const isDraggable = this.markedElement?.hasAttribute('draggable');
    if (!isDraggable || !isFileDrag) {
      this.markedElement?.classList.add(isDraggable ? draggableNodeClass : nodeClass);
    }
  }
}

function isTouch(event: OxDragEvent): event is Extract<OxDragEvent, TouchEvent> {
  return 'changedTouches' in event;
}
