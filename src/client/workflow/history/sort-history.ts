/*
 * Lets users choose whether the history starts with its oldest or its newest entry, and saves that
 * as a preference. The panel is opened by openSortHistory, sets up its own buttons and preselects
 * the stored order. Saving goes through the user service; when that has answered, the
 * UpdateHistory event makes an open history load again, and the panel closes. Opening the panel
 * for the first time already stores a value.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { HistorySortOrder } from '@client/data/constants/user-preferences';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Notices } from '@client/data/notices';
import { UserService } from '@client/data/proxies/user-service';
import { ServerChange } from '@client/data/server/server-requests';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { appStrings } from '@client/strings/app-strings';

export function openSortHistory(shell: OxShellService): void {
  shell.showSlidePanel(
    SortHistory,
    new SlidePanelModel({ title: oxStrKey(appStrings.$id, 'historyAccordionSetting') }),
  );
}

/** The slide-out in which users choose the order of the history. */
@Component({
  selector: 'app-sort-history',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxBaseSlidingPanelComponent],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <app-combo-box
            textField="text"
            valueField="value"
            [labelText]="strings.sortingOrderByDateAndTime"
            [data]="orders"
            [selectedItem]="selectedValue"
            (valueChanged)="selectedValue = $any($event)"
          />
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    .content {
      padding: var(--ox-space-2);
    }
  `,
})
export class SortHistory extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected readonly strings = appStrings;
  /**
   * The values are what is stored as the preference and sent along with requests for the chat, so
   * they must stay as they are in every language. The texts are just for display.
   */
  protected readonly orders: { text: string; value: HistorySortOrder }[] = [
    { text: appStrings.oldestToNewest, value: 'Oldest To Newest' },
    { text: appStrings.newestToOldest, value: 'Newest To Oldest' },
  ];
  /**
   * Follows the combo box through valueChanged, whose type the template doesn't check. It may
   * therefore be without a value, which onSave takes care of.
   */
  protected selectedValue?: HistorySortOrder;
  private readonly events = inject(VyrEventService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly saving = new ServerChange();
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);
  private readonly userService = inject(UserService);

  /**
   * The base's defaults are spread first, so that the two names given here win over them.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'SortHistory', configKey: 'app-sort-history' };
  }

  /**
   * Sets up the buttons and the preselected order, after the base class has done its own part.
   */
  override ngOnInit(): void {
    super.ngOnInit();
    const close = () => this.shell.collapseSlidingPanel();
    this.model.onCancelHandler = close;
    this.model.buttons = [
      {
        id: 'save',
        labelText: appStrings.save,
        style: OxButtonStyle.Primary,
        // Looked up through an arrow function, so that onSave keeps its "this" when the button
        // calls it.
        oxOnClick: () => this.onSave(),
      },
      {
        id: 'cancel',
        labelText: appStrings.cancel,
        style: OxButtonStyle.Secondary,
        oxOnClick: close,
      },
    ];
    // Asks for the raw stored value, because undefined must be told apart from an order that
    // somebody chose.
    const stored = this.preferences.storedValue(userPreferences.historySortOrder.key);
    this.selectedValue = (stored ?? 'Oldest To Newest') as HistorySortOrder;
    // Nobody has chosen yet, so the order that the panel shows is stored right away.
    // HistoryService has a different fallback for the view, newest first, than for the export,
    // oldest first; a stored order takes the place of both. Cancel doesn't take this back, and no
    // event is sent, so an open history isn't loaded again by it.
    if (stored === undefined) {
      this.store(this.selectedValue).subscribe();
    }
  }

  /**
   * Stores the chosen order, or tells the user that there is none and leaves the panel open.
   */
  onSave(): void {
    const { selectedValue } = this;
    if (selectedValue) {
      // The event has to wait for the answer: History reacts to it by loading at once, with the
      // order that the preferences hold at that moment. As closing waits too, the panel and the
      // choice in it stay if saving fails.
      this.saving.run(this.store(selectedValue)).subscribe(() => {
        this.events.broadcast(ViewerEvents.UpdateHistory);
        this.shell.collapseSlidingPanel();
      });
    } else {
      this.notices.show(appStrings.valueIsInvalid);
    }
  }

  /**
   * Hands back the stream for the caller to subscribe to: onSave runs it through saving and acts
   * on the answer, while ngOnInit ignores the answer. The service takes a list, here with a single
   * entry.
   */
  private store(order: HistorySortOrder) {
    return this.userService.setPreferences([
      this.preferences.entryOf(userPreferences.historySortOrder, order),
    ]);
  }
}
