import type { Company } from '../company/company.ts';
import type { StoredDocument } from '../company/documents.ts';
import { createFile } from '../files/file-types.ts';
import { ServerError } from '../protocol.ts';

/** What stands on the pages of a document, or on those of one of its files. */
export function linesOf({ Pages }: StoredDocument, fileId?: string): string[][] {
  return Pages.filter(({ ContentItemId }) => !fileId || ContentItemId === fileId).map(({ Text }) =>
    Text.split('\n'),
  );
}

/** The file as it was sent in, or else one made of what stands on its pages. */
export function nativeFileOf(company: Company, stored: StoredDocument, id: unknown): File {
  const { ContentItems, Version } = stored;
  const item = ContentItems.find(({ Id }) => Id === id);
  if (!item) throw new ServerError(`${Version.Title} has no file with the id ${id}.`);
  return (
    company.files.get(item.Id) ?? createFile(item.FileName, Version.Title, linesOf(stored, item.Id))
  );
}

/** The signed copy is a PDF, whatever was sent out. */
export function signedFileOf(stored: StoredDocument): File {
  const signatures = ['Signed by Olivia Hart', 'Signed by Anna Keller'];
  return createFile('signed.pdf', stored.Version.Title, [...linesOf(stored), signatures]);
}
