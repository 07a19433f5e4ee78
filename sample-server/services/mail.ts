/*
 * Makes the links and the text of e-mails about documents, and records sent e-mails in
 * company.mails. getEmailBody asks getProxyLink for one link per document, while sendMail takes
 * the body as the request brings it. Attachments are paths of prepared files, so preparing comes
 * before sending.
 */
import type { Call } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { escapeXml } from '../files/text.ts';
import { preparedFile } from './prepared-files.ts';

/** An address that opens a document in any browser. */
export function getProxyLink({ address, company, request }: Call): string {
  const [documentId] = request.DocumentIds;
  // Only the first document id counts. Without one, the first document found in one of the
  // packages is linked.
  const stored = documentId
    ? company.getDocument(documentId)
    : company.documents.find(({ Packages }) =>
        Packages.some(({ PackageId }) => request.PackageIds?.includes(PackageId)),
      );
  if (!stored) throw new ServerError('There is no document to link to.');
  return `${address}/#/viewer/documentversion?isEmailLink=true&Id=${stored.Version.Id}`;
}

/** What the user has written, and links to the documents unless they travel along. */
export function getEmailBody(call: Call): string {
  const { EmailOptions } = call.request;
  // Line breaks become tags after the escaping, which would otherwise turn those tags into visible
  // text.
  const text = `<p>${escapeXml(EmailOptions.Body ?? '').replaceAll('\n', '<br>')}</p>`;
  if (!EmailOptions.IsDirectLink && !EmailOptions.IsLink) return text;
  const ids: string[] = call.request.DocumentIds;
  const links = ids.map((id) => {
    const link = getProxyLink({ ...call, request: { DocumentIds: [id] } });
    const { Title } = call.company.getDocument(id).Version;
    return `<li><a href="${escapeXml(link)}">${escapeXml(Title)}</a>`;
  });
  return `${text}<ul>${links.join('')}</ul>`;
}

export function sendMail(call: Call): true {
  const { company, request } = call;
  const { Addresses, Body, Subject } = request.EmailOptions;
  // Blank parts fall away: "a; ;b" gives the two recipients a and b.
  const to = String(Addresses ?? '')
    .split(';')
    .map((address) => address.trim())
    .filter(Boolean);
  if (!to.length) throw new ServerError('The e-mail has no recipient.');
  const paths: string[] = request.Attachments ?? [];
  const isRefused = company.settings.some(
    ({ Name, Value }) => Name === 'DisableEmailAttachment' && Value === 'true',
  );
  if (paths.length && isRefused) throw new ServerError('Your company sends no attachments.');
  // preparedFile throws for a path that is not this user's, and since that happens before the
  // push, no e-mail is recorded then.
  const attachments = paths.map((path) => {
    const { name, size } = preparedFile(call, path);
    return { name, length: size };
  });
  company.mails.push({ to, subject: Subject ?? '', body: Body ?? '', attachments });
  return true;
}
