import {
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { OnChanges, SimpleChanges } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxAnewFor } from '@platform/kit/anew-for';
import { OxShellService } from '@platform/shell/shell-service';
import { ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { ViewerType } from '@client/data/enums/document-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { UserService } from '@client/data/proxies/user-service';
import type { Page } from '@client/data/records/document-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { StepBar } from '@client/shell/controls/step-bar';
import type { StepNames } from '@client/shell/controls/step-bar';
import { appStrings } from '@client/strings/app-strings';
import { ESignatureView } from '../native/e-signature-view';
import { NativePage } from '../native/native-page';
import { DocumentViewerModel } from './document-viewer-model';
import type { FindPageResult } from './document-viewer-model';
import { PageList } from './page-list';

/**
 * Shows one file of a document: its pages as pictures, the file itself, or its signed copy, whichever
 * the user prefers and the document has.
 */
@Component({
  selector: 'app-document-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ESignatureView, NativePage, OxAnewFor, PageList, StepBar],
  templateUrl: './document-viewer.html',
  styleUrl: './document-viewer.scss',
})
export class DocumentViewer implements OnChanges {
  /** Another package starts the pages over. */
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  /** Whether the file itself or its signed copy is shown, which can't be zoomed by actions. */
  readonly hideActionsForNativeView = output<boolean>();
  /** Whether the rotate bar takes the place that a phone has for other bars. */
  readonly hideResizeIcons = output<boolean>();

  private readonly pageList = viewChild(PageList);

  protected readonly strings = appStrings;
  protected readonly fileNames: StepNames = {
    first: appStrings.firstItem,
    previous: appStrings.previousItem,
    next: appStrings.nextItem,
    last: appStrings.lastItem,
  };
  protected readonly turns = [
    { icon: 'mdi mdi-rotate-left', text: appStrings.rotateAllLeft, delta: -90, isForAll: true },
    { icon: 'mdi mdi-restore', text: appStrings.rotateLeft, delta: -90, isForAll: false },
    { icon: 'mdi mdi-refresh', text: appStrings.rotateRight, delta: 90, isForAll: false },
    { icon: 'mdi mdi-rotate-right', text: appStrings.rotateAllRight, delta: 90, isForAll: true },
  ];
  protected display: 'pages' | 'native' | 'signed' = 'pages';
  /** The pages of the file on show. */
  protected pages: Page[] = [];
  /** The file that is shown itself, or as its signed copy. */
  protected file?: FindPageResult;
  protected pageViewed = 1;
  protected currentItem = 1;
  protected maxItems = 1;
  protected isRotateBarShown: boolean;
  protected model!: DocumentViewerModel;
  private readonly dataStore = inject(DataStoreService);
  private readonly events = inject(VyrEventService);
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);
  private readonly userService = inject(UserService);

  constructor() {
    this.isRotateBarShown = !this.isMobile;
    const on = <T>(event: string) => this.events.on<T>(event).pipe(takeUntilDestroyed());
    on(ViewerEvents.ViewImage).subscribe(() => this.toggleViewerType(ViewerType.Image));
    on(ViewerEvents.ViewNative).subscribe(() => this.toggleViewerType(ViewerType.Native));
    on(ViewerEvents.ViewSigned).subscribe(() => this.toggleViewerType(ViewerType.ESignature));
    on<number>(ViewerEvents.UpdatePageNum).subscribe((page) => {
      this.pageViewed = Math.min(page, this.pages.length);
      this.bulkViewerDataPackage().pageViewed = this.pageViewed;
    });
    on<boolean>(ViewerEvents.DisplayRotatePages).subscribe((isZoomed) => {
      if (this.isMobile) {
        this.showRotateBar(!isZoomed && !this.isRotateBarShown);
      }
    });
  }

  ngOnChanges({ bulkViewerDataPackage }: SimpleChanges): void {
    if (bulkViewerDataPackage) {
      const { preferences, userService } = this;
      const data = this.bulkViewerDataPackage();
      this.model = new DocumentViewerModel(data, preferences, userService);
      this.showCurrentItem();
    }
  }

  protected get showsItemBar(): boolean {
    return this.maxItems > 1 && this.display !== 'signed';
  }

  protected setCurrentItem(item: number): void {
    const data = this.bulkViewerDataPackage();
    data.setCurrentPage(item);
    data.pageViewed = 1;
    this.showCurrentItem();
  }

  /** Turns the viewed page; or all, each to the new rotation of that page. */
  protected rotate(delta: number, isForAll: boolean): void {
    const viewed = this.pages[this.pageViewed - 1];
    if (viewed) {
      const rotation = (viewed.Rotation ?? 0) + delta;
      for (const page of isForAll ? this.pages : [viewed]) {
        page.Rotation = rotation;
      }
      this.pageList()?.drawAgain();
    }
  }

  private toggleViewerType(type: ViewerType): void {
    this.shell.popSlidePanel('last');
    this.model.toggleViewer(type);
    this.bulkViewerDataPackage().pageViewed = 1;
    this.showCurrentItem();
  }

  protected showRotateBar(isShown: boolean): void {
    this.isRotateBarShown = isShown;
    // Another package comes when the frame around the pages has been drawn already.
    queueMicrotask(() => this.hideResizeIcons.emit(isShown));
  }

  private showCurrentItem(): void {
    const { model } = this;
    const data = this.bulkViewerDataPackage();
    const type = model.getSelectedViewerType();
    data.viewerType = type;
    // The one that was asked for may lie behind the last file.
    this.currentItem = data.getCurrentPage();
    this.maxItems = data.getMaxPage();
    this.file = model.findPage(data.getActualPage());
    const isNative =
      type === ViewerType.Native ||
      (!!this.file && !(model.isRendered(this.file.ci) && this.file.pdto));
    this.display = type === ViewerType.ESignature ? 'signed' : isNative ? 'native' : 'pages';
    data.isPageShown = this.display === 'pages';
    this.pages = data.getPagesPerContentItem(
      data.DocumentPackage.ContentItems[this.currentItem - 1],
    );
    // Its user goes on reading when a turned tablet builds this view anew, or a pull loads the document.
    this.pageViewed = data.pageViewed = Math.min(data.pageViewed, this.pages.length || 1);
    this.dataStore.setData(DataStoreKeys.PageCount, this.pages.length);
    this.hideActionsForNativeView.emit(this.display !== 'pages');
    if (this.display !== 'pages' && this.isMobile) {
      this.showRotateBar(false);
    }
  }
}
