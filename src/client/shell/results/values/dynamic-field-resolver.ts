/*
 * Turns the raw ids, codes and values of a result row into what a column shows. Custom fields are
 * recognized by the form of their column name and read by their definition; other fields go
 * through a table of readers or, without a reader there, give their first value. Names come from
 * the lists handed to the constructor, and the readers differ in what they show when a list or an
 * entry is absent. Sorting takes the same path except for custom fields, where the stored value
 * counts instead of the display text.
 */
import { emptyGuid } from '@platform/core/utils/guid';
import { AppConstants } from '@client/data/constants/app-constants';
import { DateUtils } from '@client/data/conversions/date-utils';
import { sentText } from '@client/data/conversions/date-text';
import { Utilities } from '@client/data/conversions/utilities';
import { DocumentState } from '@client/data/enums/document-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { enumNameOf } from '@client/data/enums/enum-names';
import type { NumericEnum } from '@client/data/enums/enum-names';
import { DataType } from '@client/data/enums/search-enums';
import { Priority } from '@client/data/enums/workflow-enums';
import { firstValueOfField, valuesOfField } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { appStrings, appText } from '@client/strings/app-strings';
import { approvalsField, createApprovalsDisplay } from './approvals-display';
import type { Names, ResultNames } from './result-names';

/** The column of icons. */
export const typeField = 'extension';

type FieldReader = (row: ResultRow, names: ResultNames, field: string) => unknown;

/** Fields whose value is not simply the one that the row holds. */
const readers: Readonly<Record<string, FieldReader>> = {
  title: ({ Title }) => Title,
  keywords: ({ Keywords }) => Keywords,
  [typeField]: typeNameOf,
  created: ({ Created }) => Created,
  // An invalid or absent date of change falls back to the date of creation.
  modified: ({ Modified, Created }) => (DateUtils.isJSDateObject(Modified) ? Modified : Created),
  // Shows the text for hidden types even while there is no list at all, unlike `securityclassid`,
  // which then shows the id.
  contenttypeid: ({ ContentTypeId }, { contentTypes }) =>
    ContentTypeId && (contentTypes?.get(ContentTypeId) ?? appStrings.hidden),
  securityclassid: ({ SecurityClassId }, { securityClasses }) =>
    SecurityClassId && nameOrId(securityClasses, SecurityClassId),
  [AppConstants.DF_PACKAGE_TYPE_ID]: readPackageType,
  [AppConstants.DF_APPROVAL_REQUESTS]: readPeople,
  [AppConstants.DF_APPROVAL_USERS]: readPeople,
  [AppConstants.DF_DENY_USERS]: readPeople,
  [AppConstants.DF_WORKFLOW_ASSIGNEE_ID]: readPeople,
  [AppConstants.DF_WORKFLOW_OWNER_ID]: readPeople,
  [AppConstants.DF_MODIFIED_BY_ID]: readPeople,
  [AppConstants.DF_CREATED_BY_ID]: readPeople,
  // Goes through the known freezes and keeps those on the row, so names follow the order of that
  // list and unknown ids are left out.
  [AppConstants.DF_FREEZEID]: (row, { freezes }, field) => {
    const ids = valuesOfField(row, field) ?? [];
    return Array.from(freezes ?? [])
      .filter(([id]) => ids.includes(id))
      .map(([, name]) => name);
  },
  // Gives undefined without a list of workflows, and an empty text when the list lacks the id.
  [AppConstants.DF_WORKFLOW_ID]: (row, { workflows }, field) =>
    workflows && (workflows.get(firstValueOfField(row, field)) ?? ''),
  [AppConstants.DF_INBOXID]: (row, { inboxes }, field) => readLateName(row, inboxes, field),
  [AppConstants.DF_FOLDERID]: (row, { folders }, field) => readLateName(row, folders, field),
  // Nothing is shown until there is a list; after that, an id it lacks is reported as hidden.
  [AppConstants.DF_RECORDCATEGORYID]: (row, { recordCategories }, field) => {
    const id = firstValueOfField(row, field);
    return id && recordCategories && (recordCategories.get(id) ?? appStrings.hidden);
  },
  [AppConstants.DF_PRIORITY]: (row, _names, field) => readCode(row, field, Priority, 'pl_'),
  [AppConstants.DF_CURRENT_STATE]: (row, _names, field) =>
    readCode(row, field, DocumentState, 'ds_'),
  // `String` calls `toString` of the display, which gives the count and the people asked as plain
  // text.
  [approvalsField]: (row, names) => String(createApprovalsDisplay(row, names)),
};

/** Finds what the columns of result lists show for their rows, whose values are mostly ids and codes. */
export class DynamicFieldResolver {
  constructor(private readonly names: ResultNames) {}

  /** A text, a number or a date; a list where a field has several values; nothing for none. */
  getValuesByField(row: ResultRow, field: string): unknown {
    if (isCustomField(field)) {
      return this.readCustomField(row, field);
    }
    // `Object.hasOwn` keeps a field named like an inherited member, such as "constructor", from
    // being taken for a reader.
    const read = Object.hasOwn(readers, field) ? readers[field] : undefined;
    return read ? read(row, this.names, field) : firstValueOfField(row, field);
  }

  /** What rows are sorted by: the value itself, where the text that is shown has another order. */
  getSortValue(row: ResultRow, field: string): unknown {
    // For a known custom field the stored value is used, so 7.5 is sorted as a number and not as
    // "7,50 €". An unknown one falls through to `getValuesByField`, which gives undefined.
    const customField = isCustomField(field) && this.customFieldOf(field);
    const value = customField
      ? readValue(firstValueOfField(row, customField.name), customField.type)
      : this.getValuesByField(row, field);
    // Several values become one text joined by commas, so that rows can be compared.
    return Array.isArray(value) ? value.join() : value;
  }

  /** How the dates of a field are written. */
  getDateFormat(field: string): 'd' | 'g' {
    // Only custom fields of type `Date` use "d"; all others, including the built-in dates, use
    // "g".
    return isCustomField(field) && this.customFieldOf(field)?.type === DataType.Date ? 'd' : 'g';
  }

  private readCustomField(row: ResultRow, field: string): unknown {
    const customField = this.customFieldOf(field);
    // The column holds the id of the field, but the row stores its values under the name, so the
    // definition is needed first.
    const values = customField && valuesOfField(row, customField.name);
    if (!values) {
      return undefined;
    }
    // Display values replace the stored ones: a row with 7.5 and "7,50 €" shows the latter.
    const shown =
      row.DynamicFieldDisplayValues?.find(({ Key }) => Key === customField.name)?.Value ?? values;
    const readable = shown.map((value) => readValue(value, customField.type));
    // A list is returned only for several values on a row that has display values; otherwise the
    // first value alone is shown, or undefined if there is none.
    return readable.length > 1 && row.DynamicFieldDisplayValues ? readable : readable[0];
  }

  private customFieldOf(field: string) {
    // The column name is converted to the dashed form of the id, which is the key of the map.
    return this.names.customFields.get(Utilities.convertToGuid(field));
  }
}

/** Whether a column shows a custom field, whose id without dashes it then holds. */
export function isCustomField(field: string): boolean {
  return /^_[\da-f]{32}$/i.test(field);
}

/** What the icon of a row says. */
export function typeNameOf({ Type, Extension }: ResultRow): string {
  switch (Type) {
    case EntityType.Folder:
      return appStrings.folder;
    case EntityType.Inbox:
      return appStrings.inbox;
    case EntityType.Package:
      return appStrings.package;
    default:
      // `||` also catches an empty extension, which then reads as a document.
      return Extension?.toUpperCase() || appStrings.document;
  }
}

/** Texts that look like a date have arrived as one. */
function readValue(value: unknown, type: DataType | undefined): unknown {
  // A date in a field of another type is turned back into text, so that it is not formatted as a
  // date later.
  const isDate = type === DataType.Date || type === DataType.DateTime;
  return value instanceof Date && !isDate ? sentText(value) : value;
}

function nameOrId(names: Names | undefined, id: unknown): unknown {
  // A missing list shows the id itself; a list without this id shows the text for hidden entries.
  return names ? (names.get(id) ?? appStrings.hidden) : id;
}

function readPackageType(row: ResultRow, { packageTypes }: ResultNames, field: string): unknown {
  // Rows that are not packages show nothing here, even if they carry a package type.
  const id = row.Type === EntityType.Package && firstValueOfField(row, field);
  // An empty name counts as deleted, whereas an id that the list lacks is already covered by
  // `nameOrId`.
  return id && id !== emptyGuid ? nameOrId(packageTypes, id) || appStrings.deleted : undefined;
}

function readPeople(row: ResultRow, { users, roles }: ResultNames, field: string): unknown {
  // Roles are searched before users. Empty ids become empty texts rather than being dropped, so
  // the result has as many entries as the field has values.
  return (valuesOfField(row, field) ?? []).map((id) =>
    id && id !== emptyGuid ? (roles.get(id) ?? users.get(id) ?? appStrings.deleted) : '',
  );
}

/** A name that the server still has to tell. */
function readLateName(row: ResultRow, names: Names, field: string): unknown {
  const id = firstValueOfField(row, field);
  // The loading text stands in until the name is in the map; an empty id gives an empty text at
  // once.
  return id && id !== emptyGuid ? (names.get(id) ?? appStrings.loadText) : '';
}

function readCode(row: ResultRow, field: string, codes: NumericEnum, prefix: string): unknown {
  const code = firstValueOfField(row, field);
  const name = enumNameOf(codes, code as string | undefined);
  // The prefix and the enum name form the key of the text. A code without a name is shown as it
  // is: "7" as a priority stays "7".
  return name ? appText(prefix + name) : code;
}
