import type { ApprovalState } from '@client/data/enums/workflow-enums';
import { date, id, plain, text } from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';

/** A decision on a version or package, or the request for one. */
export class Approval extends record({
  Id: id,
  UserId: id,
  UserName: text,
  ApprovalSetId: id,
  CreatedOn: date,
  Reason: text,
  /** A union of flags. */
  State: plain<ApprovalState>(),
}) {}
