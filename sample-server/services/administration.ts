/*
 * Gathers loosely related operations into one service: audits, mail, freezes and help messages are
 * handled by neighbouring modules, and only the lookup of custom lists is done here.
 */
import { customLists } from '../company/fields.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { getEntityAudits } from './audit-trail.ts';
import { freezeOperations } from './freezes.ts';
import { getEmailBody, getProxyLink, sendMail } from './mail.ts';
import { sendHelpMessage } from './support.ts';

function getCustomList({ query }: Call) {
  // Names are compared exactly, upper and lower case included, and the first match wins.
  const list = customLists.find(({ Name }) => Name === query['name']);
  if (!list) throw new ServerError(`There is no list named "${query['name']}".`);
  return { ...list, ReadOnly: true };
}

export const administrationService: Service = {
  GetCustomList: { run: getCustomList },
  GetEntityAudits: { run: getEntityAudits },
  GetProxyLink: { run: getProxyLink },
  GetEmailBody: { run: getEmailBody },
  EmailMessage: { run: sendMail },
  ...freezeOperations,
  HelpMessage: { run: sendHelpMessage },
};
