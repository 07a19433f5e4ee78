import type { DataType } from '@client/data/enums/search-enums';
import {
  date,
  exact,
  flag,
  id,
  listOf,
  nested,
  plain,
  text,
  unconvertedDate,
  value,
  whole,
} from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';

/** A field's default for new documents of a type. */
export class DefaultCustomField extends record({
  CustomFieldMetaID: id,
  DefaultValue: value,
  ListName: text,
  TypeAheadDataLinkId: id,
  DropDownDataLinkId: id,
}) {}

/** The value of one field of a version or package. */
export class CustomFieldValue extends record({
  Id: id,
  CustomFieldMetaId: id,
  DocumentVersionId: id,
  PackageId: id,
  BoolValue: flag,
  IntValue: whole,
  DateTimeValue: date,
  LongValue: exact,
  DecimalValue: exact,
  BigDecimalValue: exact,
  StringValue: text,
  /** Travels in the form that it holds. */
  DateValue: unconvertedDate,
  CustomFieldGroupTemplateId: id,
  SetId: id,
  ParentId: id,
  FormSetId: id,
  CustomFieldGroupId: id,
  CustomFieldGroupOrder: whole,
  CustomFieldGroupName: text,
  CustomFieldName: text,
  CustomFieldFormat: text,
  /** Tells which of the value fields holds the value. */
  TypeCode: plain<DataType>(),
  ListName: text,
  DisplayValue: text,
  /** Not always a text, but goes back as it came. */
  JSValue: text,
}) {}

/** Binds a field value to a form element. */
export class CustomFieldValueFormElement extends record({
  Id: id,
  CustomFieldValueId: id,
  DocumentVersionId: id,
  FormElementId: id,
}) {}

/** The definition of a custom field. */
export class CustomFieldMeta extends record({
  Id: id,
  Name: text,
  Type: plain<DataType>(),
  ListName: text,
  DisplayFormat: text,
  RegExRequirement: text,
  RegExFailureMessage: text,
  NonIndexed: flag,
  Formula: text,
}) {}

export class FormulaField extends record({
  Id: id,
  CustomFieldMetaId: id,
  TargetFieldMetaId: id,
}) {}

export class CustomFieldPackage extends record({
  CustomFieldMeta: nested(CustomFieldMeta),
  FormulaFields: listOf(FormulaField),
}) {}

export class CustomFieldGroup extends record({
  Id: id,
  Name: text,
  Settings: value,
}) {}

export class CustomFieldGroupTemplate extends record({
  Id: id,
  CustomFieldGroupId: id,
  CustomFieldMetaId: id,
  Order: whole,
  Settings: value,
}) {}

export class DefaultSubgroup extends record({
  CustomFieldGroupId: id,
  SubgroupId: id,
  Order: whole,
  Settings: value,
}) {}

export class CustomFieldGroupPackage extends record({
  CustomFieldGroup: nested(CustomFieldGroup),
  CustomFieldGroupTemplates: listOf(CustomFieldGroupTemplate),
  DefaultSubgroups: listOf(DefaultSubgroup),
}) {}

/** A field that searches and result columns can name. */
export class DatabaseField extends record({
  Id: id,
  DisplayName: text,
  ActualName: text,
  SystemField: flag,
  EntityList: value,
  Type: text,
  NonIndexed: flag,
}) {}
