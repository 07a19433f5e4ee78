/*
 * Carries orders from applications to the trees on show. A method that gives an order sends its
 * arguments through performActivity under one of four activity ids, and the register method that
 * uses the same id puts a handler at the receiving end. The class keeps no list of trees and
 * compares no ids itself: which tree is meant stands in the arguments alone.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxActivityService } from '@platform/core/activities/activity-service';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxSharedService } from '@platform/core/objects/shared-service';

/**
 * These ids link an order to its handlers: the sending and the registering method must pass the
 * same constant, or the order goes unheard.
 */
const selectNode = 'select-node-activity';
const setNodeState = 'set-node-state-activity';
const refresh = 'refresh-tree-activity';
const setBindings = 'treeBindings-set-activity';

/** Names the tree that is meant by its id, in any case. */
export interface OxTreeSelectNodeArgs {
  component: string;
  sysRowID: string;
}

export interface OxTreeNodeStateArgs extends OxTreeSelectNodeArgs {
  /** Given to mean the title node of this entity type below the row's node. */
  childFolderEntityType?: string;
  isExpanded: boolean;
}

export interface OxTreeRefreshArgs {
  component: string;
  preserveState?: boolean;
}

export interface OxTreeBindingsArgs {
  modelId: string;
  /** The column whose value, in the current row, lists the bindings as JSON. */
  oxBinding: string;
}

type Handler<T> = (args: T) => unknown;

/** Lets applications drive the trees on show. */
@Injectable({ providedIn: 'root' })
export class OxTreeViewActivity extends OxGenericActivityService {
  override readonly activityName = 'OxTreeViewActivity';

  constructor(sharedService: OxSharedService, activityService: OxActivityService) {
    super(sharedService, activityService);
  }

  /**
   * The result may be dropped: the handler runs without a subscription, which the test of the tree
   * relies on when it selects Plum.
   */
  onSelectNode(args: OxTreeSelectNodeArgs): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, selectNode);
  }

  onSetNodeState(args: OxTreeNodeStateArgs): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, setNodeState);
  }

  onRefresh(args: OxTreeRefreshArgs): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, refresh);
  }

  onTreeBindingsSet(args: OxTreeBindingsArgs): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, setBindings);
  }

  /**
   * The caller's optional id goes third and the activity id last; swapped, the handler would be
   * registered under the wrong activity.
   */
  registerSelectNodeHandler(handler: Handler<OxTreeSelectNodeArgs>, id?: string): string {
    return this.registerHandler(OxActivityPhase.onActivity, handler, id, selectNode);
  }

  registerSetNodeStateHandler(handler: Handler<OxTreeNodeStateArgs>, id?: string): string {
    return this.registerHandler(OxActivityPhase.onActivity, handler, id, setNodeState);
  }

  registerRefreshStateHandler(handler: Handler<OxTreeRefreshArgs>, id?: string): string {
    return this.registerHandler(OxActivityPhase.onActivity, handler, id, refresh);
  }

  /**
   * Counterpart of onTreeBindingsSet despite the different wording, since both use setBindings.
   */
  registerTreeBindingsChangeHandler(handler: Handler<OxTreeBindingsArgs>, id?: string): string {
    return this.registerHandler(OxActivityPhase.onActivity, handler, id, setBindings);
  }
}
