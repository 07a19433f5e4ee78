import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import type { OnChanges, SimpleChanges } from '@angular/core';
import { of, switchMap, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxCard } from '@platform/components/card/card';
import { OxBackgroundColor } from '@platform/core/background-color';
import { gridStrings } from '@platform/grid/model/grid-strings';
import { AppConstants } from '@client/data/constants/app-constants';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { EntityType } from '@client/data/enums/entity-enums';
import { CachedViewRequest } from '@client/data/records/document-records';
import { firstValueOfField } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { ServerQuestion } from '@client/data/server/server-requests';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';

const noPreviewImage = './assets/images/NoPreviewAvailable.png';

/** How long a row must stay the chosen one: a held arrow key passes many, in milliseconds. */
const restTime = 100;

/** Shows the pages of a result row as pictures, one at a time. */
@Component({
  selector: 'app-document-preview',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCard],
  templateUrl: './document-preview.html',
  styleUrl: './document-preview.scss',
})
export class DocumentPreview implements OnChanges {
  @Input() row?: ResultRow;
  /** Whether the document has changed since its pages may have been counted. */
  @Input() isChanged = false;

  protected readonly strings = appStrings;
  protected readonly pagerStrings = gridStrings;
  protected readonly barColor = OxBackgroundColor.LightGray;
  protected readonly steps = [
    { name: 'firstPage', icon: 'mdi mdi-skip-previous', target: () => 1 },
    {
      name: 'previousPage',
      icon: 'mdi mdi-rewind',
      target: () => Math.max(this.currentPreviewPageNo - 1, 1),
    },
    {
      name: 'nextPage',
      icon: 'mdi mdi-fast-forward',
      target: () => Math.min(this.currentPreviewPageNo + 1, this.previewPageCount),
    },
    { name: 'lastPage', icon: 'mdi mdi-skip-next', target: () => this.previewPageCount },
  ] as const;
  protected imageUrl = noPreviewImage;
  protected currentPreviewPageNo = 1;
  protected previewPageCount = 0;
  /** Whether all that is shown belongs to a former row: until the answer comes, or when it fails. */
  protected isOfFormerRow = false;
  protected isPictureLoading = false;
  private readonly bulkData = inject(BulkDataService);
  private readonly files = inject(FileEndpoint);
  private readonly viewerData = new ServerQuestion();
  private versionId = '';

  ngOnChanges({ row }: SimpleChanges): void {
    if (row) {
      this.isOfFormerRow = true;
      this.viewerData.ask(this.loadViewerData()).subscribe((data) => this.open(data));
    }
  }

  protected get hasPicture(): boolean {
    return this.imageUrl !== noPreviewImage;
  }

  /** Shows the page of a number, which may have been typed, or else the nearest one. */
  protected turnTo(page: number | string): void {
    const { previewPageCount } = this;
    this.currentPreviewPageNo = ValidationUtils.textRangeCheck(1, previewPageCount, page) ?? 1;
    this.imageUrl = this.files.pageImage(this.versionId, this.currentPreviewPageNo);
    this.isPictureLoading = true;
  }

  protected turnToTyped(box: HTMLInputElement): void {
    this.turnTo(box.value);
    // Nothing else corrects the box when the page is the same as before.
    box.value = String(this.currentPreviewPageNo);
  }

  protected showNoPreview(): void {
    this.imageUrl = noPreviewImage;
    this.isPictureLoading = false;
  }

  /** Nothing for what has no pages, such as a folder. */
  private loadViewerData(): Observable<ViewerDataModel | undefined> {
    const { row } = this;
    const isDocument = row && (row.Type ?? EntityType.Document) === EntityType.Document;
    const versionId = isDocument && firstValueOfField(row, AppConstants.VERSIONID);
    if (!versionId) {
      return of(undefined);
    }
    const request = new CachedViewRequest({ ViewIndex: 1, VersionId: String(versionId) });
    return timer(restTime).pipe(
      switchMap(() => this.bulkData.getViewerDataWithCache(request, this.isChanged)),
    );
  }

  private open(data?: ViewerDataModel): void {
    this.isOfFormerRow = false;
    this.versionId = data?.versionId() ?? '';
    this.previewPageCount = data?.getPages() ?? 0;
    if (this.previewPageCount) {
      this.turnTo(1);
    } else {
      this.showNoPreview();
    }
  }
}
