/*
 * Defines the custom fields of the company, the groups they form and the list of fields that
 * searches can name. Short definitions are filled up to whole fields first, and what follows finds
 * them by name through fieldNamed while the module loads. The constants therefore have to stay in
 * this order, and a misspelt field name stops the loading with an error.
 */
import { idOf } from './ids.ts';

/** Kinds of values, by the number under which they travel. */
export const dataTypes = {
  Object: 1,
  Boolean: 3,
  Int16: 7,
  Int32: 9,
  Int64: 11,
  Double: 14,
  Decimal: 15,
  DateTime: 16,
  String: 18,
  Date: 1000,
  Guid: 1001,
  BigDecimal: 1002,
} as const;

type DataType = keyof typeof dataTypes;

/**
 * The array itself serves as the Items of the custom list below, so a change to one shows in the
 * other.
 */
export const costCentres = ['Workshop', 'Upholstery', 'Sales', 'Administration'];

/** Lists from which a field takes its value. */
export const customLists = [
  { Id: idOf('customList', 1), Name: 'Cost Centres', Items: costCentres },
];

// The order fixes the ids.
const definitions: { name: string; type: DataType; more?: Partial<CustomField> }[] = [
  { name: 'Supplier', type: 'String' },
  { name: 'Customer', type: 'String' },
  { name: 'Employee', type: 'String' },
  { name: 'Invoice Number', type: 'String' },
  { name: 'Invoice Date', type: 'Date', more: { DisplayFormat: 'd' } },
  { name: 'Net Amount', type: 'Decimal', more: { DisplayFormat: 'C2' } },
  {
    name: 'Gross Amount',
    type: 'Decimal',
    more: { DisplayFormat: 'C2', Formula: '[Net Amount] * 1.19' },
  },
  { name: 'Exchange Rate', type: 'BigDecimal' },
  { name: 'Paid', type: 'Boolean' },
  { name: 'Cost Centre', type: 'Object', more: { ListName: 'Cost Centres' } },
  { name: 'Pallets', type: 'Int32' },
  { name: 'Weight', type: 'Double' },
  { name: 'Shipment Number', type: 'Int64' },
  { name: 'Received At', type: 'DateTime', more: { DisplayFormat: 'g' } },
  { name: 'Order Reference', type: 'Guid' },
  { name: 'Notice Period', type: 'Int16' },
  { name: 'Valid Until', type: 'Date', more: { DisplayFormat: 'D' } },
  {
    name: 'Personnel Number',
    type: 'String',
    more: {
      RegExRequirement: '^P-\\d{4}$',
      RegExFailureMessage: 'A personnel number looks like P-0042.',
    },
  },
  { name: 'Article', type: 'String' },
  { name: 'Quantity', type: 'Int32' },
  { name: 'Unit Price', type: 'Decimal' },
  { name: 'Delivery Terms', type: 'String' },
  { name: 'Delivery Dates', type: 'Date', more: { DisplayFormat: 'd' } },
  { name: 'Remark', type: 'String' },
];

export interface CustomField {
  Id: string;
  Name: string;
  /**
   * One of the numbers in dataTypes, which also decides in which member a field value is stored.
   */
  Type: number;
  ListName: string | null;
  DisplayFormat: string | null;
  /**
   * Tested only for values that are stored as text; numbers, dates and booleans are checked by
   * their type alone.
   */
  RegExRequirement: string | null;
  /**
   * If this is null, a general refusal with the field's name and the value is given instead.
   */
  RegExFailureMessage: string | null;
  NonIndexed: boolean;
  /**
   * Names its source fields in square brackets, exactly as they are called in the definitions.
   */
  Formula: string | null;
}

/**
 * The spread comes last so that a definition can replace the defaults. Invoice Date, the fifth,
 * gets number 5, type 1000 and the format "d", and keeps null for the rest.
 */
export const customFields: CustomField[] = definitions.map(({ name, type, more }, index) => ({
  Id: idOf('customField', index + 1),
  Name: name,
  Type: dataTypes[type],
  ListName: null,
  DisplayFormat: null,
  RegExRequirement: null,
  RegExFailureMessage: null,
  NonIndexed: false,
  Formula: null,
  ...more,
}));

/**
 * Compares the whole name, including case. Throwing here shows a wrong name at once instead of
 * passing on an undefined field.
 */
export function fieldNamed(name: string): CustomField {
  const field = customFields.find((candidate) => candidate.Name === name);
  if (!field) throw new Error(`No custom field is named ${name}.`);
  return field;
}

/**
 * A formula such as "[Net Amount] * 1.19" gives one entry, from Net Amount to the field that is
 * computed; a field without a formula gets an empty list. The entries count from 100 because
 * groupPackage uses lower numbers for the same kind of id.
 */
export const customFieldPackages = customFields.map((field) => ({
  CustomFieldMeta: field,
  FormulaFields: Array.from(field.Formula?.matchAll(/\[(.+?)\]/g) ?? [], ([, source], index) => ({
    Id: idOf('fieldGroupEntry', 100 + index),
    CustomFieldMetaId: fieldNamed(source!).Id,
    TargetFieldMetaId: field.Id,
  })),
}));

const lineItem = {
  Id: idOf('fieldGroup', 1),
  Name: 'Line Item',
  Settings: '{"Repeats":true}',
};
const deliveredItem = { Id: idOf('fieldGroup', 2), Name: 'Delivery', Settings: '{}' };

/**
 * The entries get their numbers from the last two characters of the group's id, which must be
 * digits: an id ending in 02 gives 20, 21 and 22 for three fields. More than ten fields would run
 * into the numbers of the next group.
 */
function groupPackage(group: typeof lineItem, fieldNames: string[], subgroup?: typeof lineItem) {
  return {
    CustomFieldGroup: group,
    CustomFieldGroupTemplates: fieldNames.map((name, index) => ({
      Id: idOf('fieldGroupEntry', Number(group.Id.slice(-2)) * 10 + index),
      CustomFieldGroupId: group.Id,
      CustomFieldMetaId: fieldNamed(name).Id,
      Order: index,
      Settings: null,
    })),
    DefaultSubgroups: subgroup
      ? [{ CustomFieldGroupId: group.Id, SubgroupId: subgroup.Id, Order: 0, Settings: null }]
      : [],
  };
}

/**
 * Line Item appears twice: as a group of its own and as the subgroup that a Delivery holds.
 */
export const customFieldGroups = [
  groupPackage(lineItem, ['Article', 'Quantity', 'Unit Price']),
  groupPackage(deliveredItem, ['Shipment Number', 'Pallets', 'Weight'], lineItem),
];

/**
 * The id serves as the column name too, unlike that of a custom field. The type Object marks a
 * field whose values are entities from a list.
 */
const systemFields: [id: string, name: string, type: DataType][] = [
  ['title', 'Title', 'String'],
  ['keywords', 'Keywords', 'String'],
  ['created', 'Created', 'DateTime'],
  ['modified', 'Modified', 'DateTime'],
  ['contenttypeid', 'Content Type', 'Object'],
  ['securityclassid', 'Security Class', 'Object'],
  ['DFFolderId', 'Folder', 'Object'],
  ['DFInboxId', 'Inbox', 'Object'],
  ['DFWfId', 'Workflow', 'Object'],
  ['DFWfAssigneeId', 'Workflow Assignee', 'Object'],
  ['DFWfOwnerId', 'Workflow Owner', 'Object'],
  ['DFCreatedById', 'Created By', 'Object'],
  ['DFModifiedById', 'Modified By', 'Object'],
  ['DFApprovalRequests', 'Approval Requests', 'Object'],
  ['DFApprovalUsers', 'Approved By', 'Object'],
  ['DFDenyUsers', 'Denied By', 'Object'],
  ['DFRecordCategoryId', 'Record Category', 'Object'],
  ['DFFreezeId', 'Freeze', 'Object'],
  ['DFPriority', 'Priority', 'Object'],
  ['DFCurrentState', 'Current State', 'Object'],
  ['DFPackageTypeId', 'Package Type', 'Object'],
  ['modifiedTicks', 'Modified Ticks', 'Int64'],
];

/**
 * Turns dataTypes round, so that 1000 leads to "Date". This works because no two types share a
 * number.
 */
const typeNames = Object.fromEntries(
  Object.entries(dataTypes).map(([name, number]) => [number, name]),
);

/** The column name of a custom field: its id without dashes. */
export function columnOf(field: CustomField): string {
  // An id like "ab-12" becomes "_ab12".
  return `_${field.Id.replaceAll('-', '')}`;
}

/** Everything that searches and result columns can name. */
export const databaseFields = [
  ...systemFields.map(([id, name, type]) => ({
    Id: id,
    DisplayName: name,
    ActualName: id,
    SystemField: true,
    EntityList: type === 'Object',
    Type: type as string,
    NonIndexed: false,
  })),
  ...customFields.map((field) => ({
    Id: field.Id,
    DisplayName: field.Name,
    ActualName: columnOf(field),
    SystemField: false,
    EntityList: field.ListName !== null,
    Type: typeNames[field.Type]!,
    NonIndexed: field.NonIndexed,
  })),
];

export type DatabaseField = (typeof databaseFields)[number];
