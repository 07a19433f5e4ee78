/*
 * Describes form templates, their building blocks and sets of templates as field tables, from
 * which record() generates the constructors. Two package records gather the pieces: the template
 * or set is nested, while its pieces lie in flat lists and refer to each other by id. The tables
 * are evaluated when the module loads, so a record must be declared above the package that names
 * it.
 */
import type { SecurityPermission } from '@client/data/enums/entity-enums';
import {
  decimal,
  flag,
  id,
  keyValues,
  listOf,
  nested,
  plain,
  text,
  value,
  whole,
} from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';

export class FormTemplate extends record({
  Id: id,
  Name: text,
  Description: text,
  Category: text,
  PageSize: value,
  DefaultContentTypeId: id,
  SecurityClassId: id,
  Properties: value,
  SnapToGridSize: whole,
  ThumbnailId: id,
  Attributes: value,
  CSSLayout: text,
  Javascript: text,
  TextProperties: value,
  ServerData: value,
  EffectivePermissions: plain<SecurityPermission>(),
  EffectiveContentTypePermissions: plain<SecurityPermission>(),
}) {}

export class FormPart extends record({
  Id: id,
  FormId: id,
  Sequence: whole,
  ResetsApprovals: flag,
  BookmarkLabel: text,
}) {}

/**
 * Belongs to a part only through FormPartId, as parts hold no list of elements. Label, Formula and
 * the other text fields turn a parsed date back into text; Value and the attribute fields stay as
 * they were parsed.
 */
export class FormElement extends record({
  Id: id,
  FormPartId: id,
  Tag: text,
  ContainerAttributes: value,
  Attributes: value,
  Top: decimal,
  Left: decimal,
  Height: decimal,
  Width: decimal,
  BackingStoreId: id,
  Value: value,
  Properties: value,
  Label: text,
  LabelAttributes: value,
  Formula: text,
  Markup: text,
  SyncValue: value,
}) {}

export class FormElementGroup extends record({
  Id: id,
  FormPartId: id,
  CustomFieldGroupId: id,
  RepeatDirection: value,
  OffsetX: decimal,
  OffsetY: decimal,
  MinCount: whole,
  MaxCount: whole,
  MaxPerPage: whole,
  SortById: id,
}) {}

/**
 * Joins one group to one element and has no id of its own; the pair of ids is all it carries.
 */
export class FormElementGroupMember extends record({
  FormElementGroupId: id,
  FormElementId: id,
}) {}

export class FormulaElement extends record({
  Id: id,
  TargetId: id,
  FormElementId: id,
}) {}

export class FormElementCondition extends record({
  Id: id,
  FormElementId: id,
  Action: value,
  Condition: text,
}) {}

export class FormTemplateField extends record({
  Id: id,
  FormTemplateId: id,
  FieldId: id,
  Options: value,
}) {}

/**
 * Template is a record even when the answer holds none, so test Template.Id rather than Template.
 * Missing lists become empty arrays.
 */
export class FormTemplatePackage extends record({
  Template: nested(FormTemplate),
  Parts: listOf(FormPart),
  Elements: listOf(FormElement),
  ElementGroups: listOf(FormElementGroup),
  ElementGroupMembers: listOf(FormElementGroupMember),
  FormulaElements: listOf(FormulaElement),
  ElementConditions: listOf(FormElementCondition),
  Fields: listOf(FormTemplateField),
  ElementConditionDependencies: keyValues,
}) {}

export class SlimFormTemplate extends record({
  FormTemplateId: id,
  Name: text,
  Description: text,
  Category: text,
  ThumbnailId: id,
  EffectivePermissions: plain<SecurityPermission>(),
  EffectiveContentTypePermissions: plain<SecurityPermission>(),
  Properties: value,
}) {
  /**
   * Found through the instance's constructor by isSlimRecord, so it has to be static; subclasses
   * inherit it.
   */
  static readonly isSlim = true;
}

export class FormSetTemplate extends record({
  Id: id,
  Name: text,
  Description: text,
  SecurityClassId: id,
  EffectivePermissions: plain<SecurityPermission>(),
}) {}

/**
 * Names its set and its form template by id only; the template itself is not part of the set's
 * package.
 */
export class FormSetTemplateSlot extends record({
  Id: id,
  FormSetTemplateId: id,
  FormTemplateId: id,
  Sequence: whole,
  Condition: text,
  ProcessCondition: text,
}) {}

export class FormSetTemplatePackage extends record({
  FormSetTemplate: nested(FormSetTemplate),
  FormSetTemplateSlots: listOf(FormSetTemplateSlot),
}) {}
