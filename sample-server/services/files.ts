/*
 * Answers requests for page pictures, original files, signed copies and prepared downloads. Each
 * function finds its file from the query and hands back a `ServedFile`, the common form for stored
 * and generated content.
 */
import { drawPage } from '../files/page-picture.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { nativeFileOf, signedFileOf } from './document-files.ts';
import { preparedFile } from './prepared-files.ts';

/** What the file endpoint answers with. */
export interface ServedFile {
  /** MIME type. */
  type: string;
  content: string | Uint8Array;
  /** HTTP status; 200 when not given. */
  status?: number;
  headers?: Record<string, string>;
}

/**
 * Reads the whole file into memory before answering.
 */
async function serve(file: File): Promise<ServedFile> {
  return { type: file.type, content: await file.bytes() };
}

async function getImage({ company, query }: Call): Promise<ServedFile> {
  const { Version, Pages } = company.getDocumentOfVersion(query['versionId']);
  // The query holds text, so `1` is converted to a number first. A missing number becomes `NaN`,
  // which equals no page, and ends in the error below.
  const page = Pages.find(({ TruePageNumber }) => TruePageNumber === Number(query['pageNum']));
  if (!page) throw new ServerError(`${Version.Title} has no page ${query['pageNum']}.`);
  const file = company.pagePictures.get(page.Id);
  // Only an uploaded picture is served as it is. A page without one, or with a file of another
  // type, is drawn from its text.
  if (file?.type.startsWith('image/')) return serve(file);
  const content = drawPage(Version.Title, page.Text, page.TruePageNumber, Pages.length);
  return { type: 'image/svg+xml', content };
}

function getNativeFile({ company, query }: Call): Promise<ServedFile> {
  const stored = company.getDocumentOfVersion(query['versionId']);
  return serve(nativeFileOf(company, stored, query['contentItemId']));
}

function getSignedFile({ company, query }: Call): Promise<ServedFile> {
  const { envelopeId, contentItemIdx } = query;
  // An envelope without an entry at that index, or a request without an index, finds no document
  // and is refused.
  const stored = company.documents.find(({ SigPackages }) =>
    SigPackages.some(({ Id, ContentItems }) => Id === envelopeId && ContentItems[+contentItemIdx!]),
  );
  if (!stored) throw new ServerError('This envelope holds no signed copy.');
  return serve(signedFileOf(stored));
}

/** Functions of the file endpoint by name. */
export const fileFunctions: Service = {
  GetImage: { tokenInQuery: true, run: getImage },
  GetNativeDownload: { tokenInQuery: true, run: getNativeFile },
  GetSigContent: { tokenInQuery: true, run: getSignedFile },
  DownloadZipToBrowser: {
    tokenInQuery: true,
    // A missing path becomes an empty text, so `preparedFile` gets a string in any case.
    run: (call) => serve(preparedFile(call, call.query['path'] ?? '')),
  },
  DownloadResult: {
    tokenInQuery: true,
    run: (call) => serve(preparedFile(call, call.query['exportResult'] ?? '')),
  },
};
