import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { OxCheckBox } from '../check-box/check-box';
import { OxContextMenu } from '../menu/context-menu';
import type { OxSelectionList } from './selection-list';
import { OxSelectionListUiMode } from './selection-list-model';
import type { OxSelectionListItem, OxSelectionListModel } from './selection-list-model';
import { selectionListStrings } from './selection-list-strings';

/** The panel layout of a selection list: titled rows to open, edit and delete. */
@Component({
  selector: 'ox-selection-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxCheckBox, OxContextMenu, OxFocusKeeper],
  templateUrl: './selection-panel.html',
  styleUrl: './selection-panel.scss',
})
export class OxSelectionPanel implements DoCheck {
  @Input({ required: true }) list!: OxSelectionList;

  /** Whether the rows offer to edit or delete their items. */
  protected editMode = false;
  /** Whether all items are shown, and a link back to the limit. */
  protected showLessLink = false;
  protected readonly strings = selectionListStrings;

  ngDoCheck(): void {
    // A list that was emptied has nothing left to edit; new items come as they did at first.
    this.editMode &&= !!(this.model.enableEdit && this.model.items?.length);
  }

  protected get model(): OxSelectionListModel {
    return this.list.model;
  }

  protected get hasCheckBoxes(): boolean {
    return this.model.uiMode === OxSelectionListUiMode.Checkbox;
  }

  protected get isLimited(): boolean {
    const { items = [], limit = -1 } = this.model;
    return limit >= 0 && limit < items.length;
  }

  protected get shownItems(): OxSelectionListItem[] {
    const { items = [], limit } = this.model;
    return this.isLimited && !this.showLessLink ? items.slice(0, limit) : items;
  }

  protected toggleEditMode(): void {
    this.editMode = !this.editMode;
    this.list.oxEventHandler('oxOnEditClick', this.editMode);
  }

  protected panelItemClick(event: Event, item: OxSelectionListItem): void {
    // The second press of a double click is no click of its own.
    const isRepeated = (event as MouseEvent).detail > 1;
    const isOnControl = (event.target as Element).closest('button, .ox-check-control');
    if (isRepeated || isOnControl || this.list.preventIfViewLockInProgress('oxOnClick', event)) {
      return;
    }
    if (this.hasCheckBoxes) {
      this.list.toggle(item, item.toggleDisabled, event);
    }
    this.list.oxEventHandler('oxOnListItemClick', item);
  }

  protected onPanelListItemKeyDown(event: Event, item: OxSelectionListItem): void {
    event.preventDefault();
    this.panelItemClick(event, item);
  }
}
