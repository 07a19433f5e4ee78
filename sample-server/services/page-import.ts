/*
 * Turns uploaded files into pages of an existing document. The right, the place and the files are
 * checked before the page list changes, so a refused call leaves the document as it was.
 */
import { randomUUID } from 'node:crypto';
import { markChanged } from '../company/documents.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { countPages } from './document-merge.ts';
import { requireRight } from './document-rights.ts';

/** Puts uploaded files as pages before a page of a document or, before page 0, at its end. */
export function insertPages(call: Call): true {
  const { company, request, user } = call;
  const { BeforePage, ReplacePage, VersionId } = request.Settings;
  const stored = company.getDocumentOfVersion(VersionId);
  requireRight(stored, user, 'modify');
  const { Pages } = stored;
  // Page numbers start at 1 and indexes at 0: BeforePage 3 gives place 2, while 0 gives the
  // length, which appends.
  const place = BeforePage ? BeforePage - 1 : Pages.length;
  const neighbour = Pages[place] ?? Pages.at(-1);
  if (!neighbour || (BeforePage && !Pages[place])) {
    throw new ServerError(`"${stored.Version.Title}" has no page ${BeforePage}.`);
  }
  const files = (request.UploadedFiles as string[]).map((id) => {
    const file = company.files.get(id);
    if (!file) throw new ServerError(`There is no uploaded file with the id ${id}.`);
    return file;
  });
  const pages = files.map((file) => {
    // The new page inherits the neighbour's other members, but needs its own id, under which its
    // picture is stored.
    const page = { ...neighbour, Id: randomUUID(), Rotation: 0, Text: file.name };
    company.pagePictures.set(page.Id, file);
    return page;
  });
  // When appending, ReplacePage removes nothing, as no page stands at that place.
  Pages.splice(place, ReplacePage ? 1 : 0, ...pages);
  countPages(stored);
  markChanged(stored, user.record.Id);
  const names = files.map(({ name }) => name).join(', ');
  audit(call, stored, 'Content Changed', `${ReplacePage ? 'Replaced' : 'Added'}: ${names}`);
  return true;
}
