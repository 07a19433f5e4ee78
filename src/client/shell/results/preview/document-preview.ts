import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { OnChanges, SimpleChanges } from '@angular/core';
import { of, switchMap, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxCard } from '@platform/components/card/card';
import { OxBackgroundColor } from '@platform/core/background-color';
import { gridStrings } from '@platform/grid/model/grid-strings';
import { AppConstants } from '@client/data/constants/app-constants';
import { EntityType } from '@client/data/enums/entity-enums';
import { CachedViewRequest } from '@client/data/records/document-records';
import { firstValueOfField, typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { ServerQuestion } from '@client/data/server/server-requests';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { StepBar } from '@client/shell/controls/step-bar';
import type { StepNames } from '@client/shell/controls/step-bar';
import { appStrings } from '@client/strings/app-strings';

const noPreviewImage = './assets/images/NoPreviewAvailable.png';

/** How long a row must stay the chosen one: a held arrow key passes many, in milliseconds. */
const restTime = 100;

/** Shows the pages of a result row as pictures, one at a time. */
@Component({
  selector: 'app-document-preview',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCard, StepBar],
  templateUrl: './document-preview.html',
  styleUrl: './document-preview.scss',
})
export class DocumentPreview implements OnChanges {
  readonly row = input<ResultRow>();
  /** Whether the document has changed since its pages may have been counted. */
  readonly isChanged = input(false);

  protected readonly strings = appStrings;
  protected readonly pagerNames: StepNames = {
    first: gridStrings.firstPage,
    previous: gridStrings.previousPage,
    next: gridStrings.nextPage,
    last: gridStrings.lastPage,
  };
  protected readonly barColor = OxBackgroundColor.LightGray;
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

  protected turnTo(page: number): void {
    this.currentPreviewPageNo = page;
    this.imageUrl = this.files.pageImage(this.versionId, page);
    this.isPictureLoading = true;
  }

  protected showNoPreview(): void {
    this.imageUrl = noPreviewImage;
    this.isPictureLoading = false;
  }

  /** Nothing for what has no pages, such as a folder. */
  private loadViewerData(): Observable<ViewerDataModel | undefined> {
    const row = this.row();
    const isDocument = row && typeOf(row) === EntityType.Document;
    const versionId = isDocument && firstValueOfField(row, AppConstants.VERSIONID);
    if (!versionId) {
      return of(undefined);
    }
    const request = new CachedViewRequest({ ViewIndex: 1, VersionId: String(versionId) });
    return timer(restTime).pipe(
      switchMap(() => this.bulkData.getViewerDataWithCache(request, this.isChanged())),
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
