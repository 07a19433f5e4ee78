/*
 * Loads the audit entries of one entity and shows them in a read-only grid. The ids come from the
 * query of the address: `EntityId` selects the entries, `DocumentId` goes into the link back to
 * the viewer. `ServerQuestion` holds the state of the request, from which the template chooses
 * between grid and failure message and the grid takes its loading indicator. Close is an action of
 * the view, except on a phone, where a link is put into the menu bar instead.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  TemplateRef,
  inject,
  viewChild,
} from '@angular/core';
import type { AfterViewInit, OnInit } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { OxGridModel } from '@platform/grid/model/grid-model';
import { OxMenuBarService } from '@platform/shell/menu-bar/menu-bar-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { sentText } from '@client/data/conversions/date-text';
import { AdministrationService } from '@client/data/proxies/administration-service';
import type { ResultRow } from '@client/data/results/result-row';
import { ServerQuestion } from '@client/data/server/server-requests';
import { NotLoaded } from '@client/shell/controls/not-loaded';
import { AppGrid } from '@client/shell/results/grid/app-grid';
import { appStrings } from '@client/strings/app-strings';

/** As many entries as a trail shows. */
const maxRows = 10000;
/** Fields whose texts may look like a date. */
const textFields = [StorageKeys.TITLE, StorageKeys.DESCRIPTION];

/**
 * Who did what to a document, the newest entry first. The address names the document as `EntityId`, and
 * as `DocumentId` the version to which Close leads back.
 */
@Component({
  selector: 'app-audit-trail-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppGrid, NotLoaded, OxView, RouterLink],
  template: `
    <ox-view [model]="view">
      @if (question.failure) {
        <app-not-loaded [question]="question" (tryAgain)="load()" />
      }
      <app-grid
        id="gridAuditResult"
        class="ox-view-fill"
        [model]="gridModel"
        [style.display]="question.failure ? 'none' : null"
      />
    </ox-view>
    <ng-template #closeLink>
      <a
        class="close"
        [id]="closeId"
        routerLink="/viewer/documentversion"
        [queryParams]="viewerQuery"
        >{{ strings.close }}</a
      >
    </ng-template>
  `,
  styles: `
    app-grid {
      padding: var(--ox-space-1) var(--ox-space-2) 0;
    }

    .close {
      display: inline-flex;
      align-items: center;
      min-height: var(--ox-touch-target);
      padding-inline: var(--ox-space-2);
      color: inherit;
      font-weight: 600;
      text-decoration: none;
    }
  `,
})
export class AuditTrail implements OnInit, AfterViewInit {
  protected readonly strings = appStrings;
  protected readonly closeId = StorageKeys.AUDIT_CLOSE_ID;
  /**
   * A snapshot, read once: a later change of the query in the same component instance is not
   * noticed. It must stand above `viewerQuery`, which is derived from it.
   */
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  protected readonly viewerQuery = { Id: this.query.get('DocumentId') };
  private readonly administration = inject(AdministrationService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Decides between the two forms of Close, and must be set before `view` is built.
   */
  private readonly isPhone = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly menuBar = inject(OxMenuBarService).menuBar;
  protected readonly question = new ServerQuestion();
  private readonly router = inject(Router);

  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'auditTrail'),
    actions: {
      data: this.isPhone
        ? []
        : [
            {
              id: this.closeId,
              caption: appStrings.close,
              sequence: 1,
              showInSecondaryToolBar: true,
              style: OxButtonStyle.Primary,
              // The arrow function defers the call, so that `close` may use `router` and
              // `viewerQuery` when the button is pressed.
              onAction: () => this.close(),
            },
          ],
    },
  };
  protected readonly gridModel: OxGridModel = {
    labelText: appStrings.auditTrail,
    columns: createColumns(),
    editable: false,
    pageSize: maxRows,
    selectable: false,
    selectionOptions: { showCheckBox: false, showSelectAll: false },
    // A function rather than a value, so that the grid sees the current state each time it asks.
    loadingIndicator: () => this.question.isBusy,
  };

  /**
   * Can be read only once the view has been created. The template hides the grid after a failure
   * instead of removing it, so it is still there when a second try succeeds.
   */
  private readonly grid = viewChild.required(AppGrid);
  private readonly closeLink = viewChild.required<TemplateRef<unknown>>('closeLink');

  ngOnInit(): void {
    this.load();
  }

  /**
   * The link's template is a view child, which is not available any earlier than this hook.
   */
  ngAfterViewInit(): void {
    if (this.isPhone) {
      this.showCloseLink();
    }
  }

  /**
   * Runs at the start and again when the user tries again after a failure. It asks for one block
   * from 0, as long as the grid's single page, so no further pages are fetched.
   */
  protected load(): void {
    const request = {
      EntityId: this.query.get('EntityId'),
      Start: 0,
      MaxRows: maxRows,
      SortBy: StorageKeys.CREATED_ON,
      SortOrder: StorageKeys.SORT_ORDER_DESC,
    };
    // The grid is first touched when the answer arrives, as `ngOnInit` runs before the view
    // queries are filled. An answer without `Results` gives an empty grid.
    this.question
      .load(this.administration.GetEntityAudits(request))
      .subscribe(({ Results }) =>
        this.grid().load(((Results ?? []) as OxDataRow[]).map(readTexts)),
      );
  }

  /** In the bar at the top, which outlives the screen. */
  private showCloseLink(): void {
    const { menuBar } = this;
    const closeLink = this.closeLink();
    // The bar has been drawn already in this round.
    setTimeout(() => (menuBar.bodyTemplate = closeLink));
    // Otherwise the bar would go on holding a template that belongs to a destroyed view.
    this.destroyRef.onDestroy(() => (menuBar.bodyTemplate = undefined));
  }

  /**
   * Leads to the same route with the same query as the phone's link; a change to one belongs in
   * the other too.
   */
  private close(): void {
    void this.router.navigate(['viewer/documentversion'], { queryParams: this.viewerQuery });
  }
}

/** Texts that look like a date have arrived as one. */
function readTexts(entry: OxDataRow): ResultRow {
  // Builds pairs of field and text for the title and the description, which `Object.fromEntries`
  // turns into an object.
  const texts = textFields.map((field) => [field, sentText(entry[field])]);
  // The texts are spread last so that they replace the values of the entry; the entry itself is
  // not changed.
  return { ...(entry as unknown as ResultRow), ...Object.fromEntries(texts) };
}

function createColumns(): OxGridColumn[] {
  // Without a fourth argument a column cannot be made narrower than it starts: the action type
  // stays at 100 or more, while the user name may shrink from 200 to 80.
  const column = (field: string, title: string, width: number, minResizableWidth = width) => ({
    field,
    title,
    width,
    minResizableWidth,
    editable: false,
    reorderable: false,
  });
  // The order of this list is the order on the screen, since `orderIndex` is counted from it: 1
  // for the creation date up to 7 for the IP address. Title and description also get a text editor
  // and a text filter; for other fields the spread of `false` adds nothing.
  return [
    // Entries of one day are told apart by their time.
    {
      ...column(StorageKeys.CREATED_ON, appStrings.createdOn, 170, 90),
      filter: 'date',
      format: 'g',
    },
    column(StorageKeys.USER_NAME, appStrings.username, 200, 80),
    column(StorageKeys.GUEST, appStrings.guest, 150, 80),
    column(StorageKeys.ACTION_TYPE, appStrings.actionType, 100),
    column(StorageKeys.TITLE, appStrings.title, 150),
    column(StorageKeys.DESCRIPTION, appStrings.description, 150),
    column(StorageKeys.IP_ADDRESS, appStrings.ipaddress, 100),
  ].map((each, index) => ({
    ...each,
    ...(textFields.includes(each.field) && { editor: 'text', filter: 'text' }),
    orderIndex: index + 1,
  }));
}
