/*
 * Turns a table of plans into complete content types and works out what a user may do with them.
 * The plans refer to folders, inboxes, workflows, roles and fields by name; createContentType
 * resolves these names to ids once per plan, when the module loads. The resulting list is shared
 * by all callers. permissionsFor reads the permission entries stored on a type, and
 * contentTypesFor adds its answer to a copy of each type, so the shared list holds nothing about a
 * particular user.
 */
import { fieldNamed } from './fields.ts';
import { emptyId, idOf } from './ids.ts';
import { roleId, userId, type User } from './people.ts';
import { permission } from './permissions.ts';
import { byName, folders, inboxes, recordCategories, securityClasses } from './places.ts';
import { workflows } from './workflows.ts';

interface Plan {
  name: string;
  /** Who may add documents and change them. Everybody else may read them. */
  role: string;
  securityClass: string;
  recordCategory: string;
  inbox: string;
  folder: string;
  /**
   * A plan without a workflow gets emptyId as its default, not a missing value.
   */
  workflow?: string;
  /**
   * The order counts: the viewer's display order and the default fields of the type both follow
   * it.
   */
  fields: string[];
  /** Documents with the same value in this field belong together. */
  relatedBy?: string;
}

// The order fixes the ids.
const plans: Plan[] = [
  {
    name: 'Invoice',
    role: 'Accounts',
    securityClass: 'Accounts',
    recordCategory: 'Tax records, ten years',
    inbox: 'Invoices to Check',
    folder: 'Suppliers',
    workflow: 'Invoice Approval',
    fields: [
      'Supplier',
      'Invoice Number',
      'Invoice Date',
      'Net Amount',
      'Gross Amount',
      'Exchange Rate',
      'Cost Centre',
      'Paid',
    ],
    relatedBy: 'Supplier',
  },
  {
    name: 'Contract',
    role: 'Management',
    securityClass: 'Sales',
    recordCategory: 'Business letters, six years',
    inbox: 'Contracts to Sign',
    folder: 'Customers',
    workflow: 'Contract Review',
    fields: ['Customer', 'Net Amount', 'Valid Until', 'Notice Period', 'Order Reference'],
    relatedBy: 'Customer',
  },
  {
    name: 'Delivery Note',
    role: 'Everyone',
    securityClass: 'Company',
    recordCategory: 'Business letters, six years',
    inbox: 'Goods Received',
    folder: 'Deliveries',
    workflow: 'Goods Receipt',
    fields: ['Customer', 'Shipment Number', 'Pallets', 'Weight', 'Received At'],
    relatedBy: 'Customer',
  },
  {
    name: 'Personnel Form',
    role: 'Human Resources',
    securityClass: 'Personnel',
    recordCategory: 'Personnel, until three years after leaving',
    inbox: 'Personnel Office',
    folder: 'Personnel',
    fields: ['Employee', 'Personnel Number', 'Valid Until'],
    relatedBy: 'Employee',
  },
  {
    name: 'Expense Receipt',
    role: 'Everyone',
    securityClass: 'Accounts',
    recordCategory: 'Tax records, ten years',
    inbox: 'Invoices to Check',
    folder: 'Personnel',
    workflow: 'Invoice Approval',
    fields: ['Employee', 'Gross Amount', 'Invoice Date', 'Cost Centre'],
    relatedBy: 'Employee',
  },
  {
    name: 'Letter',
    role: 'Everyone',
    securityClass: 'Company',
    recordCategory: 'Business letters, six years',
    inbox: 'Incoming Mail',
    folder: 'Letters',
    fields: ['Received At'],
    relatedBy: 'Received At',
  },
  {
    name: 'Default',
    role: 'Everyone',
    securityClass: 'Company',
    recordCategory: 'Business letters, six years',
    inbox: 'Incoming Mail',
    folder: 'Letters',
    fields: [],
  },
  {
    name: 'Quotation',
    role: 'Purchasing',
    securityClass: 'Company',
    recordCategory: 'Business letters, six years',
    inbox: 'Incoming Mail',
    folder: 'Suppliers',
    fields: ['Supplier', 'Net Amount', 'Delivery Terms', 'Delivery Dates'],
  },
];

/**
 * Title has to stay first, because displayMask splits off the first entry and puts the type's own
 * fields behind it.
 */
const standardFields = [
  'Title',
  'Keywords',
  'SecurityClass',
  'Inbox',
  'Folder',
  'DueDate',
  'RecordCategory',
  'Package',
  'Created',
  'Modified',
  'Accessed',
];
/**
 * These are marked as not displayed but still keep their place in the display order.
 */
const rarelyWanted = ['Accessed', 'Package'];

/** Which fields the viewer shows, and in which order: title first, then the type's own fields. */
function displayMask(fieldIds: string[]): string {
  const [title, ...others] = standardFields as [string, ...string[]];
  // For Letter this gives Title, the id of Received At, then Keywords, SecurityClass and the rest.
  // Standard fields go by name, custom ones by id.
  const order = [title, ...fieldIds, ...others];
  // The result is text, as the mask is stored as JSON. The order is a list of objects with one key
  // each, and the value true in them says nothing about visibility: Accessed has it too, while
  // IsDisplayed holds false for it.
  return JSON.stringify({
    IsDisplayed: Object.fromEntries(order.map((key) => [key, !rarelyWanted.includes(key)])),
    DisplayOrder: order.map((key) => ({ [key]: true })),
  });
}

/**
 * Derived from the function below, so a property added there becomes part of the type without a
 * second declaration.
 */
export type ContentType = ReturnType<typeof createContentType>;

function createContentType(plan: Plan, index: number) {
  // The index counts from 0 and the ids from 1: Invoice gets number 1 and Contract 2. A new plan
  // therefore belongs at the end, or the ids of later types shift.
  const id = idOf('contentType', index + 1);
  const folder = byName(folders, plan.folder);
  // Passed directly, fieldNamed also receives the index and the list from map, so an optional
  // second parameter added to it would be filled with the index.
  const fields = plan.fields.map(fieldNamed);
  // The numbers 1 and 2 of the data links must match those of the Suppliers and Customers queries
  // in connections.ts. Where the plan's role is Everyone, two role entries name the same role, one
  // full and one view; permissionsFor takes the higher, so everyone may change such documents
  // unless they are read-only users.
  return {
    Id: id,
    Name: plan.name,
    CreatedBy: userId('Anna Keller'),
    CreatedOn: new Date(Date.UTC(2021, 2, 4)),
    SecurityClassId: byName(securityClasses, plan.securityClass).Id,
    DefaultSecurityClassId: byName(securityClasses, plan.securityClass).Id,
    DefaultInboxId: byName(inboxes, plan.inbox).Id,
    DefaultFolderId: folder.Id,
    DefaultFolderName: folder.Name,
    DefaultWorkflowId: plan.workflow ? byName(workflows, plan.workflow).Id : emptyId,
    DefaultRecordCategoryId: byName(recordCategories, plan.recordCategory).Id,
    RelateOn: 0,
    SyncActionId: emptyId,
    HideUnnecessaryPanels: false,
    ScanSettings: [idOf('scanSettings', 1)],
    OverrideAutoViewPref: false,
    AutoViewImport: false,
    RelateOnCustomQuery: null,
    EnableCustomVersioning: false,
    RenderOptionsObject: { NoRendering: false, PdfDefaultResolution: 200, PdfDefaultBitDepth: 24 },
    SyncActionPreference: 0,
    DisplayMask: displayMask(fields.map((field) => field.Id)),
    DefaultCustomFields: fields.map((field) => ({
      CustomFieldMetaID: field.Id,
      DefaultValue: null,
      ListName: field.ListName,
      TypeAheadDataLinkId: field.Name === 'Supplier' ? idOf('dataLink', 1) : emptyId,
      DropDownDataLinkId: field.Name === 'Customer' ? idOf('dataLink', 2) : emptyId,
      ContentTypeID: id,
    })),
    RelatedCustomFields: plan.relatedBy
      ? [{ RelatedCustomFieldId: fieldNamed(plan.relatedBy).Id }]
      : [],
    UserPermissions: [
      {
        EntityId: id,
        RoleOrUserId: userId('Anna Keller'),
        PermissionLevel: permission.full,
      },
    ],
    RolePermissions: [
      { EntityId: id, RoleOrUserId: roleId(plan.role), PermissionLevel: permission.full },
      { EntityId: id, RoleOrUserId: roleId('Everyone'), PermissionLevel: permission.view },
    ],
    DefaultCustomFieldGroups:
      plan.name === 'Invoice'
        ? [{ ContentTypeID: id, CustomFieldGroupId: idOf('fieldGroup', 1) }]
        : [],
  };
}

export const contentTypes = plans.map(createContentType);

/** What a user may do with documents of a type. Each level includes the lower ones. */
export function permissionsFor(user: User, type: ContentType): number {
  // This comes before the entries are looked at, so a read-only user gets view even where a role
  // grants full, or where no entry matches.
  if (user.ReadOnlyUser) return permission.view;
  // An entry counts if it names the user or one of the user's roles, so several can match.
  const levels = [...type.UserPermissions, ...type.RolePermissions]
    .filter(({ RoleOrUserId }) => [user.Id, ...user.RoleMembership].includes(RoleOrUserId))
    .map(({ PermissionLevel }) => PermissionLevel);
  // The 0 is the answer when no entry matches; without it, Math.max of nothing would be -Infinity.
  // A member of Accounts and Everyone has full and view for an invoice and gets full.
  return Math.max(0, ...levels);
}

/** The content types as one user gets them. */
export function contentTypesFor(user: User) {
  return contentTypes.map((type) => {
    const permissions = permissionsFor(user, type);
    // The copy is shallow: nested lists such as RolePermissions are still those of the shared
    // constants, so callers must not change them in place.
    return { Permissions: permissions, ...type, EffectivePermissions: permissions };
  });
}
