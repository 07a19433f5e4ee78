/*
 * Appends messages to the chat kept on a document in a workflow and answers with the chat as one
 * string. Both operations find the document by its workflow id and end in the same formatter, so
 * the caller gets the chat in the order and under the filters of its own request.
 */
import type { ChatEntry } from '../company/workflow-documents.ts';
import { escapeXml } from '../files/text.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { documentInWorkflow } from './workflow-documents.ts';

/**
 * No time zone is given, so dates appear in the server's local one.
 */
const dateFormat = new Intl.DateTimeFormat('en-US', { dateStyle: 'short', timeStyle: 'short' });
const sortOrders = ['Oldest To Newest', 'Newest To Oldest'];

/** The chat as markup, or in the plain form that is written into spreadsheets. */
function formatChat(chat: readonly ChatEntry[], request: Call['request']): string {
  const { HistorySortOrder, IncludeSystemChat, IncludeUserChat, IsHistoryDownload } = request;
  if (!sortOrders.includes(HistorySortOrder)) {
    throw new ServerError(`There is no sort order "${HistorySortOrder}".`);
  }
  // An entry without a user name counts as a system entry. Filtering also makes a new array, so
  // the reversal below leaves the stored chat in its order.
  const entries = chat.filter(({ userName }) => (userName ? IncludeUserChat : IncludeSystemChat));
  if (HistorySortOrder === 'Newest To Oldest') entries.reverse();
  if (!entries.length) return '';
  const texts = entries.map(({ date, userName, text }) => ({
    date: dateFormat.format(date),
    name: userName || 'System',
    text,
  }));
  // One entry gives four parts here: the heading, the date, the name and the text.
  return IsHistoryDownload
    ? ['Chat', ...texts.flatMap(({ date, name, text }) => [date, name, text])].join('<br><br>')
    : texts
        .map(
          ({ date, name, text }) =>
            `<div style="margin-bottom: 8px"><b style="color: #2f6f73">${name}</b> ${date}<br>${text}</div>`,
        )
        .join('');
}

function addToChat({ company, user, request }: Call): string {
  const { chat } = documentInWorkflow(company, request.WFDocumentId).document;
  const text = String(request.Message ?? '').trim();
  if (!text) throw new ServerError('The message is empty.');
  // Escaped on the way in, because the formatter puts texts into its markup as they are.
  chat.push({ date: new Date(), userName: user.record.Username, text: escapeXml(text) });
  return formatChat(chat, request);
}

export const workflowChatOperations: Service = {
  AddToChat: { run: addToChat },
  GetFormattedChat: {
    run: ({ company, request }) =>
      formatChat(documentInWorkflow(company, request.WFDocumentId).document.chat, request),
  },
};
