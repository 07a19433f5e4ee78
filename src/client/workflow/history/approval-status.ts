import { enumNameOf } from '@client/data/enums/enum-names';
import { ApprovalState } from '@client/data/enums/workflow-enums';
import { appText } from '@client/strings/app-strings';

/** By the exact state: a decision of a group has no sign. */
const icons: Partial<Record<ApprovalState, string>> = {
  [ApprovalState.WasDenied]: 'mdi mdi-thumb-down-outline',
  [ApprovalState.Denied]: 'mdi mdi-thumb-down',
  [ApprovalState.WasApproved]: 'mdi mdi-thumb-up-outline',
  [ApprovalState.Approved]: 'mdi mdi-thumb-up',
  [ApprovalState.Requested]: 'mdi mdi-briefcase-check',
  [ApprovalState.RequestedFromGroup]: 'mdi mdi-briefcase-check',
  [ApprovalState.ApprovedOrDenied]: 'mdi mdi-thumbs-up-down',
};

export function getIconClassForApproval(state: ApprovalState | undefined): string | undefined {
  return icons[state!];
}

/** What the icon means. */
export function approvalText(state: ApprovalState | undefined): string | undefined {
  return icons[state!] && appText(`as_${enumNameOf(ApprovalState, state)}`);
}

/** The same for spreadsheets, where a former decision counts like one that stands. */
export function getReasonClassForApproval(state: ApprovalState | undefined): string | undefined {
  const name = enumNameOf(ApprovalState, state)?.replace(/^Was|FromGroup$/, '');
  return icons[state!] && appText(`as_${name}`);
}
