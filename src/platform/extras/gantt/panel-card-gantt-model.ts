import type { OxPanelCardModel } from '@platform/cards/panel-card-model';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type { OxGanttModel } from './gantt-model';

/** What the card around the gantt takes from the model as it is. */
type OxCardFields = Pick<
  OxPanelCardModel,
  | 'title'
  | 'expanded'
  | 'autoFillContainer'
  | 'disableExpandCollapse'
  | 'actionData'
  | 'expandedHeaderTemplate'
  | 'enableFullView'
>;

/** Describes a gantt in a card. The card adds an action for printing to `actionData`. */
export interface OxPanelCardGanttModel extends OxBindableModel, OxCardFields {
  ganttModel: OxGanttModel;
  exportToPDFDisabled?: boolean;
}
