import type { TemplateRef } from '@angular/core';
import type { OxTextAlign, OxTextStyle } from '@platform/core/enums/control-enums';
import type { OxOptionList } from '@platform/kit/list/option-list';
import type { OxComponentEventHandler } from '../base/component-model';
import type { OxFrameModel } from '../field-frame/field-frame';
import type { ChoiceEntries } from './choice-entries';

/** A template that draws an entry, which is its `$implicit` value. */
export type OxEntryTemplate = TemplateRef<{ $implicit: unknown }>;

/** One column of a list whose entries show several fields. */
export interface OxDropdownColumn {
  field: string;
  /** The text of the header row; the field's name without it. */
  caption?: string;
  /** In pixels. Stacked cells have the whole line. */
  width?: number;
  align?: OxTextAlign;
  textStyle?: OxTextStyle;
}

export interface OxPopupSettings {
  popupClass?: string;
  width?: number | string;
}

/** The model of a control that offers a list to choose from. */
export interface OxChoiceModel extends OxFrameModel {
  /** Texts, numbers or records. */
  data?: readonly unknown[];
  /** Stands first in the list of a drop-down, for no choice. */
  defaultItem?: unknown;
  /** The field of a record that is shown. */
  textField?: string;
  /** The field of a record that is the value. */
  valueField?: string;
  /** Whether the value is the entry's value field; otherwise it is the whole entry. */
  valuePrimitive?: boolean;
  /** Whether typed text is reported, for the screen to shorten the list. */
  filterable?: boolean;
  loading?: boolean;
  /** Neither has an effect; applications have them in their models. */
  allowNullValue?: boolean;
  allowUndefinedValue?: boolean;
  popupSettings?: OxPopupSettings;
  /** Whether the entries' texts are string ids. */
  translate?: boolean;
  onItemDisable?(entry: unknown, index: number): boolean;
  /** Whether a typed text that is no entry may be the value; drop-downs take none. */
  allowCustom?: boolean;
  /** A column, or view and column, that receives the text of the chosen entry. */
  oxBindingTextColumn?: string;
  itemTemplateRef?: OxEntryTemplate;
  headerTemplateRef?: OxEntryTemplate;
  footerTemplateRef?: OxEntryTemplate;
  columns?: OxDropdownColumn[];
  /** Whether a list with columns has a header row. */
  header?: boolean;
  /** Stands in the header row instead of the captions. */
  headerTitle?: string;
  divider?: boolean;
  /** Whether the cells of an entry are stacked. */
  verticalColumns?: boolean;
  oxOnOpen?: OxComponentEventHandler;
  oxOnClose?: OxComponentEventHandler;
  oxOnFilterChange?: OxComponentEventHandler;
  oxOnSelectionChange?: OxComponentEventHandler;
}

/** What the popup of a drop-down or combo box asks of its control. */
export interface OxChoiceControl {
  /** The list while the popup shows it. */
  options?: OxOptionList;
  readonly model: OxChoiceModel;
  readonly labelText: string;
  readonly listId: string;
  readonly entries: ChoiceEntries;
  readonly headerEntry?: Record<string, unknown>;
  /** The entry that the keyboard stands on when the list opens or changes, -1 for none. */
  readonly findStart: () => number;
  /** Whether the list follows a text that is being typed. */
  readonly isTyping?: boolean;
  readonly itemTemplate?: OxEntryTemplate;
  readonly headerTemplate?: OxEntryTemplate;
  readonly footerTemplate?: OxEntryTemplate;
  /** Stands in place of an empty list. */
  readonly noDataTemplate?: OxEntryTemplate;
  readonly isChosen: (entry: unknown) => boolean;
  chooseAt(index: number): void;
  /** The width of a column's cells, as CSS. */
  columnWidth(column: OxDropdownColumn): string;
  getString(id: string | undefined): string;
}
