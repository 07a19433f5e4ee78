/*
 * Takes files from a form upload and either makes one document of them or keeps them under new ids
 * for later use. Both ways start with filesIn, which guarantees at least one file. An import also
 * reads its details from a form field, and recognises a repeated document by the id that the
 * client chose. The answer can be wrapped in an HTML page that carries it as JSON.
 */
import { randomUUID } from 'node:crypto';
import type { Company, UserAccount } from '../company/company.ts';
import { contentTypes } from '../company/content-types.ts';
import { createDocument, type StoredDocument } from '../company/documents.ts';
import { slim } from '../company/permissions.ts';
import { securityClasses } from '../company/places.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError, toJson } from '../protocol.ts';

/** What a client tells about the document that its files are to become. */
interface DocumentDetails {
  /**
   * Chosen by the client, and the key by which a repeated upload is recognised.
   */
  Id: string;
  Title?: string;
  Keywords?: string;
  ContentTypeId?: string;
  SecurityClassId?: string;
  WorkflowId?: string;
  InboxId?: string;
  IsDraft?: boolean;
}

function filesIn(request: unknown): File[] {
  // A form mixes text fields with files. The text ones arrive as strings and are filtered out, and
  // a request that is no form counts as one without files.
  const parts = request instanceof FormData ? [...request.values()] : [];
  const files = parts.filter((part) => typeof part !== 'string');
  if (!files.length) throw new ServerError('The upload holds no file.');
  return files;
}

function importFiles({ company, request, user }: Call) {
  const files = filesIn(request);
  // Without the field the details are empty, and a new document is then refused for want of a
  // content type.
  const details: DocumentDetails = JSON.parse(request.get('additionalData') ?? '{}');
  // A client that missed the answer sends the same document again.
  let stored = company.documents.find(({ Document }) => Document.Id === details.Id);
  if (!stored) {
    // createUpload throws on an unknown content type before the document is added, so a refused
    // upload leaves none in the list.
    stored = createUpload(company, user, details, files);
    company.documents.push(stored);
  }
  // A repeat gets the version that is already stored, and its files and details are not looked at
  // again.
  return { Version: stored.Version };
}

/** Makes a document with one content item and page for each file. */
function createUpload(
  company: Company,
  { record }: UserAccount,
  details: DocumentDetails,
  files: File[],
): StoredDocument {
  const type = contentTypes.find(({ Id }) => Id === details.ContentTypeId);
  if (!type)
    throw new ServerError(`There is no content type with the id ${details.ContentTypeId}.`);
  // For a.pdf and b.pdf, first describes a.pdf and is spread into the paper below, while moreFiles
  // holds the entry for b.pdf. The list is never empty, as filesIn has checked.
  const [first, ...moreFiles] = files.map(({ name }) => ({ fileName: name, pages: [[name]] }));
  const paper = {
    id: details.Id,
    isDraft: details.IsDraft,
    workflowId: details.WorkflowId,
    contentType: type.Name,
    title: details.Title ?? '',
    keywords: details.Keywords ?? '',
    author: `${record.FirstName} ${record.LastName}`,
    daysAgo: 0,
    values: {},
    ...first!,
    moreFiles,
  };
  const now = new Date();
  const stored = createDocument(paper, company.nextNumber(), now, now);
  const inbox = company.inboxes.find(({ Id }) => Id === details.InboxId);
  // An unknown inbox or security class is passed over, unlike an unknown content type, which stops
  // the upload.
  if (inbox) stored.Inbox = slim(inbox);
  const securityClass = securityClasses.find(({ Id }) => Id === details.SecurityClassId);
  if (securityClass) {
    stored.Document.SecurityClassId = securityClass.Id;
    stored.Document.SecurityClassName = securityClass.Name;
  }
  // Items, pages and files are matched by their place. This holds as long as createDocument keeps
  // the order and gives each file exactly one page.
  stored.ContentItems.forEach((item, index) => {
    item.Length = files[index]!.size;
    company.files.set(item.Id, files[index]!);
    company.pagePictures.set(stored.Pages[index]!.Id, files[index]!);
  });
  return stored;
}

/**
 * Stores the file under a new id. GetFileIds joins these ids with commas in the order of the
 * files.
 */
function keepFile({ files }: Company, file: File): string {
  const id = randomUUID();
  files.set(id, file);
  return id;
}

/** What an upload is for, by its type. */
export const uploads: Service = {
  FileImport: { run: importFiles },
  GetFileIds: {
    run: ({ company, request }) =>
      filesIn(request)
        .map((file) => keepFile(company, file))
        .join(','),
  },
};

/** The page in which the answer to an upload travels. */
export function pageWith(envelope: unknown): string {
  // A title with "</script>" would end the element.
  const json = toJson(envelope).replaceAll('<', '\\u003c');
  return `<!doctype html><title>Upload</title><script id="postResult" type="application/json">${json}</script>`;
}
