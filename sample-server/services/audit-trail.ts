/*
 * Records who did what to which document and answers queries about it. New entries are appended to
 * the company's audits, while the creation of a document is derived from the document itself
 * whenever its history is read. A query joins both, sorts them and cuts out the rows asked for.
 */
import type { Audit } from '../company/audits.ts';
import type { StoredDocument } from '../company/documents.ts';
import { assigneeName } from '../company/people.ts';
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';

/** Writes down what the user has just done. */
export function audit(
  { company, ipAddress, user }: Call,
  { Document, Version }: StoredDocument,
  action: string,
  description = '',
): void {
  company.audits.push({
    EntityId: Document.Id,
    CreatedOn: new Date(),
    UserName: user.record.Username,
    Guest: '',
    ActionType: action,
    Title: Version.Title,
    Description: description,
    IPAddressStr: ipAddress,
  });
}

/** What happened before the server was started. */
function readHistory({ ContentItems, Document, Version }: StoredDocument): Audit[] {
  return [
    {
      EntityId: Document.Id,
      CreatedOn: Document.CreatedOn,
      UserName: assigneeName(Version.CreatedBy),
      Guest: '',
      ActionType: 'Created',
      Title: Version.Title,
      Description: ContentItems.map(({ FileName }) => FileName).join(', '),
      IPAddressStr: '192.0.2.17',
    },
  ];
}

export function getEntityAudits({ company, request }: Call) {
  const { EntityId, MaxRows, SortBy, SortOrder, Start = 0 } = request;
  const stored = company.documents.find(({ Document }) => Document.Id === EntityId);
  const audits = [
    ...(stored ? readHistory(stored) : []),
    ...company.audits.filter((entry) => entry.EntityId === EntityId),
  ];
  // An empty SortBy counts as missing too, hence the || instead of ??.
  const member = (SortBy || 'CreatedOn') as keyof Audit;
  // The first entry stands for all of them. Without entries any name passes, as there is nothing
  // to sort.
  if (audits[0] && !(member in audits[0])) {
    throw new ServerError(`Audits can't be sorted by ${member}.`);
  }
  audits.sort((a, b) => (a[member] < b[member] ? -1 : Number(a[member] > b[member])));
  if (SortOrder === 'desc') audits.reverse();
  // Total counts the entries before the cut: with 25 entries, a Start of 20 and a MaxRows of 10,
  // five rows go out and Total is 25.
  return { Results: audits.slice(Start, Start + (MaxRows ?? Infinity)), Total: audits.length };
}
