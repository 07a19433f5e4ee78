import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  Input,
  NgZone,
  afterNextRender,
  inject,
  input,
  viewChild,
  viewChildren,
} from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import type { Page } from '@client/data/records/document-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { AppPage } from './app-page';
import type { Point } from './app-page';
import { toRotation } from './page-drawing';
import type { PageFit } from './page-drawing';

/** How many pages are added at once while the user scrolls. */
const pagesPerStep = 10;

/**
 * The pages of one file, below each other. It tells which of them is being read, and keeps that one in
 * its place whenever pages get another size.
 */
@Component({
  selector: 'app-page-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppPage, OxGrowingList],
  template: `
    <div #list="oxGrowingList" [oxGrowingList]="pages()" [step]="pagesPerStep">
      @for (page of list.shown; track page) {
        <app-page
          [page]="page"
          [versionId]="versionId()"
          [rotation]="toRotation(page.Rotation)"
          [area]="area"
        />
      }
    </div>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      container-type: size;
      overflow: auto;
      background: var(--ox-color-surface-sunken);
      /* Not every browser has it, and two would scroll twice as far. */
      overflow-anchor: none;
    }
  `,
  host: { tabindex: '0', role: 'region', '[attr.aria-label]': 'strings.pageLocation' },
})
export class PageList implements OnDestroy {
  readonly pages = input.required<Page[]>();
  readonly versionId = input.required<string>();

  private readonly list = viewChild.required(OxGrowingList);
  private readonly pageViews = viewChildren(AppPage);

  protected readonly strings = appStrings;
  protected readonly pagesPerStep = pagesPerStep;
  protected readonly toRotation = toRotation;
  protected readonly area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private viewed = 1;
  /** Where the page that is being read begins, in pixels from the first one. */
  private viewedTop = 0;
  /** What is in the middle of the area; missing while that page has no picture. */
  private place?: { page: AppPage; point: Point };
  /** The size of the area into which the pages are fitted. */
  private fittedSize = '';
  private readonly observers: ResizeObserver[] = [];
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly events = inject(VyrEventService);
  private readonly zone = inject(NgZone);

  constructor() {
    this.events
      .on<PageFit>(ViewerEvents.ZoomTo)
      .pipe(takeUntilDestroyed())
      .subscribe((fit) => this.zoomTo(fit));
    inject(DataStoreService)
      .lateData.pipe(takeUntilDestroyed())
      .subscribe(() => this.fitPages());
    afterNextRender(() => this.zone.runOutsideAngular(() => this.begin()));
  }

  /** The number of the page that is being read; the first one given is the page to begin at. */
  @Input()
  set pageViewed(page: number) {
    this.viewed = page;
    this.viewedTop = this.findTop();
  }

  ngOnDestroy(): void {
    this.observers.forEach((observer) => observer.disconnect());
  }

  /** Draws the pages with the rotations that their records have now, that on show from its top. */
  drawAgain(): void {
    this.changeDetector.detectChanges();
    const { clientHeight } = this.area;
    const { offsetHeight } = this.list().element.children[this.viewed - 1] as HTMLElement;
    this.viewedTop = this.findTop();
    // A low page comes into the middle, or the next one would count as the one that is read.
    this.area.scrollTop = this.viewedTop - Math.max(0, clientHeight - offsetHeight) / 2;
  }

  private begin(): void {
    if (this.viewed > 1) {
      // Pages that are made outside the zone would not be drawn when their pictures have come.
      this.zone.run(() => this.list().showUpTo(this.viewed - 1));
      this.viewedTop = this.findTop();
      this.area.scrollTop = this.viewedTop;
    }
    this.area.addEventListener('scroll', () => this.followScrolling(), { passive: true });
    this.observe(this.area, () => this.fitPages());
    this.observe(this.list().element, () => {
      this.holdPlace();
      this.notePlace();
    });
  }

  private observe(element: HTMLElement, answer: () => void): void {
    const observer = new ResizeObserver(answer);
    observer.observe(element);
    this.observers.push(observer);
  }

  /** What the user reads in the middle stays there. */
  private zoomTo(fit: PageFit): void {
    const viewed = this.pageViews()[this.viewed - 1];
    const point = viewed?.findPoint(this.findMiddle());
    this.pageViews().forEach((page) => page.zoomTo(fit));
    if (point) {
      viewed!.scrollTo(point, this.findMiddle());
    }
    this.viewedTop = this.findTop();
    if (this.pageViews().some((page) => page.isZoomed)) {
      this.events.broadcast(ViewerEvents.DisplayRotatePages, true);
    }
  }

  /**
   * Fits the pages into an area of another size, on a tablet that is turned, say, or by preferences
   * that have come after them.
   */
  private fitPages(): void {
    const { area, place } = this;
    // Who sees how the document begins still does.
    const isAtTop = area.scrollTop === 0;
    this.pageViews().forEach((page) => page.fitAgain());
    area.scrollTop = isAtTop ? 0 : this.findTop();
    if (!isAtTop) {
      place?.page.scrollTo(place.point, this.findMiddle());
    }
    this.viewedTop = this.findTop();
    this.fittedSize = this.sizeOfArea();
    this.notePlace();
  }

  /** Runs outside Angular's zone, which only a change of the page concerns. */
  private followScrolling(): void {
    if (this.sizeOfArea() !== this.fittedSize) {
      // Not the user has scrolled, but the browser, since there is less below.
      return;
    }
    this.holdPlace();
    const page = this.findViewedPage();
    if (page !== this.viewed) {
      this.zone.run(() => this.events.broadcast(ViewerEvents.UpdatePageNum, page));
    }
    this.notePlace();
  }

  private notePlace(): void {
    const page = this.pageViews()[this.viewed - 1];
    const point = page?.findPoint(this.findMiddle());
    this.place = page && point && Number.isFinite(point.y) ? { page, point } : undefined;
  }

  private sizeOfArea(): string {
    return `${this.area.clientWidth} ${this.area.clientHeight}`;
  }

  /**
   * Finds the page that is being read: the one in the middle of the area or, near the ends of the
   * document, above or below that, or else a short first or last page would never be it.
   */
  private findViewedPage(): number {
    const { scrollTop, scrollHeight, clientHeight } = this.area;
    const scrollBottom = scrollHeight - clientHeight - scrollTop;
    const middle = clientHeight / 2;
    const line =
      scrollTop <= scrollBottom
        ? Math.min(scrollTop, middle)
        : Math.max(clientHeight - scrollBottom, middle);
    const pages = Array.from(this.list().element.children) as HTMLElement[];
    return pages.findLastIndex(({ offsetTop }) => offsetTop <= scrollTop + line) + 1;
  }

  /** Scrolls with the page that is being read when one above it has come, and is higher than its place. */
  private holdPlace(): void {
    const top = this.findTop();
    if (top !== this.viewedTop) {
      this.area.scrollTop += top - this.viewedTop;
      this.viewedTop = top;
    }
  }

  private findTop(): number {
    const page = this.list().element.children[this.viewed - 1] as HTMLElement | undefined;
    return page?.offsetTop ?? 0;
  }

  private findMiddle(): Point {
    const { left, top, width, height } = this.area.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  }
}
