import { UploadStatusFlags } from '@client/data/enums/capture-enums';

// Members and values differ in places; listeners subscribe to the values.

/**
 * Events of the result lists. Those that begin with "Retrieve." also name the operation that an
 * action dialog is opened for.
 */
export const RetrieveEvents = {
  /** Payload: the chosen folder or inbox, with the rows that are to go there. */
  MoveToSelected: 'Retrieve.MoveTo',
  Delete: 'Retrieve.Delete',
  RequestApproval: 'Retrieve.RequestApproval',
  AssignWorkflow: 'Retrieve.AssignWorkflow',
  ChangeAssignee: 'Retrieve.ChangeAssignee',
  RestartWorkFlow: 'Retrieve.RestartWorkFlow',
  TerminateWorkflow: 'Retrieve.TerminateWorkflow',
  /** Payload: none, or what was changed. */
  RefreshGridResult: 'RefreshGridResult',
  BatchChangeWf: 'BatchChangeWf',
  BatchRestartWf: 'BatchRestartWf',
  RecordCategory: 'Retrieve.RecordCategory',
  Freeze: 'Retrieve.Freeze',
  UnFreeze: 'Retrieve.UnFreeze',
  SetCutOffDate: 'Retrieve.SetCutOffDate',
  SaveCopy: 'Retrieve.SaveCopy',
  ExportToCsv: 'Retrieve.ExportToCsv',
  ExportToHTML: 'Retrieve.ExportToHTML',
  RemoveInboxAndFolder: 'Retrieve.RemoveInboxAndFolder',
  RemoveFolder: 'Retrieve.RemoveFolder',
  RemoveInbox: 'Retrieve.RemoveInbox',
} as const;

/** Events of the search panel. */
export const SearchEvents = {
  Clear: 'SearchEvents.Clear',
  /** Payload: the removed criterion. */
  FieldedCriteriaRemoved: 'SearchEvents.FieldedCriteriaRemoved',
  /** Payload: { comp: the criterion editors, disable: false }. */
  FieldedCriteriaChanged: 'SearchEvents.FieldedCriteriaChanged',
  Collapse: 'SearchEvents.Collapse',
  /** Payload: the user's saved searches. */
  ResetSearch: 'SearchEvents.ResetSearch',
  /** Payload: the saved search. */
  SearchSaved: 'SearchEvents.SearchSaved',
  /** Payload: the chosen saved search. */
  SearchChanged: 'SearchEvents.SearchChanged',
  /** Payload: the removed search's name. */
  SearchRemoved: 'SearchEvents.SearchRemoved',
  /** Payload: the recent searches. */
  SetRecentSearch: 'SearchEvents.GetRecentSearch',
  SetBulkData: 'SearchEvents.SetBulkData',
  FolderFilterChange: 'SearchEvents.FolderFilterChange',
  SearchRequestChanged: 'SearchEvents.SearchRequestChanged',
  /** Payload: the chosen recent search. */
  RecentSearchChanged: 'SearchEvents.RecentSearchChanged',
  Search: 'SearchEvents.Search',
  RecentSearchSaved: 'SearchEvents.RecentSearchSaved',
  /** Payload: the changed search preference. */
  UpdateSearchUserPref: 'SearchEvents.UpdateSearchUserPref',
  RecentSearchRemoved: 'SearchEvents.RecentSearchRemoved',
  FieldedCriteriaRefresh: 'SearchEvents.FieldedCriteriaRefresh',
} as const;

/** Events of the main layout. */
export const UiLayoutEvents = {
  /** Payload: the layout-tabs preference, or none after sign-in. */
  RefreshUiLayoutSettings: 'RefreshUiLayoutSettings',
} as const;

/**
 * Events of the document viewer. Those that begin with "Viewer." also name the operation that an
 * action dialog is opened for.
 */
export const ViewerEvents = {
  /** Payload: the chosen folder or inbox. */
  MoveToSelected: 'Viewer.MoveTo',
  /** Payload: the loaded `ViewerDataModel`, or none while there is no document. */
  OnBulkViewerDataPackageUpdate: 'OnBulkViewerDataPackageUpdate',
  /** Payload: the zoom action. */
  ZoomTo: 'ZoomTo',
  ViewImage: 'ViewImage',
  ViewNative: 'ViewNative',
  ViewSigned: 'ViewSigned',
  /** A workflow step of the document has been submitted. */
  OnWorkflowSubmission: 'OnWorkflowSubmission',
  /** Payload: the chosen submit action. */
  SubmitActionsSelected: 'SubmitActionsSelected',
  /** Payload: the chosen folder. */
  FolderSelected: 'FolderSelected',
  /** Payload: an `AuditInfoDisplay`. */
  AuditInfoAction: 'AuditInfoAction',
  /** Payload: the page number shown. */
  UpdatePageNum: 'UpdatePageNum',
  /** Payload: whether a zoom mode is on. */
  DisplayRotatePages: 'DisplayRotatePages',
  /** Payload: none, or { fromWorkFlowException: true }. */
  RemoveFromWorkFlow: 'RemoveFromWorkFlow',
  RestartWorkflow: 'Viewer.RestartWorkflow',
  ChangeAssignee: 'Viewer.ChangeAssignee',
  /** Payload: the dialog's model. */
  RefreshWorkflow: 'RefreshWorkflow',
  /** Payload: the `DeleteItemsArgs` that the server was sent. */
  Delete: 'Viewer.Delete',
  SaveMeta: 'SaveMeta',
  /** Payload: none, or the `ViewerDataModel`. */
  RefreshMetaViewer: 'RefreshMetaViewer',
  RefreshViewer: 'RefreshViewer',
  AssignWorkflow: 'Viewer.AssignWorkflow',
  TerminateWorkflow: 'Viewer.TerminateWorkflow',
  /** Payload: a text for the history panel. */
  UpdateHistory: 'UpdateHistory',
  SaveCopy: 'Viewer.SaveCopy',
  RelatedDocuments: 'Viewer.RelatedDocuments',
  Freeze: 'Viewer.Freeze',
  UnFreeze: 'Viewer.UnFreeze',
  SetCutOffDate: 'Viewer.SetCutOffDate',
} as const;

/** Events of a batch of captured files on its way to the server. */
export const UploadEvents = {
  /** Payload: an `UploadStatus` with the counts and the new version. */
  Uploaded: UploadStatusFlags.Uploaded,
  /** Payload: an `UploadStatus` with the counts and what went wrong. */
  Failed: UploadStatusFlags.Failed,
  /** Payload: true. */
  AllCompleted: UploadStatusFlags.AllCompleted,
  /** The batch has ended with failures. Payload: an `UploadFailure`. */
  UploadFailed: 'uploadFailed',
} as const;

/** Events of the biometric sign-in. */
export const BiometricEvents = {
  /** Payload: whether the user is enrolled. */
  BiometricEnabled: 'BiometricEnabled',
} as const;
