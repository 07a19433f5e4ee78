/*
 * Merges documents by deleting the sources and appending their files and pages to the destination.
 * Afterwards countPages numbers everything anew, which relies on the pages of one file standing
 * next to each other.
 */
import { markChanged, type StoredDocument } from '../company/documents.ts';
import type { Call } from '../operation.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';
import { deleteDocuments } from './search-result.ts';

/** Puts the files of some documents behind those of another, which alone remains. */
export function mergeDocuments(call: Call): true {
  const { company, user, request } = call;
  const destination = company.getDocument(request.DestinationDocumentId);
  // A destination that is also named as a source is dropped here, or it would be deleted and its
  // pages doubled.
  const sources = (request.SourceDocumentIds as string[])
    .map((id) => company.getDocument(id))
    .filter((stored) => stored !== destination);
  requireRight(destination, user, 'modify');
  // Comes before the destination is touched, so an error here leaves its files and pages as they
  // were.
  deleteDocuments(call, sources);
  destination.ContentItems.push(...sources.flatMap(({ ContentItems }) => ContentItems));
  destination.Pages.push(...sources.flatMap(({ Pages }) => Pages));
  countPages(destination);
  markChanged(destination, user.record.Id);
  const titles = sources.map(({ Version }) => Version.Title);
  audit(call, destination, 'Content Changed', `Merged with ${titles.join(', ')}`);
  return true;
}

/** Numbers files and pages by their places, pages both within their file and through all files. */
export function countPages({ ContentItems, Pages }: StoredDocument): void {
  ContentItems.forEach((item, index) => (item.PageOrder = index));
  Pages.forEach((page, index) => {
    const previous = Pages[index - 1];
    // The very first page has no predecessor and so counts as first too. Pages of the files A, A,
    // B get the page numbers 1, 2, 1 and the true page numbers 1, 2, 3.
    const isFirst = previous?.ContentItemId !== page.ContentItemId;
    page.PageNumber = isFirst ? 1 : previous.PageNumber + 1;
    page.TruePageNumber = index + 1;
  });
}
