import type { TemplateRef } from '@angular/core';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import type { OxPanelCardModel } from '@platform/cards/panel-card-model';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { OxGridModel } from '@platform/grid/model/grid-model';

/** What the card around the grid takes from the model as it is. */
type OxCardFields = Pick<
  OxPanelCardModel,
  | 'title'
  | 'hideTitle'
  | 'animate'
  | 'expanded'
  | 'disableExpandCollapse'
  | 'hideExpandCollapse'
  | 'autoFillContainer'
  | 'autoSize'
  | 'actionData'
  | 'enableAddButton'
  | 'dropDownModel'
  | 'hideDropDown'
  | 'footer'
  | 'fullScreen'
  | 'fullScreenButtonVisible'
  | 'headerTemplate'
  | 'expandedHeaderTemplate'
  | 'stacked'
  | 'oxOnStateChange'
  | 'oxOnClickAction'
  | 'oxOnClickAdd'
  | 'oxOnClickFullScreen'
  | 'oxOnClickBack'
>;

/** Describes a grid in a card. The card adds actions of its own to `actionData`. */
export interface OxPanelCardGridModel extends OxBindableModel, OxCardFields {
  gridModel?: OxGridModel;
  /** Shown in place of the plain grid. */
  gridTemplate?: TemplateRef<unknown>;
  /** Whether the card has no frame; then it can't be folded either. */
  disablePanelCardStyle?: boolean;
  /** Whether the card has no icon that shows the filters. */
  hideFilter?: boolean;
  /** Whether filters and groupings are in sight. */
  expandedFilter?: boolean;
  hideExportSelected?: boolean;
  exportToExcelDisabled?: boolean;
  copyOptionsDisabled?: boolean;
  /** Exports all rows in place of the grid. */
  handleExport?: () => void;
  /** The columns that users choose from, in place of all. */
  getPersonalizeColumnsAction?: () => OxGridColumn[];
  /** Told of each column that the user shows or hides. */
  handlePersonalizeColumnsChange?: (column: OxGridColumn, visible: boolean) => void;
  /** The text for a number of rows. */
  onGridRecordCountTextUpdate?: (count: number) => string;
  oxOnClickFilter?: OxComponentEventHandler;
  oxOnPersonalizeColumnsPanelClose?: OxComponentEventHandler;
  oxOnPersonalizeColumnsPanelCancel?: OxComponentEventHandler;
  oxOnPersonalizeColumnsPanelSave?: OxComponentEventHandler;
  oxOnPersonalizeColumnsPanelReset?: OxComponentEventHandler;
}
