import { isEmptyGuid } from '@platform/core/utils/guid';
import { DateUtils } from '@client/data/conversions/date-utils';
import { DataType } from '@client/data/enums/search-enums';
import type { CustomFieldMeta, CustomFieldValue } from '@client/data/records/custom-field-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import { DocumentSavePackage } from '@client/data/records/save-records';
import { ContentFieldTags } from './content-field-view';
import { getFieldTags, getTypedNumber, getValue } from './field-values';

/** What is sent to save the fields: copies, so that a refused save leaves all as it was typed. */
export function createSaveRequest(
  { Document, Version, ElementData, Folders, ModifiedTicks }: DocumentPackage,
  contentTypeId: string | undefined,
  update: DocumentSavePackage,
): DocumentSavePackage {
  const request = new DocumentSavePackage({
    ...update,
    DocumentId: Document.Id,
    VersionId: Version.Id,
    ContentTypeId: contentTypeId,
    ModifiedTicks,
    ElementData,
    FolderIds: Folders.map(({ Id }) => Id ?? ''),
    // New fields without a definition are no fields yet.
    CustomFieldValues: Version.CustomFieldValues.filter(
      ({ CustomFieldMetaId }) => !isEmptyGuid(CustomFieldMetaId),
    ),
  });
  for (const value of request.CustomFieldValues) {
    if (value.TypeCode === DataType.DateTime && value.DateTimeValue) {
      value.DateTimeValue = DateUtils.convertDateToMSJSON(value.DateTimeValue);
    }
  }
  return request;
}

/**
 * The contents of the fields as a text that is the same whether the user or the server wrote them: it
 * tells whether somebody else has changed one. Fields that the server computes don't count.
 */
export function summarizeFields(
  { Document, Version, Inbox, Folders }: DocumentPackage,
  contentTypeId: string | undefined,
  definitions: readonly CustomFieldMeta[],
): string {
  const uncounted = definitions.filter(({ Formula }) => Formula).map(({ Id }) => Id);
  const values = Version.CustomFieldValues.filter(
    ({ CustomFieldMetaId: id }) => !isEmptyGuid(id) && !uncounted.includes(id),
  )
    .map((value) => [value.CustomFieldMetaId, summarizeValue(value)])
    .filter(([, text]) => text);
  const texts = [
    Version.Title,
    Version.Keywords,
    Document.SecurityClassName,
    Document.RecordCategoryName,
  ];
  return JSON.stringify([
    contentTypeId,
    Inbox.Id || '',
    Version.DueDate ? new Date(Version.DueDate).toDateString() : '',
    texts.map((text) => String(text ?? '').trim()),
    Folders.map(({ Id }) => Id).sort(),
    values.map(String).sort(),
  ]);
}

function summarizeValue(record: CustomFieldValue): string {
  const value = getValue(record) ?? '';
  switch (value === '' ? undefined : getFieldTags(record.TypeCode)) {
    case ContentFieldTags.IntegerField:
    case ContentFieldTags.DecimalField:
      return String(Number(getTypedNumber(record)));
    case ContentFieldTags.DatePicker:
      return (value as Date).toDateString();
    case ContentFieldTags.DateTimePicker:
      return (value as Date).toISOString().slice(0, 19);
    default:
      return String(value).trim();
  }
}
