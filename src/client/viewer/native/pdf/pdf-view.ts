import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  NgZone,
  ViewEncapsulation,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { AfterViewInit, OnChanges, OnDestroy } from '@angular/core';
import type { PDFDocumentLoadingTask } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs';
import { GestureRecognizer } from '@platform/components/gestures/gesture-recognizer';
import { OxNewVersion } from '@platform/core/new-version';
import { createPdfWorker, loadPdfLibrary, waitForStart } from './pdf-library';

/** The size from which a PDF is zoomed: as wide as the view, or the whole page in sight. */
export type PdfBaseScale = 'page-width' | 'page-fit';

/** How long fingers rest before the pages are drawn in their new size, in milliseconds. */
const drawingDelay = 400;
/** How long the library may take to put a PDF away, in milliseconds. */
const closingTime = 1000;

/** Shows the pages of a PDF below each other, with text that can be selected. It fills its container. */
@Component({
  selector: 'app-pdf-view',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    <div
      #container
      class="app-pdf-container"
      role="region"
      tabindex="0"
      [attr.aria-label]="label()"
    >
      <div class="pdfViewer"></div>
    </div>
  `,
  styleUrl: './pdf-view.scss',
})
export class PdfView implements AfterViewInit, OnChanges, OnDestroy {
  readonly content = input.required<Blob>();
  /** What assistive technology calls the document. */
  readonly label = input('');
  readonly baseScale = input<PdfBaseScale>('page-width');
  /** Factor on the base scale. */
  readonly zoom = input(1);
  /** In steps of 90 degrees. */
  readonly rotation = input(0);

  /** Tells the number of the page in view. */
  readonly pageChange = output<number>();
  /** Tells how many pages the document has. */
  readonly documentLoad = output<number>();
  /** The file is damaged, has a password, or is no PDF. */
  readonly documentError = output<void>();

  private readonly container = viewChild.required<ElementRef<HTMLDivElement>>('container');

  private readonly newVersion = inject(OxNewVersion);
  private readonly zone = inject(NgZone);
  private readonly end = new AbortController();
  private worker?: Worker;
  private loading?: PDFDocumentLoadingTask;
  /** The page that the library reads, or has read last. */
  private lastPage?: Promise<unknown>;
  private viewer?: PDFViewer;
  /** The factor on the base scale: the given one, or that of two fingers. */
  private factor = 1;

  ngAfterViewInit(): void {
    const fail = () => this.tell(() => this.documentError.emit());
    // Drawing, scrolling and measuring concern nobody else.
    this.zone
      .runOutsideAngular(() => this.open())
      // An update may have taken the library away.
      .catch((failure: unknown) => this.newVersion.explain(failure).subscribe({ error: fail }));
  }

  ngOnChanges(): void {
    this.factor = this.zoom();
    this.zone.runOutsideAngular(() => this.arrangePages());
  }

  ngOnDestroy(): void {
    this.end.abort();
    this.viewer?.setDocument(null as never);
    this.zone.runOutsideAngular(() => this.close());
  }

  private async open(): Promise<void> {
    this.worker = createPdfWorker();
    const [library, content] = await Promise.all([
      loadPdfLibrary(),
      this.content().arrayBuffer(),
      waitForStart(this.worker),
    ]);
    if (this.end.signal.aborted) {
      return;
    }
    this.loading = library.open(new Uint8Array(content), this.worker);
    const pdf = await this.loading.promise;
    const getPage = pdf.getPage.bind(pdf);
    pdf.getPage = (number) => {
      const page = getPage(number);
      this.lastPage = page;
      return page;
    };
    // The viewer would wait for ever for a first page that can't be read.
    await pdf.getPage(1);
    if (this.end.signal.aborted) {
      return;
    }
    const { nativeElement } = this.container();
    const viewer = library.createViewer(nativeElement, this.end.signal);
    viewer.eventBus.on('pagesinit', () => {
      this.viewer = viewer;
      this.arrangePages();
      this.followSize(nativeElement);
      this.followFingers(nativeElement, viewer);
      this.tell(() => this.documentLoad.emit(pdf.numPages));
    });
    viewer.eventBus.on('pagechanging', ({ pageNumber }: { pageNumber: number }) =>
      this.tell(() => this.pageChange.emit(pageNumber)),
    );
    viewer.setDocument(pdf);
  }

  private close(): void {
    // The library reports a page that is cut off as an error.
    const closing = Promise.allSettled([this.lastPage]).then(() => this.loading?.destroy());
    const timeOut = new Promise((resolve) => setTimeout(resolve, closingTime));
    void Promise.race([closing, timeOut]).finally(() => this.worker?.terminate());
  }

  /** Keeps the pages in their scale when a splitter is moved or a phone is turned. */
  private followSize(container: HTMLElement): void {
    const observer = new ResizeObserver(() => this.arrangePages());
    observer.observe(container);
    this.end.signal.addEventListener('abort', () => observer.disconnect());
  }

  /** Zooms the pages between two fingers. */
  private followFingers(container: HTMLElement, viewer: PDFViewer): void {
    let firstScale = 1;
    const recognizer = new GestureRecognizer(container, ({ type, scale, center }) => {
      if (type === 'pinchstart') {
        firstScale = viewer.currentScale;
      } else if (type === 'pinchmove') {
        const scaleFactor = (firstScale * scale) / viewer.currentScale;
        viewer.updateScale({ scaleFactor, drawingDelay, origin: [center.x, center.y] });
        this.factor = viewer.currentScale / this.fitPage(viewer);
      }
    });
    this.end.signal.addEventListener('abort', () => recognizer.destroy());
  }

  private arrangePages(): void {
    const { viewer } = this;
    if (viewer) {
      viewer.pagesRotation = this.rotation() % 360;
      // The same scale again leaves the place where the user reads.
      viewer.currentScale = this.fitPage(viewer) * this.factor;
    }
  }

  /** The scale at which the first page fits. */
  private fitPage(viewer: PDFViewer): number {
    const { clientWidth, clientHeight } = this.container().nativeElement;
    const { width, height, scale } = viewer.getPageView(0) as Record<string, number>;
    const forWidth = (clientWidth / width) * scale;
    return this.baseScale() === 'page-width'
      ? forWidth
      : Math.min(forWidth, (clientHeight / height) * scale);
  }

  private tell(event: () => void): void {
    if (!this.end.signal.aborted) {
      this.zone.run(event);
    }
  }
}
