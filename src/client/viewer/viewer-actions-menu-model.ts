/*
 * Builds the action menu of one document from a fixed table of entries. For each call, initialize
 * first works out two lists of action ids, the hidden ones and the marked ones, from the document,
 * the user's decision, the device and the stored preferences. It then turns the table into items,
 * hides and marks them by these lists, and puts the result into the menu model. A chosen item goes
 * out through the port given to the constructor, together with the package the menu was built for.
 */
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import { userPreferences } from '@client/data/constants/user-preferences';
import { ContextMenuViewModelBase } from '@client/data/context-menu-view-model';
import type { MenuEntry } from '@client/data/context-menu-view-model';
import { ViewerActionId as Action } from '@client/data/enums/action-enums';
import { AuditInfoDisplay } from '@client/data/enums/client-enums';
import { ViewerType } from '@client/data/enums/document-enums';
import type { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import type { ActionMenuData } from '@client/shell/action-menu/app-context-menu';
import { appStrings } from '@client/strings/app-strings';

/** What the actions of the viewer work on. */
export interface ViewerMenuData extends ActionMenuData {
  /**
   * The document that decides what is hidden; it also goes along with each chosen action and to
   * the favourites.
   */
  bulkViewerDataPackage: ViewerDataModel;
  /** Whether a file is shown itself, so that no page can be zoomed. */
  hideForNativeOption: boolean;
  /** Which decision the user has taken about the document. */
  hideApprovalOptions: { approve: boolean; deny: boolean };
}

/**
 * Each entry is an id, the key of its caption and, for an entry in a submenu, the id of its
 * parent. The order here is the order in which the spec expects the items.
 */
const entries: readonly MenuEntry<Action>[] = [
  [Action.Approvals, 'myApprovals'],
  [Action.Audit, 'auditInfo'],
  [Action.AuditTrail, 'auditTrail'],
  [Action.DocZoomLevel, 'documentzoomlevel'],
  [Action.Email, 'email'],
  [Action.Import, 'import'],
  [Action.MoveTo, 'moveTo'],
  [Action.RecordManagement, 'tk_RecordsManagement'],
  [Action.SaveCopy, 'resultActionsDownload'],
  [Action.Workflow, 'workflow'],
  [Action.ViewImage, 'viewImage'],
  [Action.ViewNative, 'viewNative'],
  [Action.ViewSigned, 'viewSigned'],
  [Action.Delete, 'delete'],
  [Action.Approve, 'approve', Action.Approvals],
  [Action.RecallApproval, 'recallApproval', Action.Approvals],
  [Action.Deny, 'deny', Action.Approvals],
  [Action.RecallDenial, 'recallDenial', Action.Approvals],
  [Action.RequestApproval, 'requestApproval', Action.Approvals],
  [Action.SetRequired, 'setRequired', Action.Approvals],
  [Action.AlwaysHide, 'alwaysHide', Action.Audit],
  [Action.AlswaysShow, 'alwaysShow', Action.Audit],
  [Action.Inherit, 'inherit', Action.Audit],
  [Action.Freeze, 'freeze', Action.RecordManagement],
  [Action.UnFreeze, 'unfreeze', Action.RecordManagement],
  [Action.SetCutOffDate, 'cutoff', Action.RecordManagement],
  [Action.AssignWorkflow, 'assignWorkflow', Action.Workflow],
  [Action.ChangeAssignee, 'changeAssignee', Action.Workflow],
  [Action.RestartWorkflow, 'restartWf', Action.Workflow],
  [Action.RemoveFromWorkflow, 'removeFromWf', Action.Workflow],
  [Action.TerminateWorkflow, 'terminateWf', Action.Workflow],
  [Action.FitWidth, 'fitWidth', Action.DocZoomLevel],
  [Action.FitHeight, 'fitHeight', Action.DocZoomLevel],
  [Action.FitWindow, 'fit', Action.DocZoomLevel],
];

/** What only a document in a workflow offers. */
const workflowSteps: readonly Action[] = [
  Action.ChangeAssignee,
  Action.RestartWorkflow,
  Action.RemoveFromWorkflow,
  Action.TerminateWorkflow,
];

/**
 * Holds just the views with an action of their own; findMarked takes ViewNative for the others.
 */
const viewActions: Partial<Record<ViewerType, Action>> = {
  [ViewerType.Image]: Action.ViewImage,
  [ViewerType.ESignature]: Action.ViewSigned,
};

/**
 * Keyed by plain string because findMarked looks it up with the raw stored value turned into a
 * string. With nothing stored the key is 'undefined', which finds no action and so marks nothing.
 */
const auditActions: Partial<Record<string, Action>> = {
  [AuditInfoDisplay.AlwaysHide]: Action.AlwaysHide,
  [AuditInfoDisplay.AlwaysShow]: Action.AlswaysShow,
  [AuditInfoDisplay.Inherit]: Action.Inherit,
};

/** The actions on the open document. */
export class ViewerActionsMenuModel extends ContextMenuViewModelBase {
  constructor(
    private readonly actions: MenuActionsPort,
    private readonly preferences: UserPreferenceService,
    private readonly isMobile: boolean,
  ) {
    super();
  }

  /**
   * Can be called again for another package: both lists are worked out anew and the menu model is
   * replaced as a whole, so no mark or hidden entry of the earlier document stays behind.
   */
  override initialize(data: ViewerMenuData): void {
    const { bulkViewerDataPackage } = data;
    const hidden = this.findHidden(data);
    const marked = this.findMarked(data);
    const zoomPath = `${this.rootMenuItem.caption}/${appStrings.zoom}`;
    // The item is spread first so that the description and icon set here win. An unmarked item
    // gets an empty icon, and entries below the zoom level show the path of captions that leads to
    // them.
    const complete = (item: OxMenuItem) => ({
      ...item,
      description: item.parentId === Action.DocZoomLevel ? zoomPath : item.description,
      icon: marked.includes(item.id as Action) ? 'mdi mdi-check' : '',
    });
    this.menuModel = {
      menuSetId: 'Viewer_Actions',
      rootMenuId: this.rootMenuItem.id,
      items: this.createItems(entries, (id) => hidden.includes(id)).map(complete),
      // The package is the one from this call of initialize, so a receiver that wants the document
      // now on the screen has to look it up itself.
      onAction: ({ id }) => this.actions.triggerAction(id!, bulkViewerDataPackage),
    };
    this.favsInputModel.userPrefKey = userPreferences.viewerFavourites.key;
    this.favsInputModel.data = bulkViewerDataPackage;
  }

  private findHidden(data: ViewerMenuData): Action[] {
    const { bulkViewerDataPackage, hideApprovalOptions, hideForNativeOption } = data;
    const { approve, deny } = hideApprovalOptions;
    const { Id, State } = bulkViewerDataPackage.getWFDocument();
    // Each pair hides exactly one of its two entries. After an approval (approve true, deny false)
    // Approve and RecallDenial go, while RecallApproval and Deny stay; with no decision both
    // recalls go.
    const hidden = [
      approve ? Action.Approve : Action.RecallApproval,
      deny ? Action.Deny : Action.RecallDenial,
    ];
    // Just the parent entry goes on the list; the fit entries below it are not hidden themselves.
    // The same holds for RecordManagement on a mobile device.
    if (hideForNativeOption) {
      hidden.push(Action.DocZoomLevel);
    }
    if (this.isMobile) {
      hidden.push(Action.RecordManagement);
    }
    // The state is compared with undefined and not tested for truth, so that an enum value that is
    // falsy still counts as a workflow. A missing id is enough to hide the steps.
    if (!Id || State === undefined) {
      hidden.push(...workflowSteps);
    }
    if (!bulkViewerDataPackage.isSignedDocument()) {
      hidden.push(Action.ViewSigned);
    }
    return hidden;
  }

  /** The choices that are in force. */
  private findMarked({ hideApprovalOptions: { approve, deny } }: ViewerMenuData): unknown[] {
    const { auditInfo, desiredView } = userPreferences;
    // Asks for the raw value, since read gives a view even when none was stored, and a default
    // must not look like the user's choice.
    const isViewChosen = this.preferences.storedValue(desiredView.key);
    const [view] = this.preferences.read(desiredView);
    // What doesn't apply leaves a false or undefined in the list, which matches none of the ids in
    // the table. A stored image view after an approval, with no audit choice stored, gives
    // ViewImage, undefined, RecallApproval and false, so two items are marked.
    return [
      isViewChosen && (viewActions[view] ?? Action.ViewNative),
      auditActions[String(this.preferences.storedValue(auditInfo.key))],
      approve && Action.RecallApproval,
      deny && Action.RecallDenial,
    ];
  }
}
