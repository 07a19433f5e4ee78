import { isEmptyGuid } from '@platform/core/utils/guid';
import { DateUtils } from '@client/data/conversions/date-utils';
import { DataType } from '@client/data/enums/search-enums';
import type { ContentTypePackage } from '@client/data/records/content-type-records';
import type { CustomFieldMeta, CustomFieldValue } from '@client/data/records/custom-field-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import type { DataLinkQuery } from '@client/data/records/session-records';
import type { SlimInbox } from '@client/data/records/shared-records';
import { appStrings } from '@client/strings/app-strings';
import { ContentFieldName, ContentFieldTags } from './content-field-view';
import type { ContentFieldEntry, ContentFieldView } from './content-field-view';
import { getFieldTags, getValue, isOfSeveralLines } from './field-values';
import { createStandardRow } from './standard-rows';

/** What the rows of a document are made from. */
export interface FieldSources {
  document: DocumentPackage;
  contentType: ContentTypePackage;
  definitions: readonly CustomFieldMeta[];
  dataLinkQueries: readonly DataLinkQuery[] | undefined;
  securityClasses: readonly SlimInbox[] | undefined;
  recordCategories: readonly SlimInbox[] | undefined;
  inboxes: readonly SlimInbox[] | undefined;
  /** How the user wants to see who used the document when; nothing when never chosen. */
  auditInfo: string | undefined;
  /** The locale by which dates are written. */
  localeId: string;
  formatDateTime(date: Date | string | undefined): string;
}

/** How many letters a narrow box shows; a choice has buttons, too. */
const narrowText = 22;
const narrowChoice = 13;

/** The rows of the fields panel, in the order of the entries. Some entries have none, some several. */
export function createRows(
  entries: readonly ContentFieldEntry[],
  sources: FieldSources,
): ContentFieldView[] {
  return entries
    .flatMap((entry) => {
      switch (entry.type) {
        case 'CustomField':
          return { ...createValueRow(entry.key, sources.localeId), hidden: entry.hidden };
        case 'CustomFieldById':
          return definedRow(entry.key, entry.hidden, sources) ?? [];
        case 'Package':
          return packageRows(entry.hidden, sources.document);
        default:
          return createStandardRow(entry.key, entry.hidden, sources) ?? [];
      }
    })
    .map((row) => ({ ...row, isWide: isLong(row) }));
}

/** Whether a row has several lines or boxes, or may show more than a narrow box has room for. */
function isLong(row: ContentFieldView): boolean {
  const { DateTimePicker, Folder, Textarea } = ContentFieldTags;
  const choices = (row.entities ?? []) as Partial<SlimInbox>[];
  return (
    row.tag === Textarea ||
    row.tag === Folder ||
    getFieldTags(row.type) === DateTimePicker ||
    // Nobody knows what the outside source will find.
    !!(row.typeAheadDataLinkId ?? row.dropDownDataLinkId) ||
    choices.some(({ Name = '' }) => Name.length > narrowChoice) ||
    isOfSeveralLines(row.value) ||
    (typeof row.value === 'string' && row.value.length > narrowText)
  );
}

/** A value that the document has beyond the fields of its content type. */
export function createValueRow(record: CustomFieldValue, localeId: string): ContentFieldView {
  const { Id, CustomFieldMetaId, CustomFieldName, CustomFieldFormat, ListName, TypeCode } = record;
  const isNew = isEmptyGuid(CustomFieldMetaId);
  return {
    id: Id,
    fieldName: isNew ? ContentFieldName.CustomeFieldNew : ContentFieldName.CustomField,
    label: isNew ? appStrings.value : (CustomFieldName ?? ''),
    value: getValue(record),
    hidden: false,
    tag: isNew ? ContentFieldTags.CustomFieldNew : ContentFieldTags.CustomField,
    type: TypeCode,
    format: DateUtils.GetDateFormat(CustomFieldFormat ?? '', TypeCode ?? DataType.Empty, localeId),
    listName: ListName,
  };
}

/** A field of the content type, when the document has a value for it or new ones get it. */
function definedRow(
  id: string,
  hidden: boolean,
  { document, contentType, definitions, dataLinkQueries }: FieldSources,
): ContentFieldView | undefined {
  const definition = definitions.find(({ Id }) => Id === id);
  const record = document.Version.CustomFieldValues.find((value) => value.CustomFieldMetaId === id);
  const ownField = contentType.DefaultCustomFields.find((field) => field.CustomFieldMetaID === id);
  if (!definition || !(record ?? ownField)) {
    return undefined;
  }
  const links = findDataLinks(ownField, dataLinkQueries);
  const listName = ownField?.ListName || definition.ListName;
  const isSourced = listName || links.typeAheadDataLinkId || links.dropDownDataLinkId;
  return {
    id,
    fieldName: ContentFieldName.CustomFieldById,
    label: definition.Name ?? '',
    value: record ? getValue(record) : '',
    hidden,
    tag: isSourced ? ContentFieldTags.Sourcedfield : getFieldTags(definition.Type),
    type: definition.Type,
    listName,
    ...links,
  };
}

/** The queries that feed a field, unless the leading one isn't known. */
function findDataLinks(
  field: ContentTypePackage['DefaultCustomFields'][number] | undefined,
  queries: readonly DataLinkQuery[] = [],
): Pick<ContentFieldView, 'typeAheadDataLinkId' | 'dropDownDataLinkId'> {
  const idOf = (id: string | undefined) => (id && !isEmptyGuid(id) ? id : undefined);
  const typeAheadDataLinkId = idOf(field?.TypeAheadDataLinkId);
  const dropDownDataLinkId = idOf(field?.DropDownDataLinkId);
  const leadingId = typeAheadDataLinkId ?? dropDownDataLinkId;
  return leadingId && queries.some(({ Id }) => Id === leadingId)
    ? { typeAheadDataLinkId, dropDownDataLinkId }
    : {};
}

function packageRows(hidden: boolean, { Packages }: DocumentPackage): ContentFieldView[] {
  const titles = Packages.length ? Packages.map(({ PackageTitle }) => PackageTitle ?? '') : [''];
  return titles.map((value) => ({
    fieldName: ContentFieldName.Package,
    label: appStrings.packages,
    value,
    hidden,
    isPackage: true,
  }));
}
