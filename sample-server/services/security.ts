/*
 * Reads and changes the security class of documents, packages, folders and inboxes, which clients
 * address by id alone. Both operations try documents first, then packages, then containers.
 * Documents and packages carry their class themselves, while the classes of folders and inboxes
 * lie apart in company.containerClasses.
 */
import type { Company } from '../company/company.ts';
import { emptyId } from '../company/ids.ts';
import { securityClasses } from '../company/places.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

/** Who may see a document, package, folder or inbox is decided by its security class. */
function getSecurityInformation(company: Company, id: unknown) {
  const document = company.documents.find(({ Document }) => Document.Id === id);
  if (document) {
    const { CreatedOn, ModifiedOn, SecurityClassId } = document.Document;
    return { Id: id, Title: document.Version.Title, SecurityClassId, CreatedOn, ModifiedOn };
  }
  const found = company.packages.find(({ Id }) => Id === id);
  if (found) {
    const { CreatedOn, ModifiedOn, SecurityClassId, Title } = found;
    return { Id: id, Title, SecurityClassId, CreatedOn, ModifiedOn };
  }
  // Folders and inboxes are searched as one list, since both have an id and a name.
  const container = [...company.folders.all, ...company.inboxes].find(({ Id }) => Id === id);
  if (!container) throw new ServerError(`There is nothing with the id ${id}.`);
  // A container whose class was never set counts as having the first security class. Its creation
  // date is a fixed one, as months count from 0 here: 4 March 2021.
  return {
    Id: id,
    Title: container.Name,
    SecurityClassId: company.containerClasses.get(container.Id) ?? securityClasses[0]!.Id,
    CreatedOn: new Date(Date.UTC(2021, 2, 4)),
    ModifiedOn: null,
  };
}

function setSecurityInformation(call: Call) {
  const { company, request, user } = call;
  const { CreatedOn, Id, SecurityClassId } = request;
  // Expects a date that has already been turned into a Date object; text is refused, even if it
  // reads like a date.
  if (!(CreatedOn instanceof Date)) throw new ServerError(`"${CreatedOn}" is no date.`);
  // Stands for taking the class away, when the request names none. An id that is given but unknown
  // is an error instead.
  const noClass = { Id: emptyId, Name: '' };
  const securityClass = SecurityClassId
    ? securityClasses.find((candidate) => candidate.Id === SecurityClassId)
    : noClass;
  if (!securityClass) throw new ServerError(`There is no security class ${SecurityClassId}.`);
  const document = company.documents.find(({ Document }) => Document.Id === Id);
  const found = company.packages.find((candidate) => candidate.Id === Id);
  if (document) {
    // The right is checked before the first change. Id and name of the class are both stored in
    // the document and must be set together.
    requireRight(document, user, 'modify');
    document.Document.SecurityClassId = securityClass.Id;
    document.Document.SecurityClassName = securityClass.Name;
    audit(call, document, 'Rights Modified', securityClass.Name);
  } else if (found) {
    found.SecurityClassId = securityClass.Id;
  } else {
    company.containerClasses.set(Id, securityClass.Id);
  }
  // Reads the stored state back, so the answer has the same shape as that of
  // GetSecurityInformation.
  return getSecurityInformation(company, Id);
}

export const securityOperations: Service = {
  GetSecurityInformation: {
    run: ({ company, request }) => getSecurityInformation(company, request),
  },
  SetSecurityInformation: { run: setSecurityInformation },
};
