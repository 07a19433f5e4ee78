import type { GatewayPermission } from '@client/data/enums/entity-enums';
import { ContentTypePackage } from '@client/data/records/content-type-records';
import {
  CustomFieldGroupPackage,
  CustomFieldMeta,
  CustomFieldPackage,
  DatabaseField,
} from '@client/data/records/custom-field-records';
import {
  flag,
  id,
  keyValues,
  listOf,
  nested,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { FormSetTemplatePackage, SlimFormTemplate } from '@client/data/records/form-records';
import {
  PackageTypePackage,
  SlimPackageType,
  SubmissionType,
} from '@client/data/records/package-records';
import { record } from '@client/data/records/record';
import { SavedSearch } from '@client/data/records/search-records';
import {
  CompanyInstance,
  DataLinkQuery,
  DataLinkQueryPackage,
  FolderTree,
  FolderWatcher,
  RecognitionOptions,
  ReportRunnerInfo,
  ScanSettings,
  User,
} from '@client/data/records/session-records';
import {
  ClientConnection,
  SettingEntry,
  SlimCustomField,
  SlimInbox,
  SlimRole,
  SlimUser,
  VersionNumber,
} from '@client/data/records/shared-records';
import {
  ActionLibraryEntry,
  BuiltInArgument,
  SlimWorkflow,
  WorkflowTaskInfo,
} from '@client/data/records/workflow-records';

/** The lookup data of the user's session. */
export class BulkData extends record({
  CurrentUser: nested(User),
  ContentTypes: listOf(ContentTypePackage),
  Inboxes: listOf(SlimInbox),
  CustomFields: listOf(CustomFieldMeta),
  CustomFieldPackages: listOf(CustomFieldPackage),
  SecurityClasses: listOf(SlimInbox),
  RecordCategories: listOf(SlimInbox),
  Workflows: listOf(SlimWorkflow),
  Users: listOf(User),
  Freezes: listOf(SlimInbox),
  Roles: listOf(SlimRole),
  Fields: listOf(DatabaseField),
  /** The user's system permissions. */
  GatewayPermissions: plain<GatewayPermission>(),
  RootFolders: listOf(FolderTree),
  ExpiringMessage: value,
  NewApprovals: whole,
  NewWorkflows: whole,
  ScanSettings: listOf(ScanSettings),
  SavedSearches: listOf(SavedSearch),
  ClientServiceURI: text,
  ServerClientVersion: nested(VersionNumber),
  CustomFieldGroupPackages: listOf(CustomFieldGroupPackage),
  FormTemplates: listOf(SlimFormTemplate),
  FormSetTemplatePackages: listOf(FormSetTemplatePackage),
  DataLinkQueries: listOf(DataLinkQuery),
  PackageTypes: listOf(PackageTypePackage),
  SubmissionTypes: listOf(SubmissionType),
  RequireEmailValidation: flag,
  AllowEmailsOnNonVerifiedUsers: flag,
  MaxItemsModifiedBeforeSuppressing: whole,
  LoginFlags: value,
  Guids: valuesOf<string>(),
  NewMarksJS: value,
  FolderWatchers: listOf(FolderWatcher),
}) {}

/** The databases, settings and connections of the session. */
export class HostData extends record({
  /** Name of the database that the session works in. */
  CurrentDB: text,
  DefaultDB: text,
  DefaultInstanceId: id,
  UserSettings: keyValues,
  CompanySettings: listOf(SettingEntry),
  UserCompanyInstances: listOf(CompanyInstance),
  SysTrayConnections: listOf(ClientConnection),
  AutomationConnections: listOf(ClientConnection),
  ReportRunner: nested(ReportRunnerInfo),
}) {}

/** Lookup lists in their short forms and what the workflow designer needs. */
export class WorkflowDesignerData extends record({
  HelpXMLString: text,
  BuiltInArgs: listOf(BuiltInArgument),
  ActionLibrary: listOf(ActionLibraryEntry),
  UITasks: listOf(WorkflowTaskInfo),
  ClientTasks: listOf(WorkflowTaskInfo),
  ServerTasks: listOf(WorkflowTaskInfo),
  AutoTasks: listOf(WorkflowTaskInfo),
  Workflows: listOf(SlimWorkflow),
  Inboxes: listOf(SlimInbox),
  ContentTypes: listOf(SlimInbox),
  CustomFields: listOf(SlimCustomField),
  SecurityClasses: listOf(SlimInbox),
  Users: listOf(SlimUser),
  Roles: listOf(SlimRole),
  AdvancedWorkflow: value,
  CustomLists: listOf(SlimInbox),
  Datalinks: listOf(DataLinkQueryPackage),
  UserPreferences: keyValues,
  CompanySettings: listOf(SettingEntry),
  CustomFieldGroups: listOf(CustomFieldGroupPackage),
  RecognitionOptions: nested(RecognitionOptions),
  DatabaseFields: listOf(DatabaseField),
  PackageTypes: listOf(SlimPackageType),
  SlotNamesByPackageType: keyValues,
  SubmissionTypes: listOf(SlimInbox),
  /** May come as a JSON text. */
  CurrentUser: value,
  NewImageStampJS: value,
}) {}
