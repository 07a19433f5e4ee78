/** Keys of the session's data store. */
export enum DataStoreKeys {
  AllowEmailsOnNonVerifiedUsers = 'AllowEmailsOnNonVerifiedUsers',
  AutomationConnections = 'AutomationConnections',
  ClientServiceURI = 'ClientServiceURI',
  CurrentDB = 'CurrentDB',
  CustomFieldGroupPackages = 'CustomFieldGroupPackages',
  CustomFieldPackages = 'CustomFieldPackages',
  CustomFields = 'CustomFields',
  ContentTypes = 'ContentTypes',
  CompanySettings = 'CompanySettings',
  CurrentUser = 'CurrentUser',
  DatabaseFields = 'DatabaseFields',
  DataLinkQueries = 'DataLinkQueries',
  DefaultDB = 'DefaultDB',
  DefaultInstanceId = 'DefaultInstanceId',
  ExpiringMessage = 'ExpiringMessage',
  Fields = 'Fields',
  FormTemplates = 'FormTemplates',
  FormSetTemplatePackages = 'FormSetTemplatesPackages',
  Freezes = 'Freezes',
  GatewayPermissions = 'GatewayPermissions',
  Guids = 'Guids',
  Inboxes = 'Inboxed',
  LoginFlags = 'LoginFlags',
  NewApprovals = 'NewApprovals',
  NewMarksJS = 'NewMarksJS',
  NewWorkflows = 'NewWorkflows',
  MaxItemsModifiedBeforeSuppressing = 'MaxItemsModifiedBeforeSuppressing',
  PackageTypes = 'PackageTypes',
  RecordCategories = 'RecordCategories',
  ReportRunner = 'ReportRunner',
  RequireEmailValidation = 'RequireEmailValidation',
  Roles = 'Roles',
  RootFolders = 'RootFolders',
  SavedSearches = 'SavedSearches',
  RecentSearches = 'RecentSearches',
  ServerClientVersion = 'ServerClientVersion',
  ScanSettings = 'ScanSettings',
  SecurityClasses = 'SecurityClasses',
  SlimCustomFields = 'SlimCustomFields',
  SubmissionTypes = 'SubmissionTypes',
  SysTrayConnections = 'SysTrayConnections',
  UserCompanyInstances = 'UserCompanyInstances',
  Users = 'Users',
  CurrentUserId = 'CurrentUserId',
  UserSettings = 'UserSettings',
  Workflows = 'Workflows',
  SearchRequest = 'SearchRequest',
  SearchResult = 'SearchResult',
  WorkFlowResult = 'WorkFlowResult',
  EmailSupport = 'EmailSupport',
  CaptureLandingOptions = 'CaptureLandingOptions',
  Folders = 'Folders',
  ViewerData = 'ViewerData',
  PageCount = 'PageCount',
  ApprovalRequestResult = 'ApprovalRequestResult',
}

/**
 * Key of the member with this name, which is how answer fields reach the store; nothing for a name
 * that is no member.
 */
export function dataStoreKeyOf(memberName: string): DataStoreKeys | undefined {
  return Object.hasOwn(DataStoreKeys, memberName)
    ? DataStoreKeys[memberName as keyof typeof DataStoreKeys]
    : undefined;
}
