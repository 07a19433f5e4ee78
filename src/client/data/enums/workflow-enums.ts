/** Priorities of a workflow item. */
export enum Priority {
  Low = 0,
  Normal = 1,
  High = 2,
}

/** States of a document in a workflow (flags). */
export enum WorkflowState {
  Undefined = 0,
  AtAction = 1,
  AtBranch = 2,
  Executing = 4,
  Exception = 8,
  UI = 16,
  MetaHold = 32,
  QueuedForService = 64,
  OOP = 128,
  AtUIAction = 17,
  AtUIBranch = 18,
  HoldAtAction = 33,
  HoldAtBranch = 34,
  AtOOPAction = 129,
  Inactive = 256,
  Complete = 768,
  Terminated = 1280,
  Suspended = 2304,
  NotReadyToProcess = 348,
}

/** Ways to resolve a workflow exception. */
export enum ExceptionResolution {
  Retry = 0,
  Terminate = 1,
  Remove = 2,
  Restart = 3,
}

/** States of an approval and of a decision (flags); `Was` marks a former decision. */
export enum ApprovalState {
  None = 0,
  Approved = 1,
  Denied = 2,
  ApprovedOrDenied = 3,
  Requested = 8192,
  FromGroup = 4,
  RequestedFromGroup = 8196,
  Was = 4096,
  WasApproved = 4097,
  WasDenied = 4098,
}

/** States of an e-signature envelope and of its recipients (flags). */
export enum SigEnvelopeStatus {
  Unset = 0,
  Created = 1,
  Sent = 2,
  Delivered = 4,
  Signed = 8,
  Completed = 16,
  Declined = 32,
  DownloadException = 64,
  PendingContent = 128,
  CompletedPendingContent = 144,
  CompletedDownloadException = 80,
  Voided = 256,
  Processing = 1024,
  Timedout = 2048,
  Deleted = 512,
  Faxpending = 4096,
  Autoresponded = 8192,
  AuthenticationFailed = 16384,
  FinishLater = 32768,
  invalid = 2816,
  signedOrCompleted = 24,
  done = 2872,
}
