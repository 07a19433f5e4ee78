// Reads PDFs beside the page, so that it goes on scrolling.
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
