import { ApprovalActions } from '@client/data/constants/approval-actions';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { Utilities } from '@client/data/conversions/utilities';
import { ApprovalState, WorkflowState } from '@client/data/enums/workflow-enums';
import type { Approval } from '@client/data/records/approval-records';
import type { WFDocument, WFDocumentDataPackage } from '@client/data/records/workflow-records';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';

export type ApprovalAction = (typeof ApprovalActions)[keyof typeof ApprovalActions];

const states = {
  approve: ApprovalState.Approved,
  deny: ApprovalState.Denied,
  recall: ApprovalState.None,
} as const;

const doneTexts = {
  approve: 'as_Approved',
  deny: 'as_Denied',
  recall: 'changesSavedSuccess',
} as const;

/** What a user is about to do to the approval of the open document or package. */
export class MyApprovalViewModel {
  /** Also the text of the button that does it. */
  readonly title: string;
  /** Tells that it has been done. */
  readonly doneText: string;
  /** Tells what that button does. */
  readonly approveDenyLabel: string;
  /** The state that is sent. */
  readonly state: ApprovalState;
  /** Whether an earlier decision is taken back. */
  readonly withDraw: boolean;
  /** Whether the user wants to take back what doesn't stand, or no longer. */
  readonly isPointless: boolean;
  /** Where the document stands in its workflow, if that goes on. */
  readonly seen?: WFDocument;
  /** Whether the step there asks for a decision. */
  private readonly isAskedFor: boolean;
  /** Unset until the user types. */
  reason?: string;
  /** Whether the user has thought better of it. */
  isGivenUp = false;

  /** "Approve" takes back an approval that stands: the buttons for it turn into "Recall". */
  constructor(
    readonly data: ViewerDataModel,
    action: ApprovalAction,
    /** The user's entry among the approvals, if there is one. */
    own: Approval | null,
  ) {
    const { Approve, RecallApproval, RecallDenial } = ApprovalActions;
    const document = data.getWFDocument();
    this.seen = document.Id && data.isInWorkflow(true) ? document : undefined;
    this.isAskedFor = this.asksForDecision(data.getWorkflowData());
    const isApproval = action === Approve || action === RecallApproval;
    this.withDraw = !!own && (isApproval ? data.isApproved(own) : data.isDenied(own));
    this.isPointless = !this.withDraw && (action === RecallApproval || action === RecallDenial);
    const decision = isApproval ? 'approve' : 'deny';
    const kind = this.withDraw ? 'recall' : decision;
    this.state = states[kind];
    this.title = appStrings[kind];
    this.doneText = appStrings[doneTexts[kind]];
    this.approveDenyLabel = Utilities.FormatString(
      appStrings[`${kind}Reason`],
      this.title,
      isApproval ? appStrings.approval : appStrings.denial,
    );
  }

  /** Whether the step that the user has seen, or the present one, asks for a decision. */
  belongsToStep(present: WFDocumentDataPackage): boolean {
    return this.isAskedFor || this.asksForDecision(present);
  }

  private asksForDecision({ TaskUIData, WFBranches, WFDocument }: WFDocumentDataPackage): boolean {
    const { data } = this;
    return (
      !FlagUtils.hasFlag(WFDocument.State, WorkflowState.Inactive) &&
      (TaskUIData.some((task) => data.IsUserApprovalOnlyInput([task])) ||
        data.hasApprovalCondition(WFBranches))
    );
  }

  /** Whether the document's workflow goes by this decision. */
  get isUserApprovalPromptOnly(): boolean {
    const { data } = this;
    const { TaskUIData, WFBranches } = data.getWorkflowData();
    return (
      data.isInWorkflow(true) &&
      (data.IsUserApprovalOnlyInput(TaskUIData) || data.hasApprovalCondition(WFBranches))
    );
  }
}
