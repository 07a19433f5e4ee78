/*
 * Loads the platform's panels with sample models through the shell service and records what users
 * do in them. Nearly all events end in one list of texts, which the page prints, so a test can
 * read there what happened. The panels are loaded in the constructor; the widget list gets its
 * data from the template, and a settings button opens a dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxAccountPanelModel } from '@platform/panels/account-panel/account-panel-model';
import { OxChatChannels } from '@platform/panels/help-chat/chat-channels';
import { OxWidgetList } from '@platform/panels/widget-list';
import type { OxWidget } from '@platform/panels/widget-list';
import { createDefaultMenuBar } from '@platform/shell/menu-bar/default-menu-bar';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxView } from '@platform/views/view/view';
import { help, openTestChannel } from './help-answers';
import { TestDialog } from './shell-page';

/**
 * Shared by all instances of the page. The constructor spreads it into a new object before it adds
 * handlers, so this object itself gains none.
 */
const account: Partial<OxAccountPanelModel> = {
  userProfile: { userName: 'Anna Keller', companyName: 'Northern Paper', siteName: 'Bremen' },
  companyNameList: { data: ['Northern Paper', 'Harbour Cranes'], value: 'Northern Paper' },
  siteNameList: { data: ['Bremen', 'Hamburg'], value: 'Bremen' },
};

/**
 * The ids are the positions as texts, "0" and "1", not the order numbers within the texts.
 */
const notifications = {
  items: ['Order 11 was delivered', 'Order 12 is late'].map((text, id) => ({ id: `${id}`, text })),
  editMode: true,
};

const commands = {
  panelWidth: '400px',
  lists: [
    { category: 'Pages', items: [{ id: 'orders', text: 'Orders' }] },
    { category: 'Commands', items: [{ id: 'print', text: 'Print' }] },
  ],
};

const collaboration = { url: './assets/img/logo.svg' };

/** Shows the platform's own panels behind the menu bar, which the client has others for. */
@Component({
  selector: 'app-test-panels-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxView, OxWidgetList],
  template: `
    <ox-view [model]="{ title: 'Panels', showMenuButton: true }">
      <ox-widget-list [widgets]="widgets" (oxOnWidgetClick)="log($event.event.editBarTitle)" />
      <output data-testid="log">{{ entries.join(', ') }}</output>
    </ox-view>
  `,
})
export class TestPanelsPage {
  /**
   * Grows by one text for each event and is never emptied here, so the output shows the whole
   * sequence since the page was created.
   */
  protected readonly entries: string[] = [];
  private readonly shell = inject(OxShellService);
  /**
   * The three widgets differ in what they have: an icon class, an image, or neither of them, and
   * one lacks a description.
   */
  protected readonly widgets: OxWidget[] = [
    {
      iconClass: 'mdi mdi-format-list-bulleted-square',
      editBarTitle: 'Open orders',
      editBarDescription: 'The orders that wait for delivery',
    },
    { svgIcon: './assets/img/baseline-bar_chart-24px.svg', editBarTitle: 'Sales by month' },
    { editBarTitle: 'Notes', editBarDescription: 'What you want to remember' },
  ];

  constructor() {
    const { shell } = this;
    const { menuBar } = shell.oxMenuBarService;
    const { primary, secondary } = createDefaultMenuBar();
    // Changes the existing menu bar object instead of replacing it, so whoever holds a reference
    // to it sees the new bars.
    Object.assign(menuBar, { primary, secondary, showNotificationStatus: true });
    // Takes the text of the clicked item if there is one, and otherwise the id of the event, so
    // that events without a text leave a trace too.
    const log = ({ eventId, event }: OxComponentEventArgs) => this.log(event?.text ?? eventId);
    shell.loadUserDetails({
      ...account,
      settingsPanelModel: [
        { type: 'label', text: 'Printing' },
        { type: 'checkbox', text: 'Print on both sides', value: true },
        { type: 'button', text: 'Choose a printer', onEventHandler: () => this.openDialog() },
      ],
      oxOnLogOut: log,
      oxOnDarkMode: log,
    });
    // TypeScript doesn't check a spread object for surplus properties, so the handler may be one
    // that the declared parameter type lacks. The search below gets its handler in the same way.
    shell.loadNotificationPanel({
      ...notifications,
      ...{ oxOnClearAllNotifications: () => this.log('Cleared') },
    });
    shell.loadSearch({ ...commands, ...{ oxOnListItemClick: log } });
    shell.loadCollaborate(collaboration);
    // Replaces the function on the injected instance, so others who use this instance get the test
    // channel too. The call of inject works here because a constructor runs in an injection
    // context.
    inject(OxChatChannels).open = openTestChannel;
    shell.loadHelp({ ...help, oxOnHelpClick: log, oxOnClear: log });
  }

  private openDialog(): void {
    const model: OxSlidingPanelModel = {
      title: 'Printers',
      width: 400,
      // The handler refers to the model that contains it. That is possible because it runs after
      // the assignment, and it closes the very object that was shown.
      onCancelHandler: () => this.shell.popSlidePanel(model),
    };
    this.shell.showSlidePanel(TestDialog, model);
  }

  protected log(text: string): void {
    this.entries.push(text);
  }
}
