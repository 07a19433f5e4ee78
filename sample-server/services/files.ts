import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { drawPage } from './page-picture.ts';

/** What the file endpoint answers with. */
export interface ServedFile {
  /** MIME type. */
  type: string;
  content: string | Uint8Array;
}

async function getImage({ company, query }: Call): Promise<ServedFile> {
  const { Version, Pages } = company.getDocumentOfVersion(query['versionId']);
  const page = Pages.find(({ TruePageNumber }) => TruePageNumber === Number(query['pageNum']));
  if (!page) throw new ServerError(`${Version.Title} has no page ${query['pageNum']}.`);
  const file = company.files.get(page.ContentItemId);
  if (file?.type.startsWith('image/')) return { type: file.type, content: await file.bytes() };
  const content = drawPage(Version.Title, page.Text, page.TruePageNumber, Pages.length);
  return { type: 'image/svg+xml', content };
}

/** Functions of the file endpoint by name. */
export const fileFunctions: Service = {
  GetImage: { tokenInQuery: true, run: getImage },
};
