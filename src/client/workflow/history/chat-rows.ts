import { textOfMarkup } from '@platform/core/escape-html';
/** An entry of a workflow's chat as it stands in a spreadsheet. */
export interface ChatRow {
  Date: string;
  User: string;
  Comment: string;
}

/** Ends a part of an entry. No text that somebody typed holds it. */
const mark = '\0';
const tag = /<\/?[^>]+(?:>|$)/g;
const emailName = String.raw`(?<![\w.-])[\w.-]+@[\w.-]+\.[\w-]+`;
/** A sender with a code of six letters, such as "ana@example.test (qwerty):". */
const senderWithCode = new RegExp(String.raw`(${emailName}[ /]+[([][a-z]{6}[)\]]+)[:/]`, 'gi');
const sender = new RegExp(`(${emailName})[:/]`, 'gi');

/** The entries of a chat in the server's form for spreadsheets: below a heading, three parts each. */
export function readChatRows(text: string): ChatRow[] {
  const parts = text
    .replaceAll(mark, '')
    .replace(tag, '\n')
    .replace(senderWithCode, `${mark}$1`)
    .replace(sender, `${mark}$1`)
    .replaceAll('System:', `${mark}System`)
    .replace(/\n{4}|\n{2}/g, mark)
    .split(mark)
    .slice(1)
    // Without tags, all that is left of the markup are characters such as "&amp;".
    .map((text) => textOfMarkup(text).trim());
  return Array.from({ length: Math.ceil(parts.length / 3) }, (_, row) => {
    const [Date = '', User = '', Comment = ''] = parts.slice(3 * row);
    return { Date, User, Comment };
  });
}
