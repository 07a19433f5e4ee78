import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxNavDataItem } from '../navigation-model';

/** One step of the way to the current page: the first page, another page above it, or a record. */
export interface OxCrumbItem {
  /** "0" for the first page, the node's index for another page, the row's index for a record. */
  id: string;
  /** Records have none. */
  pageId?: string;
  /** A text, or the string id of one. */
  title: string;
  reqItem: {
    /** Whether the step is a record. */
    isData: boolean;
    /** The step before this one. */
    parentItem?: OxCrumbItem;
  };
  /** The node of the page, or of the page that shows the record. */
  navData: OxNavDataItem;
  oxBinding?: string;
  /** Whether there is anything to choose here. */
  hasDropDownItems: boolean;
  /** Filled when the list is opened. */
  dropDownItems?: OxCrumbDropDownItem[];
  /** Where a click leads instead of to the step's page. */
  routerLink?: string;
}

/** An entry of the list behind a step: a page or a record. */
export interface OxCrumbDropDownItem {
  id: string | number;
  description: string;
  active: boolean;
  /** The node of the page, or of the page that shows the record. */
  navData: OxNavDataItem;
  isBindingData?: boolean;
  parentCrumbItem?: OxCrumbItem;
  /** The view that lists the record. */
  dataView?: OxDataView;
  dataRow?: OxDataRow;
}
