/*
 * Creates freezes and puts documents under them or releases them. The company keeps the list of
 * freezes, while a document holds only their ids; `change` is the shared path for both directions.
 */
import { randomUUID } from 'node:crypto';
import type { StoredDocument } from '../company/documents.ts';
import { emptyId } from '../company/ids.ts';
import { named } from '../company/permissions.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { audit } from './audit-trail.ts';
import { requireRight } from './document-rights.ts';

function createFreeze({ company, request }: Call) {
  const { EffectiveDate, Name, Reason } = request;
  if (!Name || !Reason) throw new ServerError('A freeze needs a name and a reason.');
  // The date must already have been read as a `Date`; a text is refused.
  if (!(EffectiveDate instanceof Date)) throw new ServerError(`"${EffectiveDate}" is no date.`);
  const freeze = named(randomUUID(), Name);
  company.freezes = [...company.freezes, freeze];
  return freeze;
}

/**
 * Loads all documents and checks all rights before the first change. If the third of three is
 * refused, the first two stay untouched and get no audit entry.
 */
function change(call: Call, action: string, changeIds: (ids: string[]) => string[]): true {
  const ids: string[] = call.request.DocumentIds;
  const documents: StoredDocument[] = ids.map((id) => call.company.getDocument(id));
  for (const stored of documents) requireRight(stored, call.user, 'modify');
  for (const stored of documents) {
    stored.FreezeIds = changeIds(stored.FreezeIds);
    audit(call, stored, action);
  }
  return true;
}

function freeze(call: Call): true {
  const { FreezeId } = call.request;
  if (!call.company.freezes.some(({ Id }) => Id === FreezeId)) {
    throw new ServerError(`There is no freeze with the id ${FreezeId}.`);
  }
  // The set keeps an id from being listed twice: freezing `[a, b]` with `b` gives `[a, b]` again.
  return change(call, 'Frozen', (ids) => [...new Set([...ids, FreezeId])]);
}

/** What holds documents back from disposal. */
export const freezeOperations: Service = {
  CreateFreeze: { run: createFreeze },
  FreezeDocuments: { run: freeze },
  UnFreezeDocuments: {
    run: (call) => {
      const { FreezeId } = call.request;
      // The empty id stands for all of them.
      return change(call, 'Released', (ids) =>
        ids.filter((id) => FreezeId !== emptyId && id !== FreezeId),
      );
    },
  },
  GetFreezesForDocs: {
    run: ({ company, request }) => {
      // Several documents may share a freeze, so ids can repeat here. Filtering the company's list
      // names each freeze once.
      const ids = (request as string[]).flatMap((id) => company.getDocument(id).FreezeIds);
      return company.freezes.filter(({ Id }) => ids.includes(Id));
    },
  },
};
