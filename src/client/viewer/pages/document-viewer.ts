import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  Output,
  QueryList,
  ViewChild,
  ViewChildren,
  afterNextRender,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnChanges, OnDestroy, SimpleChanges } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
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
import { AppPage } from './app-page';
import type { Point } from './app-page';
import { DocumentViewerModel } from './document-viewer-model';
import type { FindPageResult } from './document-viewer-model';
import { toRotation } from './page-drawing';
import type { PageFit } from './page-drawing';

/** How many pages are added at once while the user scrolls. */
const pagesPerStep = 10;

/**
 * Shows one file of a document: its pages as pictures, the file itself, or its signed copy, whichever
 * the user prefers and the document has.
 */
@Component({
  selector: 'app-document-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppPage, ESignatureView, NativePage, OxGrowingList, StepBar],
  templateUrl: './document-viewer.html',
  styleUrl: './document-viewer.scss',
})
export class DocumentViewer implements AfterViewInit, OnChanges, OnDestroy {
  /** Another package starts the pages over. */
  @Input({ required: true }) bulkViewerDataPackage!: ViewerDataModel;

  /** Whether the file itself or its signed copy is shown, which can't be zoomed by actions. */
  @Output() readonly hideActionsForNativeView = new EventEmitter<boolean>(true);
  /** Whether the rotate bar takes the place that a phone has for other bars. */
  @Output() readonly hideResizeIcons = new EventEmitter<boolean>(true);

  @ViewChild(OxGrowingList) private readonly list?: OxGrowingList<Page>;
  @ViewChildren(AppPage) private readonly pageViews!: QueryList<AppPage>;

  protected readonly strings = appStrings;
  protected readonly pagesPerStep = pagesPerStep;
  protected readonly toRotation = toRotation;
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
  private readonly scrolling = new AbortController();
  private resizeObserver?: ResizeObserver;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly dataStore = inject(DataStoreService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(VyrEventService);
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);
  private readonly userService = inject(UserService);
  private readonly zone = inject(NgZone);

  constructor() {
    afterNextRender(() => this.returnToPage(this.bulkViewerDataPackage.pageViewed));
    this.isRotateBarShown = !this.isMobile;
    const on = <T>(event: string) => this.events.on<T>(event).pipe(takeUntilDestroyed());
    on(ViewerEvents.ViewImage).subscribe(() => this.toggleViewerType(ViewerType.Image));
    on(ViewerEvents.ViewNative).subscribe(() => this.toggleViewerType(ViewerType.Native));
    on(ViewerEvents.ViewSigned).subscribe(() => this.toggleViewerType(ViewerType.ESignature));
    on<PageFit>(ViewerEvents.ZoomTo).subscribe((fit) => this.zoomTo(fit));
    on<number>(ViewerEvents.UpdatePageNum).subscribe((page) => {
      this.pageViewed = Math.min(page, this.pages.length);
      this.bulkViewerDataPackage.pageViewed = this.pageViewed;
    });
    on<boolean>(ViewerEvents.DisplayRotatePages).subscribe((isZoomed) => {
      if (this.isMobile) {
        this.showRotateBar(!isZoomed && !this.isRotateBarShown);
      }
    });
  }

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      const { signal } = this.scrolling;
      const options = { capture: true, passive: true, signal };
      this.element.addEventListener(
        'scroll',
        ({ target }) => this.followScrolling(target),
        options,
      );
      let middle = this.findMiddle();
      this.resizeObserver = new ResizeObserver(() => {
        this.keepPlace(middle, () => this.pageViews.forEach((page) => page.fitAgain()));
        middle = this.findMiddle();
      });
      this.resizeObserver.observe(this.element);
    });
  }

  ngOnChanges({ bulkViewerDataPackage }: SimpleChanges): void {
    if (bulkViewerDataPackage) {
      const { preferences, userService } = this;
      const data = this.bulkViewerDataPackage;
      this.model = new DocumentViewerModel(data, preferences, userService);
      this.showCurrentItem();
    }
  }

  ngOnDestroy(): void {
    this.scrolling.abort();
    this.resizeObserver?.disconnect();
  }

  protected get showsItemBar(): boolean {
    return this.maxItems > 1 && this.display !== 'signed';
  }

  protected setCurrentItem(item: number): void {
    const { bulkViewerDataPackage: data } = this;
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
      this.keepPlace(this.findMiddle(), () => this.changeDetector.detectChanges());
    }
  }

  private zoomTo(fit: PageFit): void {
    this.keepPlace(this.findMiddle(), () => this.pageViews.forEach((page) => page.zoomTo(fit)));
    if (this.pageViews.some((page) => page.isZoomed)) {
      this.events.broadcast(ViewerEvents.DisplayRotatePages, true);
    }
  }

  /** Runs outside Angular's zone, which only a change of the page concerns. */
  private followScrolling(area: EventTarget | null): void {
    if (this.list && area === this.list.element) {
      const page = this.findViewedPage(this.list.element);
      if (page !== this.pageViewed) {
        this.zone.run(() => this.events.broadcast(ViewerEvents.UpdatePageNum, page));
      }
    }
  }

  /**
   * Finds the page that is being read: the one in the middle of the area or, near the ends of the
   * document, above or below that, or else a short first or last page would never be it.
   */
  private findViewedPage({ scrollTop, scrollHeight, clientHeight, children }: HTMLElement): number {
    const scrollBottom = scrollHeight - clientHeight - scrollTop;
    const middle = clientHeight / 2;
    const line =
      scrollTop <= scrollBottom
        ? Math.min(scrollTop, middle)
        : Math.max(clientHeight - scrollBottom, middle);
    const pages = Array.from(children) as HTMLElement[];
    return pages.findLastIndex(({ offsetTop }) => offsetTop <= scrollTop + line) + 1;
  }

  /** Draws the pages in another way. What the user reads in the middle stays there. */
  private keepPlace(middle: Point, draw: () => void): void {
    const viewed = this.pageViews.get(this.pageViewed - 1);
    const point = viewed?.findPoint(middle);
    draw();
    if (point) {
      viewed!.scrollTo(point, this.findMiddle());
    }
  }

  private findMiddle(): Point {
    const { left, top, width, height } = this.element.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  }

  private toggleViewerType(type: ViewerType): void {
    this.shell.popSlidePanel('last');
    this.model.toggleViewer(type);
    this.showCurrentItem();
  }

  protected showRotateBar(isShown: boolean): void {
    this.isRotateBarShown = isShown;
    this.hideResizeIcons.emit(isShown);
  }

  /** A tablet that is turned builds this view anew, and its user goes on reading. */
  private returnToPage(page: number): void {
    if (page > 1 && this.list) {
      this.list.showUpTo(page - 1);
      this.list.element.children[page - 1]?.scrollIntoView();
    }
  }

  private showCurrentItem(): void {
    const { bulkViewerDataPackage: data, model } = this;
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
    this.pages = data.getPagesPerContentItem(
      data.DocumentPackage.ContentItems[this.currentItem - 1],
    );
    this.pageViewed = 1;
    this.dataStore.setData(DataStoreKeys.PageCount, this.pages.length);
    this.hideActionsForNativeView.emit(this.display !== 'pages');
    if (this.display !== 'pages' && this.isMobile) {
      this.showRotateBar(false);
    }
  }
}
