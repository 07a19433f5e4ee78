import type { PDFDocumentLoadingTask } from 'pdfjs-dist/legacy/build/pdf.mjs';
import type { PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs';

/** What is needed to show a PDF. */
export interface PdfLibrary {
  /** Begins to read a PDF in its worker. The library keeps it until the task is destroyed. */
  open(content: Uint8Array, worker: Worker): PDFDocumentLoadingTask;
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
  // Safari has it from 17.4 and Firefox from 124; without it, the first page would have no text.
  AbortSignal.any ??= abortWithAny;
  const pdf = await import('pdfjs-dist/legacy/build/pdf.mjs');
  // The viewer looks for the library there.
  Object.assign(globalThis, { pdfjsLib: pdf });
  const { EventBus, PDFViewer } = await import('pdfjs-dist/legacy/web/pdf_viewer.mjs');
  const folder = (name: string) => new URL(`assets/pdf/${name}/`, document.baseURI).href;
  return {
    open: (data, port) =>
      pdf.getDocument({
        data,
        worker: pdf.PDFWorker.create({ port }),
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
        imageResourcesPath: folder('images'),
        enableAutoLinking: false,
        removePageBorders: true,
        abortSignal,
      } as ConstructorParameters<typeof PDFViewer>[0]),
  };
}

function abortWithAny(signals: AbortSignal[]): AbortSignal {
  const either = new AbortController();
  for (const signal of signals) {
    const abort = () => either.abort(signal.reason);
    if (signal.aborted) {
      abort();
    }
    signal.addEventListener('abort', abort, { signal: either.signal });
  }
  return either.signal;
}

/** Creates what reads a PDF beside the page. Each has its own: a huge picture keeps it busy for long. */
export function createPdfWorker(): Worker {
  return new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
}

/** A worker whose script can't be fetched would leave its PDF waiting. */
export function waitForStart(worker: Worker): Promise<void> {
  return new Promise((resolve, reject) => {
    worker.addEventListener('message', () => resolve(), { once: true });
    worker.addEventListener('error', reject, { once: true });
  });
}
