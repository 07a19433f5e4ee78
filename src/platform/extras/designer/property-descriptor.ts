import type { Observable } from 'rxjs';
import type { OxCancelObject } from '@platform/core/activities/cancel-object';
import type { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import type { OxPromise } from '@platform/core/utils/streams';
import type { OxRowRule } from '@platform/data/rules/row-rule';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataTable } from '@platform/data/tables/data-table';

/** What a combo box of the designer offers, asked for when the sheet is shown. */
export interface OxPropertyCombo {
  textField: string;
  valueField: string;
  /** Whether users may enter what the list doesn't offer. */
  allowCustom: boolean;
  dataSource: Observable<object[]>;
}

/** One entry of a property sheet. */
export interface OxPropertyDescriptor {
  /**
   * How the property is edited. A descriptor stands for a property that holds an object with a sheet
   * of its own; a list with one descriptor for a property that holds a list of such objects.
   */
  editorType: OxPropertyEditorType | OxComponentDescriptor | [OxComponentDescriptor];
  labelText?: string;
  /** The group of the sheet; nested sheets have none. */
  category?: string;
  tooltip?: string;
  required?: boolean;
  /** The values that an `auto` editor offers, as a list or as an enumeration. */
  data?: readonly string[];
  enum?: object;
  fillCombo?: () => Observable<OxPropertyCombo>;
  hidden?: boolean;
  defaultValue?: unknown;
  /** Whether a check box also knows "unset". */
  threeState?: boolean;
  /** What the designer does when a `button` is pressed. */
  userData?: { action: string };
  /** The icon classes of a `button`. */
  icon?: string;
}

/** The entries of a sheet by the names of the properties, in the order in which they are shown. */
export type OxPropertyModel = Record<string, OxPropertyDescriptor>;

/** A change in a property sheet. Hooks may write other properties through the table and the row. */
export interface OxPropertyChange {
  column: string;
  value: unknown;
  dataTable: OxDataTable;
  row: OxDataRow | number;
}

export interface OxPropertyValidation {
  isValid: boolean;
  /** What is wrong, by the names of the properties. */
  invalidProperties?: Record<string, unknown>;
}

/** What the designer calls while a component is edited. */
export interface OxPropertyHooks {
  validate?(args?: unknown): OxPropertyValidation | undefined;
  /** Answers true to refuse the change. */
  propertyChanging?(change: OxPropertyChange): OxPromise<boolean | OxCancelObject>;
  propertyChanged?(change: OxPropertyChange): Observable<OxPropertyChange>;
  getDefaultModel?(): object;
  initialize?(args?: unknown): void;
}

/** Tells the designer a descriptor with extensions from a plain one, which has no such type. */
export enum OxPropertyType {
  OxExtendedPropertyBag = 'OxExtendedPropertyBag',
}

/** What a component can be told, and what holds between its properties. */
export interface OxComponentDescriptor extends OxPropertyHooks {
  readonly propertyType?: OxPropertyType;
  readonly propertyModel: OxPropertyModel;
  /** The rules of the sheet, whose columns are the properties. */
  readonly rowRules?: OxRowRule[];
  /** The property that tells the elements of a list apart. */
  readonly arrayIndexer?: string;
  finalize?(): void;
}

/** Where in the application a component is designed. */
export interface OxDesignContext {
  view?: unknown;
  page?: unknown;
  [key: string]: unknown;
}

/** Adds entries, rules and hooks to the descriptors of other components. */
export interface OxPropertyExtension extends OxPropertyHooks {
  id: string;
  /** The keys of the extended components; an empty list for all. */
  extends: string[];
  /** Decides by the context instead. */
  extend?(context: OxDesignContext, key: string | undefined): boolean;
  propertyModel?: OxPropertyModel;
  rowRules?: OxRowRule[];
}
