/*
 * Shows notifications in one selection list, lets the user delete them one by one or all together,
 * and reports when none are left. The items live in the model, while the component itself tracks
 * whether the list is being edited, a flag set from the list's edit event. That flag reveals the
 * footer button that clears everything. Both ways of removing entries meet in endWithoutItems,
 * which ends editing and broadcasts the status once the array is empty.
 */
import { ChangeDetectionStrategy, Component, ViewEncapsulation } from '@angular/core';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { OxButton } from '@platform/components/button/button';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';
import {
  IOxSelectionListMode,
  OxButtonSize,
  OxButtonStyle,
} from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { shellNotificationPanelStrings } from '@platform/core/strings/shell-panel-strings';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';

/**
 * Here editMode is the permission to edit, whereas the component's field of the same name tells
 * whether editing is under way. Editing is offered only with the permission and at least one item.
 */
export interface OxNotificationPanelModel {
  items: OxSelectionListItem[];
  /** How many notifications are shown before the user asks for more. */
  limit?: number;
  /** Whether the user may delete notifications. */
  editMode?: boolean;
  oxOnListItemClick?: OxComponentEventHandler;
  /**
   * Called when the items are already gone, with the click on the button as its argument.
   */
  oxOnClearAllNotifications?: OxComponentEventHandler;
}

interface OxShellNotificationPanelModel extends OxBasePanelModel {
  notificationModel: OxNotificationPanelModel;
}

/** Lists the user's notifications. */
@Component({
  selector: 'ox-shell-notification-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxButton, OxSelectionList, OxShellPanelContent, OxShellPanelFooter, OxShellPanelHeader],
  template: `
    <div
      #oxComponentTopElement
      class="ox-component-top-element ox-shell-panel ox-shell-notification-panel"
    >
      <ox-shell-panel-header />
      <ox-shell-panel-content>
        <div class="ox-panel-list-container">
          <ox-selection-list
            [items]="notifications.items"
            [mode]="panelMode"
            [header]="strings.notificationTitle"
            [limit]="notifications.limit"
            [enableEdit]="notifications.editMode && notifications.items.length > 0"
            (oxOnEditClick)="editMode = $event.event"
            (oxOnDeleteItem)="endWithoutItems()"
            (oxOnListItemClick)="notifications.oxOnListItemClick?.($event)"
          />
        </div>
      </ox-shell-panel-content>
      <ox-shell-panel-footer>
        @if (editMode) {
          <div class="ox-panel-buttons">
            <ox-button
              [labelText]="strings.clearAll"
              [block]="true"
              [buttonStyle]="OxButtonStyle.Outline"
              [size]="OxButtonSize.Medium"
              (oxOnClick)="clearAll($event)"
            />
          </div>
        }
      </ox-shell-panel-footer>
    </div>
  `,
})
export class OxShellNotificationPanel extends OxBasePanel<OxShellNotificationPanelModel> {
  /** Whether the list is being edited. */
  protected editMode = false;
  /**
   * Templates see only members of the component, so the enums are exposed as fields.
   */
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly panelMode = IOxSelectionListMode.Panel;
  protected readonly strings = shellNotificationPanelStrings;

  /**
   * The empty notificationModel lets the template read items.length before an application supplies
   * notifications.
   */
  override getDefaultModel(): Partial<OxShellNotificationPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellNotificationPanel',
      configKey: 'ox-shell-notification-panel',
      notificationModel: { items: [] },
    };
  }

  protected get notifications(): OxNotificationPanelModel {
    return this.model.notificationModel;
  }

  protected clearAll(click: OxComponentEventArgs): void {
    // Assigns a new array instead of emptying the old one, so an array that the application still
    // holds keeps its entries.
    this.notifications.items = [];
    this.endWithoutItems();
    this.notifications.oxOnClearAllNotifications?.(click);
  }

  /** Without notifications there is nothing to edit, nor to tell of on the menu bar. */
  protected endWithoutItems(): void {
    // Single deletions end up here too, so the count decides: with two items, deleting one leaves
    // a length of 1 and editing goes on; deleting the other leaves 0 and ends it. This relies on
    // the deleted entry having left the model's array when the event arrives.
    if (!this.notifications.items.length) {
      this.editMode = false;
      this.oxComponentShared.oxEvents.broadcast(OxEvents.OxNotificationPanelStatus, false);
    }
  }
}
