/*
 * Turns a question into a mail: placeholders in the template are filled with escaped values, and
 * the uploads under the caller's support folder become attachments. The mail keeps just their
 * names and lengths, and the temporary files are dropped afterwards.
 */
import { escapeXml } from '../files/text.ts';
import { companyInstances } from '../company/connections.ts';
import type { Call } from '../operation.ts';
import { supportFolderOf } from './file-transfer.ts';

/** Sends a user's question to the support team, with the files that were uploaded for it. */
export function sendHelpMessage(call: Call): true {
  const { company, user, request } = call;
  // The keys are the names a template may put in braces. Other placeholders, such as {phone}, stay
  // as they are.
  const values: Record<string, string> = {
    uri: request.ContextURI,
    user: user.record.Username,
    company: companyInstances[0]!.CompanyName,
    message: request.Message,
  };
  const folder = supportFolderOf(call);
  const paths = [...company.temporaryFiles.keys()].filter((path) => path.startsWith(folder));
  company.mails.push({
    to: ['support@example.com'],
    subject: 'Support Request',
    body: String(request.BodyTemplate).replace(/\{(\w+)\}/g, (placeholder, name) =>
      name in values ? escapeXml(values[name] ?? '') : placeholder,
    ),
    attachments: paths.map((path) => ({
      name: path.slice(folder.length),
      length: company.temporaryFiles.get(path)!.length,
    })),
  });
  // This comes after the lengths were read, and keeps the files out of the user's next question.
  for (const path of paths) company.temporaryFiles.delete(path);
  return true;
}
