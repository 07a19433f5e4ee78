import type { PDFDocumentLoadingTask } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs';

/** What is needed to show a PDF. */
export interface PdfLibrary {
  /** Begins to read a PDF, which the library keeps until the task is destroyed. */
  open(content: Uint8Array): PDFDocumentLoadingTask;
  /** Makes what draws the pages into a container, until the signal comes. */
  createViewer(container: HTMLDivElement, end: AbortSignal): PDFViewer;
}

let library: Promise<PdfLibrary> | undefined;

/** Loads the library with the first PDF, since it is larger than the client. */
export function loadPdfLibrary(): Promise<PdfLibrary> {
  library ??= load().catch((failure: unknown) => {
    // The next PDF tries again.
    library = undefined;
    throw failure;
  });
  return library;
}

async function load(): Promise<PdfLibrary> {
  const pdf = await import('pdfjs-dist/legacy/build/pdf.mjs');
  // The viewer looks for the library there.
  Object.assign(globalThis, { pdfjsLib: pdf });
  const { EventBus, PDFViewer } = await import('pdfjs-dist/legacy/web/pdf_viewer.mjs');
  // One for all: that of a single PDF would end with it, while the next one may have begun.
  const worker = pdf.PDFWorker.create({ port: await startWorker() });
  const folder = (name: string) => new URL(`assets/pdf/${name}/`, document.baseURI).href;
  return {
    open: (data) =>
      pdf.getDocument({
        data,
        worker,
        // Pages are read when they come into sight, not all at once.
        disableAutoFetch: true,
        cMapUrl: folder('cmaps'),
        standardFontDataUrl: folder('standard_fonts'),
        wasmUrl: folder('wasm'),
      }),
    createViewer: (container, abortSignal) =>
      new PDFViewer({
        container,
        eventBus: new EventBus(),
        // Notes and filled forms are drawn, and can't be changed.
        annotationMode: pdf.AnnotationMode.ENABLE,
        annotationEditorMode: pdf.AnnotationEditorType.DISABLE,
        enableAutoLinking: false,
        removePageBorders: true,
        abortSignal,
      } as ConstructorParameters<typeof PDFViewer>[0]),
  };
}

/** A worker whose script can't be fetched would leave every PDF waiting. */
function startWorker(): Promise<Worker> {
  const worker = new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
  return new Promise((resolve, reject) => {
    worker.addEventListener('message', () => resolve(worker), { once: true });
    worker.addEventListener('error', reject, { once: true });
  });
}
