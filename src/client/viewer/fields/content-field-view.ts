import type { OxSelectionListModel } from '@platform/components/selection-list/selection-list-model';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import type { DataType } from '@client/data/enums/search-enums';
import type { CustomFieldMeta, CustomFieldValue } from '@client/data/records/custom-field-records';
import type { FieldLookup } from './field-lookup';

/** Which part of the document a row writes. */
export enum ContentFieldName {
  CustomFieldById = 'customfieldbyid',
  CustomField = 'customfield',
  CustomeFieldNew = 'customfieldnew',
  Title = 'title',
  Keywords = 'keywords',
  Created = 'created',
  Modified = 'modified',
  Accessed = 'accessed',
  DueDate = 'duedate',
  SecurityClass = 'securityclass',
  RecordCategory = 'recordcategory',
  Inbox = 'inbox',
  Folder = 'folder',
  Package = 'package',
}

/** The kinds of editors; a row without one has a text box. */
export enum ContentFieldTags {
  Sourcedfield = 'sourcedfield',
  Select = 'select',
  Inbox = 'inbox',
  DatePicker = 'datepicker',
  DateTimePicker = 'datetimepicker',
  Label = 'label',
  Textarea = 'textarea',
  Folder = 'folder',
  CustomField = 'CustomField',
  CustomFieldNew = 'CustomFieldNew',
  IntegerField = 'Integer-Field',
  DecimalField = 'Decimal-Field',
  BooleanField = 'BooleanField',
}

/** One field in the order in which the document's fields are shown. */
export type ContentFieldEntry = { hidden: boolean } & (
  | { type: 'CustomFieldById' | 'Folder' | 'Package' | 'Field'; key: string }
  | { type: 'CustomField'; key: CustomFieldValue }
);

/** A row of the fields panel. The user's edits change it in place. */
export interface ContentFieldView {
  /** The id of the field's definition, or of the value that the row stands for. */
  id?: string;
  fieldName: ContentFieldName;
  label: string;
  /** What the editor shows. A text that its type refuses stays here and goes no further. */
  value?: unknown;
  hidden: boolean;
  /** Whether no other field stands beside it. That stays, so that nothing moves while somebody types. */
  isWide?: boolean;
  tag?: ContentFieldTags;
  type?: DataType;
  /** How a date is written; the editor's own way without it. */
  format?: string;
  /** The custom list that the value is chosen from. */
  listName?: string;
  /** What there is to choose from: texts, or records with an `Id` and a `Name`. */
  entities?: unknown[];
  /** The fields that a new value can belong to. */
  definitions?: readonly CustomFieldMeta[];
  /** Whether the row names a package, which can't be changed here. */
  isPackage?: boolean;
  folderSelectionModel?: OxSelectionListModel;
  /** What a data-link query has found. */
  sourcedFieldModel?: OxComboBoxModel;
  /** Whether that is only what fits a text. */
  isNarrowed?: boolean;
  /** Runs the query. */
  lookup?: FieldLookup;
  /** The query that finds values by what is typed. */
  typeAheadDataLinkId?: string;
  /** The query that lists the values. */
  dropDownDataLinkId?: string;
  /** Why what was typed is refused. */
  validationErrorMsg?: string;
}
