/*
 * Builds the large answers from which a client fills itself: the user's surroundings, the host's
 * settings and the parts for designing workflows. Each handler puts its answer together anew for
 * every call, from the company's current data and from fixed tables. The signed-in user shapes the
 * result: forOffice empties lists by role, and rolesFor marks the roles that the user has.
 */
import { randomUUID } from 'node:crypto';
import { isRequested } from '../company/approvals.ts';
import {
  automationConnections,
  companyInstances,
  dataLinkQueries,
  trayConnections,
} from '../company/connections.ts';
import { contentTypesFor } from '../company/content-types.ts';
import {
  customFieldGroups,
  customFieldPackages,
  customFields,
  customLists,
  databaseFields,
} from '../company/fields.ts';
import {
  formSetTemplatePackages,
  formTemplates,
  packageTypes,
  submissionTypes,
} from '../company/forms-and-packages.ts';
import { idOf } from '../company/ids.ts';
import { roleId } from '../company/people.ts';
import { named, permission, slim, type Named } from '../company/permissions.ts';
import { folderWatchers, recordCategories, securityClasses } from '../company/places.ts';
import { recognitionOptions, scanSettings } from '../company/recognition.ts';
import { workflowStates } from '../company/workflow-documents.ts';
import { slimWorkflows } from '../company/workflows.ts';
import type { Call, Service } from '../operation.ts';
import { toJson } from '../protocol.ts';
import { ownSearches } from './saved-searches.ts';
import { preferencesOf } from './user.ts';
import { getViewerData } from './viewer-data.ts';
import { serverVersion } from './web-server.ts';

/**
 * The lowest 52 bits, all set. The arithmetic is exact because numbers hold integers precisely up
 * to 2 ** 53 - 1; a shift such as 1 << 52 would wrap at 32 bits and give a wrong value.
 */
const everyGatewayPermission = 2 ** 52 - 1;

/** The warehouse works without forms, packages and the like: its users get empty lists. */
function forOffice<T>({ user }: Call, list: readonly T[]): readonly T[] {
  // Everybody else gets the list itself rather than a copy, so the result is readonly to keep
  // callers from changing shared data.
  return user.record.RoleMembership.includes(roleId('Warehouse')) ? [] : list;
}

function rolesFor({ company, user }: Call) {
  // Each role is copied, since IsMember differs from user to user and must not end up in the roles
  // that all users share.
  return company.roles.map((role) => ({
    ...role,
    IsMember: user.record.RoleMembership.includes(role.Id),
  }));
}

function versionNumber() {
  // A version of "3.12.7" would become 3, 12 and 7. Parts after the third are dropped.
  const [Major, Minor, Build] = serverVersion.split('.').map(Number);
  return { Major, Minor, Build };
}

/**
 * NewApprovals and NewWorkflows are plain flags: one matching document is enough, and the search
 * stops there. Both compare with the user's own id, so a request or a step that names one of the
 * user's roles sets neither. The Guids are twenty fresh random ids for each call.
 */
function getBulkData(call: Call) {
  const { company, user } = call;
  // Lists that a warehouse user doesn't get are sent empty rather than left out, so the answer has
  // the same members for everybody.
  return {
    CurrentUser: user.record,
    ContentTypes: contentTypesFor(user.record),
    Inboxes: company.inboxes,
    CustomFields: customFields,
    CustomFieldPackages: customFieldPackages,
    SecurityClasses: securityClasses,
    RecordCategories: recordCategories,
    Workflows: slimWorkflows,
    Users: company.accounts.map((account) => account.record),
    Freezes: forOffice(call, company.freezes),
    Roles: rolesFor(call),
    Fields: databaseFields,
    GatewayPermissions: user.record.InstanceAdmin ? everyGatewayPermission : 0,
    RootFolders: company.folders.branches(null),
    ExpiringMessage: '',
    NewApprovals: company.documents.some((document) =>
      document.Approvals.some(
        (approval) => isRequested(approval) && approval.UserId === user.record.Id,
      ),
    ),
    NewWorkflows: company.documents.some(
      ({ WFDocument }) =>
        WFDocument?.State === workflowStates.atUserStep && WFDocument.AssigneeId === user.record.Id,
    ),
    ScanSettings: forOffice(call, scanSettings),
    SavedSearches: ownSearches(call),
    ClientServiceURI: '',
    ServerClientVersion: versionNumber(),
    CustomFieldGroupPackages: customFieldGroups,
    FormTemplates: forOffice(call, formTemplates),
    FormSetTemplatePackages: forOffice(call, formSetTemplatePackages),
    DataLinkQueries: forOffice(call, dataLinkQueries),
    PackageTypes: forOffice(call, packageTypes),
    SubmissionTypes: forOffice(call, submissionTypes),
    RequireEmailValidation: false,
    AllowEmailsOnNonVerifiedUsers: true,
    MaxItemsModifiedBeforeSuppressing: 100,
    LoginFlags: 0,
    Guids: Array.from({ length: 20 }, () => randomUUID()),
    NewMarksJS: '{}',
    FolderWatchers: folderWatchers.filter(({ UserId }) => UserId === user.record.Id),
  };
}

function getHostData(call: Call) {
  // The first instance serves as both the current and the default one, and the report runner below
  // is tied to it as well. The list must not be empty: the ! only quiets the type checker, and
  // reading a name from undefined would throw.
  const [current] = companyInstances;
  return {
    CurrentDB: current!.Name,
    DefaultDB: current!.Name,
    DefaultInstanceId: current!.Id,
    UserSettings: preferencesOf(call),
    CompanySettings: call.company.settings,
    UserCompanyInstances: companyInstances,
    SysTrayConnections: forOffice(call, trayConnections),
    AutomationConnections: forOffice(call, automationConnections),
    ReportRunner: {
      Id: idOf('instance', 200),
      CompanyInstanceId: current!.Id,
      MachineId: 'REPORT-01',
      MachineName: 'REPORT-01',
    },
  };
}

/** One kind of step that a workflow can be made of. */
function workflowTask(className: string, description: string, needsUser: boolean) {
  // The class name doubles as the key of the settings, and the description as its own translation.
  // NeedsServer is the opposite of needsUser: MoveToFolderTask, made with false, gets
  // NeedsUserInput false and NeedsServer true.
  return {
    TaskClassName: className,
    InArgMin: 0,
    OutArgMin: 0,
    InArgMax: 1,
    OutArgMax: 1,
    SettingsUIKey: className,
    NeedsUserInput: needsUser,
    NeedsClientService: false,
    NeedsServer: !needsUser,
    DefaultSetting: null,
    IsTestable: false,
    DescriptionFormat: description,
    SupportedActionType: 0,
    Flags: 0,
    SupportedEntities: 0,
    Translation: description,
    Dependencies: null,
  };
}

/**
 * Shares many member names with getBulkData but not their shapes: content types are slimmed,
 * custom fields are cut to id, name and type, and users get a full name put together from its two
 * parts. One answer therefore can't stand in for the other.
 */
function getWorkflowDesignerData(call: Call) {
  const { company, user } = call;
  // Lifts id, name and category out of the nested PackageType. The names of the slots travel apart
  // from this, in SlotNamesByPackageType, under the same ids.
  const slimPackageTypes = packageTypes.map(({ PackageType }) => ({
    ...named(PackageType.Id, PackageType.Name),
    Category: PackageType.Category,
  }));
  // Where a list is both emptied for the warehouse and reshaped, the order doesn't matter to the
  // result: an empty list maps to an empty list.
  return {
    HelpXMLString: '<help />',
    BuiltInArgs: [{ SuffixArguments: [], UnmatchedParts: '$doc' }],
    ActionLibrary: [
      { ...named(idOf('libraryAction', 1), 'Remind the assignee'), Type: 0, EntityRequirement: 0 },
    ],
    UITasks: [
      workflowTask('UserPromptTask', 'Ask the user', true),
      workflowTask('UserApprovalTask', 'Ask for approval', true),
    ],
    ClientTasks: [workflowTask('PrintTask', 'Print', false)],
    ServerTasks: [workflowTask('MoveToFolderTask', 'Move to a folder', false)],
    AutoTasks: [workflowTask('SetFieldTask', 'Set a field', false)],
    Workflows: slimWorkflows,
    Inboxes: company.inboxes,
    ContentTypes: contentTypesFor(user.record).map(slim),
    CustomFields: customFields.map(({ Id, Name, Type }) => ({ ...named(Id, Name), Type })),
    SecurityClasses: securityClasses,
    Users: company.accounts.map(({ record }) => ({
      Id: record.Id,
      Username: record.Username,
      Active: record.Active,
      Flags: record.Flags,
      SiteUser: record.SiteUser,
      Name: `${record.FirstName} ${record.LastName}`,
      Permissions: permission.full,
    })),
    Roles: rolesFor(call),
    AdvancedWorkflow: true,
    CustomLists: customLists.map(({ Id, Name }): Named => named(Id, Name)),
    Datalinks: forOffice(call, dataLinkQueries),
    UserPreferences: preferencesOf(call),
    CompanySettings: company.settings,
    CustomFieldGroups: customFieldGroups,
    RecognitionOptions: recognitionOptions,
    DatabaseFields: databaseFields,
    PackageTypes: forOffice(call, slimPackageTypes),
    SlotNamesByPackageType: forOffice(call, packageTypes).map(({ PackageType, Slots }) => ({
      Key: PackageType.Id,
      Value: Slots.map((slot) => slot.Name),
    })),
    SubmissionTypes: forOffice(call, submissionTypes).map(({ Id, Name }) => named(Id, Name)),
    // This answer alone carries the user as a text within the text.
    CurrentUser: toJson(user.record),
    NewImageStampJS: '{}',
  };
}

/** What a client loads in three calls right after the sign-in, and when it opens a document. */
export const bulkDataService: Service = {
  Get: { run: getBulkData },
  GetHostData: { run: getHostData },
  GetBulkWorkflowDesignerData: { run: getWorkflowDesignerData },
  GetViewerDataWithCache: { run: getViewerData },
};
