import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { createGen } from '@client/data/conversions/record-lists';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import type { ApprovalSet } from '@client/data/proxies/document-service';
import { PackageWorksSvc } from '@client/data/proxies/package-works-svc';
import { Approval } from '@client/data/records/approval-records';
import type { User } from '@client/data/records/session-records';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { awaitOverride } from '@client/data/server/overridable-exception';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';
import { createOkButtons } from '@client/shell/dialogs/dialog-buttons';
import { appStrings } from '@client/strings/app-strings';
import { StepChanges } from '../tasks/step-changes';
import { MyApproval } from './my-approval';
import { MyApprovalViewModel } from './my-approval-view-model';
import type { ApprovalAction } from './my-approval-view-model';

/** The signed-in user's own decisions on documents and packages. */
@Injectable({ providedIn: 'root' })
export class MyApprovalService {
  /** What was to be decided last, until it is recorded. Nobody has to write its reason twice. */
  private unsent?: MyApprovalViewModel;
  private readonly dataStore = inject(DataStoreService);
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly packageWorks = inject(PackageWorksSvc);
  private readonly shell = inject(OxShellService);
  private readonly stepChanges = inject(StepChanges);

  constructor() {
    askBeforeDropping({
      exists: () => !!this.unsent?.reason?.trim() && !this.unsent.isGivenUp,
      drop: () => (this.unsent = undefined),
    });
  }

  /** The user's entry on the open document: the decision that stands, if there is one. */
  find(data: ViewerDataModel): Approval | null {
    return data.getMyApproval(this.dataStore.peek<User>(DataStoreKeys.CurrentUser)?.Id);
  }

  /** How the user has decided on the open document, while that stands. */
  findDecision(data: ViewerDataModel): 'Approved' | 'Denied' | undefined {
    const own = this.find(data);
    if (!own) {
      return undefined;
    }
    return data.isApproved(own) ? 'Approved' : data.isDenied(own) ? 'Denied' : undefined;
  }

  /**
   * Lets the user approve or deny the open document or package, or take back what they have decided.
   * Once they have, all who show the document are told by events.
   */
  open(action: ApprovalAction, data: ViewerDataModel): void {
    const decision = new MyApprovalViewModel(data, action, this.find(data));
    if (decision.isPointless) {
      this.notices.show(appStrings.nothingToRecall, OxToastType.Warning);
      return;
    }
    const { state, title } = decision;
    const { unsent } = this;
    if (unsent?.state === state && unsent.data.entityId() === data.entityId()) {
      decision.reason = unsent.reason;
    }
    this.unsent = decision;
    this.shell.pushSlidePanel(
      MyApproval,
      new SlidePanelModel({
        title,
        buttons: createOkButtons(title),
        data: decision,
        onOkHandler: () => this.send(decision),
      }),
    );
  }

  private send(decision: MyApprovalViewModel): void {
    const { data, reason, state, withDraw } = decision;
    const isWorkflowWaiting = !withDraw && decision.isUserApprovalPromptOnly;
    const proxy = data.isPackageGetPackage() ? this.packageWorks : this.documentService;
    const change = proxy.setCurrentUserApproval({
      State: state,
      Reason: withDraw ? '' : reason,
      VersionIds: [data.versionId()],
      PackageIds: [data.packageId()],
    });
    const { seen } = decision;
    // The next step of a workflow may ask for an approval of something else.
    const sending = seen
      ? this.stepChanges.make(change, seen, (present) => decision.belongsToStep(present))
      : change.pipe(awaitOverride());
    sending.subscribe((answer) => {
      if (!Array.isArray(answer)) {
        this.notices.fail(appStrings.decisionRefused);
        return;
      }
      if (this.unsent === decision) {
        this.unsent = undefined;
      }
      this.notices.succeed(decision.doneText);
      takeApprovals(data, answer[0]);
      if (isWorkflowWaiting) {
        this.events.broadcast(ViewerEvents.RefreshWorkflow);
      }
      this.events.broadcast(ViewerEvents.RefreshMetaViewer);
      this.events.broadcast(ViewerEvents.RefreshViewer);
      this.events.broadcast(RetrieveEvents.RefreshGridResult);
    });
  }
}

/** Shows the new approvals even before the document is loaded anew. */
export function takeApprovals(data: ViewerDataModel, set: ApprovalSet | undefined): void {
  const entity = data.getEntity();
  entity.Approvals = createGen(set?.Approvals, Approval);
  if (set) {
    const owner = data.isPackageGetPackage()
      ? data.PackagePackage.Package
      : data.DocumentPackage.Version;
    owner.ApprovalSetId = set.Id;
    entity.ApprovalsRequired = set.NumberRequired;
  }
}
