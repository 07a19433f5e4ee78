import type { Company } from '../company/company.ts';
import type { StoredDocument } from '../company/documents.ts';
import { createFile } from '../files/file-types.ts';
import { drawPage } from '../files/page-picture.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';

/** What the file endpoint answers with. */
export interface ServedFile {
  /** MIME type. */
  type: string;
  content: string | Uint8Array;
}

async function serve(file: File): Promise<ServedFile> {
  return { type: file.type, content: await file.bytes() };
}

async function getImage({ company, query }: Call): Promise<ServedFile> {
  const { Version, Pages } = company.getDocumentOfVersion(query['versionId']);
  const page = Pages.find(({ TruePageNumber }) => TruePageNumber === Number(query['pageNum']));
  if (!page) throw new ServerError(`${Version.Title} has no page ${query['pageNum']}.`);
  const file = company.files.get(page.ContentItemId);
  if (file?.type.startsWith('image/')) return serve(file);
  const content = drawPage(Version.Title, page.Text, page.TruePageNumber, Pages.length);
  return { type: 'image/svg+xml', content };
}

/** What stands on the pages of a document, or on those of one of its files. */
function linesOf({ Pages }: StoredDocument, fileId?: string): string[][] {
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

function getNativeFile({ company, query }: Call): Promise<ServedFile> {
  const stored = company.getDocumentOfVersion(query['versionId']);
  return serve(nativeFileOf(company, stored, query['contentItemId']));
}

/** The signed copy is a PDF, whatever was sent out. */
function getSignedFile({ company, query }: Call): Promise<ServedFile> {
  const { envelopeId, contentItemIdx } = query;
  const stored = company.documents.find(({ SigPackages }) =>
    SigPackages.some(({ Id, ContentItems }) => Id === envelopeId && ContentItems[+contentItemIdx!]),
  );
  if (!stored) throw new ServerError('This envelope holds no signed copy.');
  const signatures = ['Signed by Olivia Hart', 'Signed by Anna Keller'];
  return serve(createFile('signed.pdf', stored.Version.Title, [...linesOf(stored), signatures]));
}

/** Functions of the file endpoint by name. */
export const fileFunctions: Service = {
  GetImage: { tokenInQuery: true, run: getImage },
  GetNativeDownload: { tokenInQuery: true, run: getNativeFile },
  GetSigContent: { tokenInQuery: true, run: getSignedFile },
};
