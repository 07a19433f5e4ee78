import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  ErrorHandler,
  EventEmitter,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxGridColumns } from './columns/grid-columns';
import { OxGridConstants } from './model/grid-constants';
import { OxGridEvent, gridEventNames } from './model/grid-event';
import type { OxGridEventArgs, OxGridModel } from './model/grid-model';
import { createGridSettings } from './model/grid-settings';
import type { OxGridDataState } from './model/grid-state';
import { gridStrings } from './model/grid-strings';
import { OxGridLoading } from './rows/grid-loading';
import { OxGridPaging } from './rows/grid-paging';
import { OxGridRows } from './rows/grid-rows';
import { OxGridSelection } from './selection/grid-selection';
import { OxGridBody } from './table/grid-body';
import { OxGridSight } from './table/grid-sight';

/**
 * A table of records, however many: of the screen, of a data view, or of a loader that delivers them
 * part by part. Its model describes it and receives its events.
 */
@Component({
  selector: 'ox-grid',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxGridBody],
  templateUrl: './grid.html',
  styleUrls: ['../components/check-box/check-control.scss', './grid.scss'],
  host: {
    '[class.ox-auto-size-container]': 'model.autoSize === "container"',
  },
})
export class OxGrid extends OxBindableComponent<OxGridModel> {
  @Output() readonly oxOnCellClick = new EventEmitter<OxGridEventArgs>();
  @Output() readonly cellClick = new EventEmitter<unknown>();

  readonly strings = gridStrings;
  readonly settings = createGridSettings();
  readonly loading = new OxGridLoading(this);
  readonly paging = new OxGridPaging(this);
  readonly columns = new OxGridColumns(this);
  readonly rows = new OxGridRows(this);
  readonly selection = new OxGridSelection(this);
  readonly sight = new OxGridSight();
  private readonly errorHandler = inject(ErrorHandler);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly isOnPhone = inject(OxFeatureDetectionService).usesPhoneLayout;

  @ViewChild('scroller', { static: true }) private scroller!: ElementRef<HTMLElement>;
  @ViewChild(OxGridBody) private body?: OxGridBody;

  override getDefaultModel(): Partial<OxGridModel> {
    return { ...super.getDefaultModel(), objectName: 'OxGrid', configKey: 'ox-grid' };
  }

  override initializeModel(): void {
    super.initializeModel();
    const { model, paging } = this;
    model.navigable ??= true;
    model.pageable ??= false;
    model.allowCopyOptions ??= true;
    if (model.scrollable === 'virtual') {
      model.rowHeight ||= OxGridConstants.VirtualScrollRowHeight;
    }
    if (model.oxBinding) {
      model.displayCurrentRow = true;
    }
    paging.readPageSize();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'loader') {
      this.loading.setLoader(this.model.loader);
      this.loading.rebind();
    }
    if (['pageSize', 'pageable', 'scrollable'].includes(key)) {
      this.paging.readPageSize();
    }
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    this.rows.update();
    this.columns.update();
    this.selection.update();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.model.afterViewInit = true;
    this.oxComponentShared.zone.runOutsideAngular(() =>
      this.sight.follow(
        this.scroller.nativeElement,
        () => this.body?.showSight(),
        () => this.changeDetector.detectChanges(),
      ),
    );
  }

  override ngOnDestroy(): void {
    this.sight.stop();
    this.loading.stop();
    super.ngOnDestroy();
  }

  // What the parts of the grid ask

  get viewWidth(): number {
    return this.sight.width;
  }

  /** Whether only the rows in sight exist in the page, all at one height. */
  get isVirtual(): boolean {
    return (
      this.model.scrollable === 'virtual' ||
      this.paging.end - this.paging.start > OxGridConstants.pageSizeLimit
    );
  }

  get rowHeight(): number {
    const { rowHeight } = this.model;
    const {
      VirtualScrollRowHeight,
      VirtualScrollRowHeightMobile,
      VirtualSelectAndScrollRowHeightMobile,
    } = OxGridConstants;
    if (rowHeight && rowHeight !== VirtualScrollRowHeight) {
      return rowHeight;
    }
    if (!this.isOnPhone) {
      return VirtualScrollRowHeight;
    }
    return this.columns.checkBoxWidth
      ? VirtualSelectAndScrollRowHeightMobile
      : VirtualScrollRowHeightMobile;
  }

  isCurrent(row: OxDataRow | undefined): boolean {
    return !!this.model.displayCurrentRow && !!row && row === this.settings.currentDataItem;
  }

  // Events

  /** Raises an event of the grid. */
  callBackEvent(event: OxGridEvent, payload?: unknown): void {
    const { callback, output } = gridEventNames[event];
    this.oxEventHandler(callback, payload, output);
  }

  /** Shows the rows for a new order, filter or page, and tells of it. */
  onDataStateChange(): void {
    const { settings, model, paging } = this;
    const state: OxGridDataState = {
      skip: paging.start,
      take: settings.pageSize,
      sort: model.sort,
      group: model.group,
      filter: settings.filter,
    };
    settings.currentState = state;
    if (this.loading.isCustomLoading) {
      this.loading.rebind();
    }
    this.callBackEvent(OxGridEvent.dataStateChange, state);
  }

  // Loading

  onQueryStarted(): void {}

  onQueryEnded(): void {}

  /** Tells the user; the rows stay as they are. */
  onQueryFailed(error: unknown): void {
    this.errorHandler.handleError(error);
  }
}
