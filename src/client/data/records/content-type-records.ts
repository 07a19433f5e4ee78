import type { RelateOnOption } from '@client/data/enums/document-enums';
import type { SecurityPermission } from '@client/data/enums/entity-enums';
import { DefaultCustomField } from '@client/data/records/custom-field-records';
import {
  date,
  flag,
  id,
  listOf,
  nested,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';
import { Permission } from '@client/data/records/shared-records';

export class ContentTypeDefaultField extends extend(DefaultCustomField, {
  ContentTypeID: id,
}) {}

export class RelatedCustomField extends record({
  RelatedCustomFieldId: id,
}) {}

export class ContentTypeFieldGroup extends record({
  ContentTypeID: id,
  CustomFieldGroupId: id,
}) {}

export class RenderOptions extends record({
  JobId: id,
  NoRendering: flag,
  PdfDetectImage: flag,
  PdfDefaultResolution: whole,
  PdfDefaultBitDepth: whole,
  PdfRenderAnnotations: flag,
  PdfPasswords: value,
  XlIgnorePrintArea: flag,
  XlOrientation: value,
  XlZoom: value,
  XlFitToPagesTall: value,
  XlFitToPagesWide: value,
}) {}

export class ContentType extends record({
  Permissions: plain<SecurityPermission>(),
  Id: id,
  Name: text,
  CreatedBy: value,
  CreatedOn: date,
  SecurityClassId: id,
  DefaultSecurityClassId: id,
  DefaultInboxId: id,
  DefaultFolderId: id,
  DefaultFolderName: text,
  DefaultWorkflowId: id,
  DefaultRecordCategoryId: id,
  RelateOn: plain<RelateOnOption>(),
  SyncActionId: id,
  HideUnnecessaryPanels: flag,
  ScanSettings: valuesOf<unknown>(),
  OverrideAutoViewPref: flag,
  AutoViewImport: value,
  RelateOnCustomQuery: value,
  EnableCustomVersioning: flag,
  RenderOptionsObject: nested(RenderOptions),
  SyncActionPreference: value,
  /** Which fields the viewer shows, and in which order: a JSON text. */
  DisplayMask: text,
  EffectivePermissions: plain<SecurityPermission>(),
}) {}

export class ContentTypePackage extends extend(ContentType, {
  DefaultCustomFields: listOf(ContentTypeDefaultField),
  RelatedCustomFields: listOf(RelatedCustomField),
  UserPermissions: listOf(Permission),
  RolePermissions: listOf(Permission),
  DefaultCustomFieldGroups: listOf(ContentTypeFieldGroup),
}) {}
