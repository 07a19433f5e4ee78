import { oxFormat } from '@platform/core/utils/text';
import { AppConstants } from '@client/data/constants/app-constants';
import { sentText } from '@client/data/conversions/date-text';
import { firstValueOfField, valuesOfField } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { appStrings } from '@client/strings/app-strings';
import type { ResultNames } from './result-names';

/** How far the approvals of a row have come. */
export class ApprovalsDisplay {
  readonly hasAppRequests: boolean;

  constructor(
    /** "denied", "approved" and "ghostApproved" have a sign of their own. */
    readonly appState: string,
    /** How many approved, of how many. */
    readonly approvalCountData: string,
    /** What everybody said, and who is still asked. */
    readonly title: string,
    /** The names of those who are asked. */
    readonly reqResult?: string,
  ) {
    this.hasAppRequests = reqResult !== undefined;
  }

  /** What is shown and copied where signs have no place. */
  toString(): string {
    return [this.approvalCountData, this.reqResult].filter(Boolean).join(' ');
  }
}

/** The column that shows the approvals. */
export const approvalsField = 'appDisplay';

const userToken = /user_(\w{8}(?:-\w{4}){3}-\w{12})/gi;

export function createApprovalsDisplay(row: ResultRow, names: ResultNames): ApprovalsDisplay {
  const [appState = '', approvalCountData = ''] = sentText(
    firstValueOfField(row, approvalsField),
  ).split(',');
  const texts =
    valuesOfField(row, AppConstants.DF_APPROVALS_STRINGS_TOOLTIP) ??
    valuesOfField(row, AppConstants.DF_APPROVALS_STRINGS);
  const title = approvalText(texts, names);
  const askedIds = valuesOfField(row, AppConstants.DF_APPROVAL_REQUESTS);
  if (!askedIds?.length) {
    return new ApprovalsDisplay(appState, approvalCountData, title);
  }
  const asked = askedIds.map(
    (id) => names.roles.get(id) ?? names.users.get(id) ?? appStrings.notfound,
  );
  const askedText = oxFormat(appStrings.approvalRequestsFor_tt, asked.join(',\n'));
  return new ApprovalsDisplay(
    appState,
    approvalCountData,
    title.trim() ? `${title.trim()}\n ${askedText}` : askedText,
    asked.join(', '),
  );
}

/** The texts of approvals as lines, with names in the place of user ids. */
export function approvalText(
  texts: unknown,
  { approvers }: Pick<ResultNames, 'approvers'>,
): string {
  if (!Array.isArray(texts)) {
    return '';
  }
  // The server writes its line breaks as a backslash and an n. An empty line ends in no break.
  return texts
    .map((text) => sentText(text).split('\\n').filter(Boolean).join('\n'))
    .join('\n')
    .replace(userToken, (_token, id: string) => approvers.get(id) ?? appStrings.notfound);
}
