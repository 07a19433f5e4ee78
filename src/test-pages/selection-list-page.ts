/*
 * Shows three selection lists, one with switches, one in dual mode and one as a panel, each from a
 * constant model whose items come from the same helper. The page handles no events itself.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { OxSelectionListUiMode } from '@platform/components/selection-list/selection-list-model';
import type { OxSelectionListModel } from '@platform/components/selection-list/selection-list-model';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';

/**
 * Ids are positions from 0, so they are unique within one list but repeat between lists. The flag
 * applies to all items of the call.
 */
function itemsOf(texts: string[], selected = false) {
  return texts.map((text, id) => ({ id, text, selected }));
}

/** Selection lists in their different shapes. */
@Component({
  selector: 'app-test-selection-list-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxSelectionList],
  template: `
    <div class="ox-view-content" style="display: grid; gap: 16px; padding: 16px">
      <ox-selection-list id="columns" labelText="Columns" [model]="columns" />
      <ox-selection-list labelText="Available" [model]="dual" />
      <ox-selection-list [model]="panel" />
    </div>
  `,
})
export class TestSelectionListPage {
  /**
   * All three columns start selected; the other lists start with nothing selected.
   */
  protected readonly columns: OxSelectionListModel = {
    uiMode: OxSelectionListUiMode.Switch,
    items: itemsOf(['Number', 'Date', 'Customer'], true),
  };
  protected readonly dual: OxSelectionListModel = {
    mode: IOxSelectionListMode.Dual,
    targetLabelText: 'Chosen',
    items: itemsOf(['Street', 'City']),
  };
  /**
   * Has three items against a limit of 2, so the limit comes into play.
   */
  protected readonly panel: OxSelectionListModel = {
    mode: IOxSelectionListMode.Panel,
    header: 'Recent searches',
    enableEdit: true,
    limit: 2,
    items: itemsOf(['Invoices', 'Orders', 'Letters']),
  };
}
