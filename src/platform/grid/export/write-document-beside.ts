import { writeBeside } from './write-beside';
import type { OxDocument } from './write-document';

/** Writes a table into a document. What does it, and its fonts, are loaded only then. */
export async function writeDocumentBeside(content: Omit<OxDocument, 'fonts'>): Promise<Blob> {
  const { documentFonts: fonts } = await import('./document-fonts');
  const worker = new Worker(new URL('./document.worker', import.meta.url), { type: 'module' });
  return writeBeside(worker, { ...content, fonts } satisfies OxDocument);
}
