import { customLists } from '../company/fields.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { getEntityAudits } from './audit-trail.ts';
import { sendHelpMessage } from './support.ts';

function getCustomList({ query }: Call) {
  const list = customLists.find(({ Name }) => Name === query['name']);
  if (!list) throw new ServerError(`There is no list named "${query['name']}".`);
  return { ...list, ReadOnly: true };
}

/** An address that opens the first of the documents in any browser. */
function getProxyLink({ address, company, request }: Call): string {
  const { Version } = company.getDocument(request.DocumentIds[0]);
  return `${address}/#/viewer/documentversion?isEmailLink=true&Id=${Version.Id}`;
}

export const administrationService: Service = {
  GetCustomList: { run: getCustomList },
  GetEntityAudits: { run: getEntityAudits },
  GetProxyLink: { run: getProxyLink },
  HelpMessage: { run: sendHelpMessage },
};
