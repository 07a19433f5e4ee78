/*
 * Runs the screen that lists of work share: the settings name the list, the columns, the menu and
 * the first request, and this component turns them into models for the view and the results. On
 * opening it decides whether the former rows stay, then refreshes the list or searches. Pulling
 * down on mobile devices and opening the screen again lead to the same search. The rows and the
 * request belong to the list and not to this component, which is why they can still be there when
 * the user comes back.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { OxPullToRefresh } from '@platform/components/gestures/pull-to-refresh';
import type { OxPullToRefreshModel } from '@platform/components/gestures/pull-to-refresh';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { MenuActionsService } from '@client/actions/menu-actions-service';
import type { Preference } from '@client/data/constants/preference-forms';
import type { StoredColumn } from '@client/data/constants/user-preferences';
import type { ContextMenuViewModelBase } from '@client/data/context-menu-view-model';
import type { ContextMenuType } from '@client/data/enums/action-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import type { SearchRequest } from '@client/data/records/search-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { createMenuOpeners } from '@client/shell/action-menu/action-menu-openers';
import type { ResultsMenuData } from '@client/shell/action-menu/result-actions-menu-model';
import { ColumnChooserViewModel } from '@client/shell/column-chooser/column-chooser-view-model';
import { whenOpenedAgain } from '@client/shell/opened-again';
import type { ResultList } from '@client/shell/results/result-list';
import { ResultUpdates } from '@client/shell/results/result-updates';
import { Results } from '@client/shell/results/results';
import type { ResultsModel } from '@client/shell/results/results-model';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { createDefaultColumns } from './work-columns';

/** What a list of work differs by from others. */
export interface WorkListSettings {
  title: AppStringKey;
  /** Such as "/workflow". */
  address: string;
  contextMenuType: ContextMenuType;
  /** The preference that keeps the columns. */
  columns: Preference<readonly StoredColumn[]>;
  list: ResultList;
  /** The request with which the list begins. */
  createRequest(): SearchRequest;
  createMenu(actions: MenuActionsPort): ContextMenuViewModelBase;
}

/**
 * A screen that lists what waits for the user. It searches anew whenever it is opened; who comes back
 * finds the former rows until then. Its content stands above the rows.
 */
@Component({
  selector: 'app-work-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgTemplateOutlet, OxPullToRefresh, OxView, Results],
  template: `
    <ox-view [model]="view">
      @if (isMobile) {
        <div [oxPullToRefresh]="pullModel"><ng-container [ngTemplateOutlet]="content" /></div>
      } @else {
        <div class="fill ox-view-fill"><ng-container [ngTemplateOutlet]="content" /></div>
      }
    </ox-view>

    <ng-template #content>
      <app-results [model]="resultsModel"><ng-content /></app-results>
    </ng-template>
  `,
  styles: `
    .fill {
      display: flex;
      flex-direction: column;
      padding: var(--ox-space-1) var(--ox-space-2) 0;
    }
  `,
})
export class WorkList implements OnInit {
  readonly settings = input.required<WorkListSettings>();

  /**
   * Read once, so the choice between pulling down and the plain layout holds for the life of the
   * component.
   */
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  protected readonly pullModel: OxPullToRefreshModel = { oxOnRefresh: () => this.searchAgain() };
  /**
   * This and the results model are set in ngOnInit, which runs before the template is first
   * rendered.
   */
  protected view!: OxViewModel;
  protected resultsModel!: ResultsModel;
  private readonly columnChooser = inject(ColumnChooserViewModel);
  private readonly dataStore = inject(DataStoreService);
  private readonly menuActions = inject(MenuActionsService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);
  private readonly updates = inject(ResultUpdates);
  /** How the user came here. */
  private readonly navigation = inject(Router).currentNavigation();

  /**
   * Reading this before the results are rendered throws. The menu therefore gets a callback that
   * reads it later, and not the selection itself.
   */
  private readonly resultsView = viewChild.required(Results);

  constructor() {
    whenOpenedAgain(() => this.searchAgain());
  }

  /**
   * The models are built here and not in the constructor, because a required input has no value
   * there and reading it would throw.
   */
  ngOnInit(): void {
    const { address, columns, contextMenuType, createRequest, list, title } = this.settings();
    this.view = {
      title: oxStrKey(appStrings.$id, title),
      // The rows take the focus once they are here.
      autoTabIndex: false,
      actions: {
        data: createMenuOpeners(this.shell, 'contextMenu', () => this.createMenuData()),
      },
    };
    // The columns are read from the same preference whose key goes along as columnsKey. The
    // defaults are passed as a function, for users who have chosen none.
    this.resultsModel = {
      contextMenuType,
      columns: this.columnChooser.readColumns(columns, createDefaultColumns),
      columnsKey: columns.key,
      list,
      createRequest,
    };
    this.updates.follow(list, address);
    // The router knows its current navigation only while that is under way, so it was read during
    // construction. "popstate" stands for the back and forward buttons of the browser.
    const isReturn = this.navigation?.trigger === 'popstate';
    // The former rows stay in two cases: the user came by back or forward, or the navigation
    // carries isRebuilt in its state. A click on a link has neither and starts with an empty list.
    // So does a screen made outside a navigation, where there is nothing to read.
    if (!isReturn && !this.navigation?.extras.state?.['isRebuilt']) {
      list.clear();
    }
    list.show();
    // Has to come after the clearing above, as it asks what is left. A list that still has its
    // request is refreshed with it; otherwise a search begins.
    if (list.request) {
      list.refresh().subscribe();
    } else {
      this.searchAgain();
    }
  }

  private searchAgain(): void {
    const { createRequest, list } = this.settings();
    // A request made before the preferences are loaded would lack the user's own choices, so the
    // list waits for the late data instead.
    if (this.preferences.isLoaded) {
      // What was last asked for goes before a new request. Whoever has picked another filter and
      // then pulls down gets that filter again, and not the one the screen began with.
      list.search(list.wanted ?? createRequest()).subscribe();
    } else {
      // The screen begins anew with them.
      list.waitFor(this.dataStore.lateData);
    }
  }

  private createMenuData(): ResultsMenuData {
    // Made afresh at each call, so that the menu gets the rows selected at that moment.
    return {
      viewModel: this.settings().createMenu(this.menuActions),
      gridSelectedRows: this.resultsView().selectedRows,
    };
  }
}
