/*
 * Shows the documents that the server relates to the open one, and opens the one whose title is
 * pressed. A changed input or the viewer's event builds a new grid model from the columns kept for
 * the content type and then loads the rows; changed results and another try load the rows only,
 * into the grid that is there. Rows reach the grid by a call and not through its model, so the
 * grid has to exist when the answer comes. Widths that the user drags are saved under the key of
 * the same content type.
 */
import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, viewChild } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { map } from 'rxjs';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import type { OxGridCellTemplate, OxGridColumn } from '@platform/grid/model/grid-column';
import type {
  OxGridColumnResize,
  OxGridEventArgs,
  OxGridModel,
} from '@platform/grid/model/grid-model';
import { OxAnewFor } from '@platform/kit/anew-for';
import { ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { relatedDocumentColumns } from '@client/data/constants/user-preferences';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { SearchService } from '@client/data/proxies/search-service';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import { rowsOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ColumnChooserViewModel } from '@client/shell/column-chooser/column-chooser-view-model';
import { NotLoaded } from '@client/shell/controls/not-loaded';
import { AppGrid } from '@client/shell/results/grid/app-grid';
import {
  arrangeColumns,
  idField,
  isResized,
  titleField,
} from '@client/shell/results/result-columns';
import { ResultUpdates } from '@client/shell/results/result-updates';
import { TypeIcon } from '@client/shell/results/type-icon';
import { typeField } from '@client/shell/results/values/dynamic-field-resolver';
import { appStrings } from '@client/strings/app-strings';

/** Here the heading has room, too, unless the user wants it otherwise. */
const typeSize = { width: 80, minResizableWidth: 80 };

/** The documents that share fields with the open one, in columns that the user chooses. */
@Component({
  selector: 'app-related-documents',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppGrid, NotLoaded, OxAnewFor, TypeIcon],
  template: `
    @if (question.failure) {
      <app-not-loaded [question]="question" (tryAgain)="load()" />
    }
    <app-grid
      *oxAnewFor="gridModel"
      [model]="gridModel"
      [showCount]="false"
      [style.display]="question.failure ? 'none' : null"
    />
    <ng-template #typeCell let-row><app-type-icon [row]="row" /></ng-template>
  `,
  styles: `
    :host {
      display: block;
      height: 200px;
    }
  `,
})
export class RelatedDocuments implements OnChanges {
  /** Each package that comes may have other fields, and so other relations. */
  readonly documentPackage = input.required<DocumentPackage>();
  /** Each type has columns of its own. */
  readonly contentTypeId = input('');

  /**
   * Replaced as a whole by `show`, never altered in place. It is empty only until the first
   * `ngOnChanges`.
   */
  protected gridModel: OxGridModel = {};
  private readonly columnChooser = inject(ColumnChooserViewModel);
  private readonly dataStore = inject(DataStoreService);
  private readonly documentService = inject(DocumentService);
  private readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly location = inject(Location);
  /**
   * Kept apart from `question`, whose state the template and the loading indicator read: opening a
   * document must neither hide the grid nor make it look busy.
   */
  private readonly opening = new ServerQuestion();
  private readonly preferences = inject(UserPreferenceService);
  protected readonly question = new ServerQuestion();
  private readonly router = inject(Router);
  private readonly searchService = inject(SearchService);

  private readonly appGrid = viewChild(AppGrid);
  /**
   * The template has to stay outside any conditional block: `ngOnChanges` reads it before this
   * view is first updated, and a required query without a result throws.
   */
  private readonly typeCell = viewChild.required<OxGridCellTemplate>('typeCell');

  constructor() {
    inject(VyrEventService)
      .on(ViewerEvents.RelatedDocuments)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.show());
    // Columns stay as they are here, so the rows alone are asked for.
    inject(ResultUpdates)
      .changed.pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
  }

  ngOnChanges(): void {
    this.show();
  }

  /**
   * The model comes first, as its loading indicator is what reports the request that follows.
   */
  private show(): void {
    this.gridModel = this.createGridModel(this.contentTypeId());
    this.load();
  }

  /**
   * Reads the package at the time of the call, so that another try asks about the document that is
   * open by then.
   */
  protected load(): void {
    const { Id = '' } = this.documentPackage().Document;
    this.question
      .load(this.searchService.getRelatedDocuments(Id).pipe(map(rowsOf)))
      .subscribe((rows) => this.appGrid()?.load(rows));
  }

  /**
   * The resize handler holds on to the columns and the key of this call. A width is therefore
   * saved for the content type that the grid was built for, also if the input has changed since.
   */
  private createGridModel(contentTypeId: string): OxGridModel {
    const { key } = relatedDocumentColumns(contentTypeId);
    const columns = this.readColumns(contentTypeId);
    return {
      labelText: appStrings.relatedDocuments,
      columns,
      reorderable: false,
      sortable: false,
      pageable: false,
      selectable: false,
      selectionOptions: { showCheckBox: false, showSelectAll: false },
      resizable: !this.isMobile,
      // A function, since the grid model is not built again when the question becomes busy or is
      // answered.
      loadingIndicator: () => this.question.isBusy,
      oxOnColumnResize: ({ event: [change] }: OxGridEventArgs<OxGridColumnResize[]>) =>
        this.columnChooser.updateGridColWidthUserPreferences(change, columns, key),
    };
  }

  /**
   * Turns the kept columns into those of the grid. Templates and callbacks go into copies, so the
   * objects that `arrangeColumns` hands back don't carry them.
   */
  private readColumns(contentTypeId: string): OxGridColumn[] {
    const preference = relatedDocumentColumns(contentTypeId);
    let columns = this.preferences.read(preference) as OxGridColumn[];
    // A content type without kept columns gets the default ones, which are stored at once under
    // its key.
    if (!columns.length) {
      columns = createDefaultColumns();
      this.columnChooser.updateColUserPreferences(preference.key, columns);
    }
    // The fields may not be in the store yet; the columns are then arranged with an empty list.
    const fields = this.dataStore.peek<DatabaseField[]>(DataStoreKeys.DatabaseFields) ?? [];
    return arrangeColumns(columns, fields).map((column) => {
      if (column.field === typeField) {
        // Spread after the column, the size wins over the kept one: a type column of 40 that
        // nobody has resized becomes 80 wide, while a resized one keeps its 40.
        const size = isResized(column) ? {} : typeSize;
        return { ...column, ...size, cellTemplate: this.typeCell() };
      }
      return column.field === titleField
        ? { ...column, navLinkModel: { onLinkClick: (_index, _column, row) => this.open(row) } }
        : column;
    });
  }

  /** Opens the current version of a document: on a phone here, else beside the open one. */
  private open(row: object): void {
    // A row knows its document but not the version to show, so the server is asked for that first.
    // Without a version in the answer nothing opens.
    this.opening.ask(this.documentService.get((row as ResultRow).Id)).subscribe((answer) => {
      const Id = answer?.Version?.Id;
      if (Id) {
        // The router's address lacks the base path of the application. `prepareExternalUrl` adds
        // it for the new window, while `navigateByUrl` takes the address as it is.
        const address = this.router
          .createUrlTree(['viewer/documentversion'], { queryParams: { Id } })
          .toString();
        // By its name, the second press of a double click finds the window of the first one. A browser
        // may refuse another window.
        if (this.isMobile || !window.open(this.location.prepareExternalUrl(address), Id)) {
          void this.router.navigateByUrl(address);
        }
      }
    });
  }
}

/**
 * Makes new objects at each call, so that content types never share a column that one of them
 * changes. The hidden column carries the id without taking up any width.
 */
function createDefaultColumns(): OxGridColumn[] {
  return [
    { field: idField, title: appStrings.id, width: 0, hidden: true },
    {
      field: typeField,
      title: appStrings.type,
      ...typeSize,
      orderIndex: 1,
    },
    {
      field: titleField,
      title: appStrings.title,
      width: 100,
      minResizableWidth: 100,
      orderIndex: 2,
    },
  ];
}
