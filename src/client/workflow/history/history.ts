/*
 * Shows the history of the open document in four tabs: three views of the chat, which the server
 * formats, and a list of the approvals. Changed inputs, a chosen tab, the UpdateHistory event and
 * a new try after a failure all lead to show, which rebuilds the list and asks for the current
 * tab's chat. Answers are kept by tab, so a tab seen before has something to show while its chat
 * is loaded again. The current tab is also written to the user's preferences, where
 * HistoryService.addToChat looks it up.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ViewEncapsulation,
  inject,
  input,
} from '@angular/core';
import type { OnChanges } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import type { OxTabSelectEvent } from '@platform/views/tab-strip/tab-strip-model';
import { OxTabContentDirective, OxTabStripTab } from '@platform/views/tab-strip/tab-strip-tab';
import { ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { HistoryTab } from '@client/data/constants/user-preferences';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { Approval } from '@client/data/records/approval-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { NotLoaded } from '@client/shell/controls/not-loaded';
import { appStrings } from '@client/strings/app-strings';
import { approvalText, getIconClassForApproval } from './approval-status';
import { ChatView } from './chat-view';
import { HistoryService } from './history-service';

/** Tells what was written and decided while the open document went through its workflow. */
@Component({
  selector: 'app-history',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [ChatView, NotLoaded, OxSelectionList, OxTabContentDirective, OxTabStrip, OxTabStripTab],
  template: `
    <ox-tab-strip (tabSelect)="onTabSelected($event)">
      @for (tab of tabs; track tab.id) {
        <ox-tab-strip-tab [model]="tab">
          <ng-template oxTabContentDirective>
            @if (tab.id === 'Approvals') {
              <ox-selection-list [mode]="listMode" [limit]="10" [items]="decisions" />
            } @else if (question.failure) {
              <app-not-loaded [question]="question" (tryAgain)="show()" />
            } @else {
              <app-chat-view [html]="chats[tab.id] ?? ''" />
            }
          </ng-template>
        </ox-tab-strip-tab>
      }
    </ox-tab-strip>
  `,
  // With equal shares of one line, a phone would cut the longer titles.
  styles: `
    @media (width <= 640px) {
      app-history .ox-tabs-top > .ox-tab-list {
        flex-wrap: wrap;
      }

      app-history .ox-tabs-top > .ox-tab-list > .ox-tab {
        flex: 1 1 auto;
      }
    }
  `,
})
export class History implements OnChanges {
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();
  /** The decisions on the document, and the requests for them. */
  readonly approvals = input.required<readonly Approval[]>();

  protected readonly listMode = IOxSelectionListMode.Panel;
  /**
   * The ids do more than tell the tabs apart: they are the keys of chats, the stored preference
   * and what createRequest compares to choose the parts of the chat. A renamed id has to change in
   * all these places.
   */
  protected readonly tabs: { id: HistoryTab; title: string }[] = [
    { id: 'Comments', title: appStrings.comments },
    { id: 'System', title: appStrings.sysChat },
    { id: 'All', title: appStrings.allChat },
    { id: 'Approvals', title: appStrings.approvals },
  ];
  /**
   * The last answer for each tab of the current document. A tab without one shows an empty chat.
   */
  protected chats: Partial<Record<HistoryTab, string>> = {};
  protected decisions: OxSelectionListItem[] = [];
  /**
   * The constructor stores this start value, so a comment added before any click on a tab is
   * answered with the chat of "Comments".
   */
  private tab: HistoryTab = 'Comments';
  /**
   * The document that chats belongs to.
   */
  private shownEntity?: string | null;
  private readonly history = inject(HistoryService);
  private readonly intl = inject(OxInternationalizationService);
  private readonly preferences = inject(UserPreferenceService);
  /**
   * Holds the state of the last request for a chat. The template shows its failure in place of the
   * chat, but not in place of the approvals, which need no request.
   */
  protected readonly question = new ServerQuestion();

  /**
   * Both inject and takeUntilDestroyed without an argument need the injection context, so the
   * subscription has to be made here. The required inputs have no value yet, which is why nothing
   * is shown before ngOnChanges.
   */
  constructor() {
    this.storeTab();
    inject(VyrEventService)
      .on(ViewerEvents.UpdateHistory)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.show());
  }

  /**
   * Runs for either input. New approvals of the same document keep the chats and just load again;
   * another document empties them first, or its tabs would show the former document's chat until
   * the answers arrive.
   */
  ngOnChanges(): void {
    const entity = this.bulkViewerDataPackage().entityId();
    if (entity !== this.shownEntity) {
      this.shownEntity = entity;
      this.chats = {};
    }
    this.show();
  }

  /**
   * The tab has to be set first, since both calls below read it.
   */
  protected onTabSelected({ id }: OxTabSelectEvent): void {
    this.tab = id as HistoryTab;
    this.storeTab();
    this.show();
  }

  /** Whoever adds a comment asks for what this tab shows. */
  private storeTab(): void {
    const { Key, Value } = this.preferences.entryOf(userPreferences.historyTab, this.tab);
    this.preferences.setUserPreferenceLocal(Key, Value);
  }

  /**
   * Brings the list of decisions and the chat of the current tab up to date. It can be called at
   * any time once the inputs are set.
   */
  protected show(): void {
    // The tab is held in a constant for the callback below. If the user goes from "System" to
    // "All" before the answer is there, it must not be filed under "All".
    const { history, tab } = this;
    const data = this.bulkViewerDataPackage();
    // This needs no server, so the decisions are there before the chat. The newest come first
    // unless the user has stored an order.
    this.decisions = history
      .sortApprovals(data, 'Newest To Oldest')
      .map((approval, index) => this.createItem(approval, index));
    this.question.load(history.getChat(data, tab)).subscribe((chat) => (this.chats[tab] = chat));
  }

  /**
   * The id is the position in the sorted list: unique within it, but the same approval can get
   * another id after the next sorting. Don't use it to remember an approval.
   */
  private createItem(approval: Approval, index: number): OxSelectionListItem {
    const { CreatedOn, Reason, State, UserName } = approval;
    return {
      id: String(index),
      text: UserName,
      description: `${Reason ?? ''} (${this.intl.formatDate(CreatedOn, 'G')})`.trim(),
      leftIcon: getIconClassForApproval(State),
      command: approvalText(State),
    };
  }
}
