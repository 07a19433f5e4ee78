import { CustomFieldValue } from '@client/data/records/custom-field-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import type { DocumentSavePackage } from '@client/data/records/save-records';
import type { SlimInbox } from '@client/data/records/shared-records';
import { setInbox } from './container-changes';
import { ContentFieldName } from './content-field-view';
import type { ContentFieldView } from './content-field-view';
import { setValue } from './field-values';

/**
 * Writes what a row's editor gives into the document, and into the update that will be sent. Choices
 * of a security class, record category or inbox come as their records.
 */
export function changeField(
  row: ContentFieldView,
  value: unknown,
  document: DocumentPackage,
  update: DocumentSavePackage,
): void {
  const { Document, Version } = document;
  switch (row.fieldName) {
    case ContentFieldName.CustomField:
    case ContentFieldName.CustomFieldById:
    case ContentFieldName.CustomeFieldNew:
      setValue(findValue(row, Version.CustomFieldValues) ?? addValue(row, document), value);
      break;
    case ContentFieldName.Title:
      Version.Title = update.Title = value as string;
      break;
    case ContentFieldName.Keywords:
      Version.Keywords = update.Keywords = value as string;
      break;
    case ContentFieldName.DueDate:
      Version.DueDate = update.DueDate = row.value as Date;
      break;
    case ContentFieldName.SecurityClass: {
      const { Id, Name } = value as SlimInbox;
      Document.SecurityClassId = update.SecurityClassId = Id;
      Document.SecurityClassName = update.SecurityClassName = Name;
      break;
    }
    case ContentFieldName.RecordCategory: {
      const { Id, Name } = value as SlimInbox;
      Document.RecordCategoryId = update.RecordCategoryId = Id;
      Document.RecordCategoryName = update.RecordCategoryName = Name;
      break;
    }
    case ContentFieldName.Inbox:
      setInbox(value as SlimInbox, document, update);
  }
}

/** The record that holds the value of a custom field's row. */
export function findValue(
  { id, fieldName }: ContentFieldView,
  values: readonly CustomFieldValue[],
): CustomFieldValue | undefined {
  const isDefined = fieldName === ContentFieldName.CustomFieldById;
  return values.find((value) => id && (isDefined ? value.CustomFieldMetaId : value.Id) === id);
}

/**
 * The first value of a field; the server knows it by the id of the field's definition. Name and list are
 * for its row under a content type that lacks the field.
 */
function addValue(
  { id, label, listName, type }: ContentFieldView,
  { Version }: DocumentPackage,
): CustomFieldValue {
  const value = new CustomFieldValue({
    Id: id,
    CustomFieldMetaId: id,
    CustomFieldName: label,
    ListName: listName,
    TypeCode: type,
  });
  Version.CustomFieldValues.push(value);
  return value;
}
