/*
 * Turns chosen documents into one file that waits on the server until a download or an e-mail
 * fetches it. prepareFiles collects the documents, makes copies in the wanted form, combines or
 * zips them if there are several, and stores the result in company.preparedFiles under a new path.
 * That path is the only key to the file, and preparedFile hands it out just to the user who had it
 * made.
 */
import { randomUUID } from 'node:crypto';
import { extname, parse } from 'node:path';
import type { Company } from '../company/company.ts';
import type { StoredDocument } from '../company/documents.ts';
import { createFile } from '../files/file-types.ts';
import { selectPages } from '../files/page-selection.ts';
import { createZip } from '../files/zip.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { linesOf, nativeFileOf, signedFileOf } from './document-files.ts';

/** In which form documents leave the server; the numbers travel. */
const exportTypes = { native: 0, pdf: 1, tiff: 4, signature: 6 };
const emailed = 131072;

/** The documents that are chosen by themselves or by what holds them. */
function chosenDocuments({ company, request }: Call): StoredDocument[] {
  const { DocumentIds, InboxIds, PackageIds } = request;
  // Folders count with all that idsFrom finds for them. Filtering the documents, instead of
  // collecting them per container, means that one chosen in two ways comes only once.
  const folderIds = (request.FolderIds as string[]).flatMap((id) => company.folders.idsFrom(id));
  return company.documents.filter(
    ({ Document, Folders, Inbox, Packages }) =>
      DocumentIds.includes(Document.Id) ||
      InboxIds.includes(Inbox?.Id) ||
      Folders.some(({ Id }) => folderIds.includes(Id)) ||
      Packages.some(({ PackageId }) => PackageIds.includes(PackageId)),
  );
}

/**
 * Gives a list because a native copy has one file per content item, while other forms give one
 * file or none. An empty list drops the document from the result without an error.
 */
function copyOf(company: Company, stored: StoredDocument, options: Call['request']): File[] {
  const { ExportType, PageSelection } = options;
  const { ContentItems, Version } = stored;
  if (ExportType === exportTypes.native) {
    return ContentItems.map(({ Id }) => nativeFileOf(company, stored, Id));
  }
  if (ExportType === exportTypes.signature) {
    // Documents without a signature envelope that has content are skipped.
    const signed = stored.SigPackages.find((envelope) => envelope.ContentItems.length);
    return signed ? [signedFileOf(stored)] : [];
  }
  const pages = selectPages(linesOf(stored), PageSelection);
  const extension = ExportType === exportTypes.tiff ? '.tif' : '.pdf';
  return pages.length
    ? [createFile(`${nameOf(Version.Title)}${extension}`, Version.Title, pages)]
    : [];
}

function nameOf(title: string): string {
  // Replaces each run of characters that Windows forbids in file names, and of white space, by one
  // space: "Plan: A/B" becomes "Plan A B". A title with nothing left is called document.
  return title.replace(/[\\/:*?"<>|\s]+/g, ' ').trim() || 'document';
}

/** Gives files of the same name a number. */
function withOwnNames(files: readonly File[]): [string, File][] {
  const names = new Set<string>();
  return files.map((file) => {
    const { name, ext } = parse(file.name);
    let ownName = file.name;
    // Counts on until the name is free, so three files a.pdf become a.pdf, a (2).pdf and a
    // (3).pdf. Entries of the archive would otherwise share a name.
    for (let n = 2; names.has(ownName); n++) ownName = `${name} (${n})${ext}`;
    names.add(ownName);
    return [ownName, file];
  });
}

/** Makes copies for a download or an e-mail. The answer is where they wait on the server. */
export async function prepareFiles(call: Call): Promise<string> {
  const { company, user, request } = call;
  const options = request.SendOptions;
  const documents = chosenDocuments(call);
  let files = documents.flatMap((stored) => copyOf(company, stored, options));
  // Reached when no document was chosen, or when every copy came out empty.
  if (!files.length) throw new ServerError('The options specified resulted in zero pages.');
  if (options.CombineOutput && files.length > 1) {
    // The pages are selected anew from each document, since the finished copies cannot be joined.
    // The selection thus applies to each document, not to the combined file.
    const pages = documents.flatMap((stored) =>
      selectPages(linesOf(stored), options.PageSelection),
    );
    files = [createFile(`documents${extname(files[0]!.name)}`, 'Documents', pages)];
  }
  const [single] = files;
  // A single file travels as it is; only several are packed.
  const file = files.length > 1 ? await pack(files) : single!;
  const path = `\\\\SAMPLE-01\\Temp\\${randomUUID()}\\${file.name}`;
  // The user's id is stored along with the file because preparedFile compares it later.
  company.preparedFiles.set(path, { file, userId: user.record.Id });
  const action = options.ActionType === emailed ? 'Emailed' : 'Downloaded';
  for (const stored of documents) audit(call, stored, action);
  return path;
}

async function pack(files: readonly File[]): Promise<File> {
  const entries = await Promise.all(
    withOwnNames(files).map(async ([name, file]): Promise<[string, Uint8Array]> => [
      name,
      await file.bytes(),
    ]),
  );
  return new File([createZip(entries)], 'documents.zip', { type: 'application/zip' });
}

/** A file that was prepared for this user, and no other. */
export function preparedFile({ company, user }: Call, path: string): File {
  const prepared = company.preparedFiles.get(path);
  // An unknown path and a path of another user give the same error.
  if (prepared?.userId !== user.record.Id) throw new ServerError(`There is no file ${path}.`);
  return prepared.file;
}
