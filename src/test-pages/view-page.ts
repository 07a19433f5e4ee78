/*
 * Builds an invoice screen from a single view model and writes what the user does with it into a
 * visible list, where a test can read it. Tabs and cards report through template events, the
 * actions through their onAction callbacks, and dropped files through a handler at the activity
 * service. Nearly all of these end in the same log method, whose entries the output element joins.
 * The constructor supplies the one row that the hero bar's bindings read.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxPanelCard } from '@platform/cards/panel-card';
import {
  OxPanelCardBody,
  OxPanelCardBodyDirective,
  OxPanelCardExtension,
} from '@platform/cards/panel-card-templates';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxButtonStyle, OxOrientation } from '@platform/core/enums/control-enums';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import { OxTabStripTab } from '@platform/views/tab-strip/tab-strip-tab';
import { OxView } from '@platform/views/view/view';

/** A screen with a title, actions, tabs and cards, longer than any window. */
@Component({
  selector: 'app-test-view-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    OxPanelCard,
    OxPanelCardBody,
    OxPanelCardBodyDirective,
    OxPanelCardExtension,
    OxTabStrip,
    OxTabStripTab,
    OxTextBox,
    OxView,
  ],
  template: `
    <ox-view [model]="view">
      <ox-tab-strip
        [animate]="true"
        [dragDisabled]="false"
        (tabSelect)="log('tab ' + $event.title)"
      >
        <ox-tab-strip-tab title="Details">
          <ox-panel-card
            title="Invoice"
            [expanded]="true"
            [animate]="true"
            [enableFullView]="true"
            (oxOnStateChange)="log('card ' + $event.model.expanded)"
          >
            <ox-panel-card-body>
              <ox-text-box labelText="Number" value="2026-00317" />
              <ox-text-box labelText="Supplier" value="Northern Paper" />
            </ox-panel-card-body>
            <ox-panel-card-extension>
              <ox-text-box labelText="Note" />
            </ox-panel-card-extension>
          </ox-panel-card>
          @for (number of numbers; track number) {
            <ox-panel-card
              [title]="'Line ' + number"
              [animate]="true"
              [actionData]="lineActions"
              style="margin-top: 8px"
            >
              <ng-template oxPanelCardBodyDirective>Paper, 500 sheets, A4, white</ng-template>
            </ox-panel-card>
          }
        </ox-tab-strip-tab>
        <ox-tab-strip-tab title="Related documents">Two documents</ox-tab-strip-tab>
        <ox-tab-strip-tab title="Audit trail">Nothing yet</ox-tab-strip-tab>
      </ox-tab-strip>
      <output>{{ entries.join(', ') }}</output>
    </ox-view>
  `,
})
export class TestViewPage {
  /**
   * The numbers 1 to 24, one card for each. They give the screen its length, so fewer of them
   * could leave nothing to scroll.
   */
  protected readonly numbers = Array.from({ length: 24 }, (_, index) => index + 1);
  /**
   * The array is filled in place and never replaced. The template joins it anew whenever the page
   * is checked, which works because the component is checked eagerly.
   */
  protected readonly entries: string[] = [];
  /** Lets files be dropped on a line. */
  protected readonly lineActions: OxActionItem[] = [
    {
      id: 'files',
      sysType: 'attachment',
      userData: { dataInfo: { dataView: { oxBind: { oxBinding: 'invoice' } } } },
    },
  ];
  /**
   * The bindings of the hero bar consist of a view's id and a column, so "invoice.total" reads the
   * column total of the view that the constructor adds as "invoice". Renaming either side alone
   * breaks the link.
   */
  protected readonly view: OxViewModel = {
    title: 'Invoice 2026-00317 of Northern Paper',
    showStatus: true,
    heroBar: {
      items: [
        { text: 'Supplier', oxBinding: 'invoice.supplier' },
        { text: 'Total', oxBinding: 'invoice.total' },
        { text: 'Due', oxBinding: 'invoice.due' },
        { text: 'State', oxBinding: 'invoice.state' },
      ],
    },
    status: { text: 'In work', status: OxMessageStatus.Info },
    actions: {
      iconOrientation: OxOrientation.Vertical,
      data: [
        {
          id: 'favourite',
          caption: 'Add to favourites',
          icon: 'mdi mdi-star',
          showInToolBar: true,
          onAction: () => this.log('favourite'),
        },
        {
          id: 'save',
          caption: 'Save',
          style: OxButtonStyle.Primary,
          showInToolBar: true,
          onAction: () => this.log('save'),
        },
        {
          id: 'print',
          caption: 'Print',
          icon: 'mdi mdi-printer',
          showInToolBar: true,
          onAction: () => this.log('print'),
        },
        {
          id: 'share',
          caption: 'Share',
          icon: 'mdi mdi-share-variant',
          showInToolBar: true,
          onAction: () => this.log('share'),
        },
        {
          id: 'keyItems',
          caption: 'Show key items',
          // Changes the model that the view already holds instead of logging. The arrow function
          // reads this.view at the click, when the field has long been assigned; reading it
          // directly inside this initializer would give undefined.
          onAction: () => (this.view.showHeroBar = true),
        },
        { id: 'mail', caption: 'Send by mail', onAction: () => this.log('mail') },
        {
          id: 'erp-attachments',
          caption: 'Attachments',
          // Logs "attachments" and not the action's id, while the other actions that log use their
          // own id. A test has to look for this word.
          onAction: () => this.log('attachments'),
        },
      ],
    },
  };

  constructor() {
    // The id must stay "invoice": the hero bar's bindings and the data view named in lineActions
    // both refer to it. The values are texts that are already formatted, so "1,204.50" needs no
    // number format.
    inject(OxDataViewModelService).add('invoice', [
      { supplier: 'Northern Paper', total: '1,204.50', due: '12 March', state: 'Approved' },
    ]);
    // Listens for one activity, the drop of files, in its onActivity phase. The entry is the title
    // that the activity brings along, so a drop on a line becomes visible in the same output as
    // clicks.
    inject(OxGenericActivityService).registerHandler(
      OxActivityPhase.onActivity,
      ({ title }) => this.log(title),
      'test-attachments',
      OxGenericActivityId.oxOnFileDrop,
    );
  }

  /**
   * Appends at the end and keeps repeated entries, so the output shows the order of events:
   * choosing Save twice and then Print reads "save, save, print".
   */
  protected log(entry: string): void {
    this.entries.push(entry);
  }
}
