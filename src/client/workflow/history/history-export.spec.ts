/*
 * Checks the pure functions behind the export of the history, without a server or a real workbook:
 * how the text of a chat becomes rows, how records become a sheet, how the file is named and how
 * approval states are worded. Most of the cases are tables of input and expected result.
 */
import { ApprovalState } from '@client/data/enums/workflow-enums';
import { getReasonClassForApproval } from './approval-status';
import { readChatRows } from './chat-rows';
import { createSheet, historyFileName } from './history-sheets';

describe('the exported history', () => {
  // Each case has a name, the text from the server and the rows as date, user and comment. A
  // single tag becomes one line break and parts nothing, which is why "#1 of <b>two</b>" stays one
  // comment; two in a row start a new part. In the third case the comment "5/1/26, 9:05 AM" looks
  // like a date, but another date follows it, so it stays with ben's entry.
  it.each<[string, string, string[][]]>([
    [
      'parts between pairs of lines, below a heading',
      'Chat<br><br>5/1/26<br><br>ana<br><br>#1 of <b>two</b><br><br>5/2/26<br><br>System<br><br>Done',
      [
        ['5/1/26', 'ana', '#1 of \ntwo'],
        ['5/2/26', 'System', 'Done'],
      ],
    ],
    [
      'senders that only a colon ends',
      'Chat\n\n\n\n5/1 Ana.B@example.test:\n\nHello\n\n5/2 ben@example.test (qwerTY)/\n\nA &lt; B &amp; C\n\n5/3 System:\n\nDone',
      [
        ['5/1', 'Ana.B@example.test', 'Hello'],
        ['5/2', 'ben@example.test (qwerTY)', 'A < B & C'],
        ['5/3', 'System', 'Done'],
      ],
    ],
    [
      'comments with empty lines, senders and dates',
      'Chat<br><br>5/1/26, 9:05 AM<br><br>ana<br><br>Ask ben@example.test: he knows\n\nSystem: old<br><br>12/31/26, 10:05 PM<br><br>ben<br><br>5/1/26, 9:05 AM<br><br>1/1/27, 1:00 AM<br><br>ana<br><br>Thanks',
      [
        ['5/1/26, 9:05 AM', 'ana', 'Ask ben@example.test: he knows\n\nSystem: old'],
        ['12/31/26, 10:05 PM', 'ben', '5/1/26, 9:05 AM'],
        ['1/1/27, 1:00 AM', 'ana', 'Thanks'],
      ],
    ],
    ['an entry cut short', 'Chat<hr/><hr/>5/1/26', [['5/1/26', '', '']]],
    ['an empty chat', '', []],
  ])('has a row for %s', (_case, text, rows) => {
    // Object.values follows the order in which readChatRows creates the members: Date, User,
    // Comment.
    expect(readChatRows(text).map((row) => Object.values(row))).toEqual(rows);
  });

  it('names the members of records, and fits columns to their longest text', () => {
    // These lengths lie on both sides of the limit: 10 characters give 10 + 3 = 13, while 9 give
    // the least width, 10.
    const records = [{ Date: 'ten digits', Comment: 'nine char' }];
    expect(createSheet('All', records)).toEqual({
      sheet: 'All',
      data: [
        ['Date', 'Comment'],
        ['ten digits', 'nine char'],
      ],
      columns: [{ width: 13 }, { width: 10 }],
    });
    expect(createSheet('All', []).data).toEqual([]);
  });

  // The title ends at its first point, unless that is its first character: ".profile of Ana" is
  // kept whole.
  it.each([
    ['Quarterly report.final.pdf', 'Quarterly_report_History.xlsx'],
    ['Offer 5', 'Offer_5_History.xlsx'],
    ['.profile of Ana', '.profile_of_Ana_History.xlsx'],
  ])('is named after the title %s', (title, name) => {
    expect(historyFileName(title)).toBe(name);
  });

  // "Was" and "FromGroup" are cut off the state's name before its text is looked up, so WasDenied
  // reads like Denied. A state without an icon has no text either.
  it.each([
    [ApprovalState.WasDenied, 'Denied'],
    [ApprovalState.Approved, 'Approved'],
    [ApprovalState.RequestedFromGroup, 'Requested'],
    [ApprovalState.ApprovedOrDenied, 'Approved or Denied'],
    [5, undefined],
  ])('tells the approval state %i as %s', (state, text) => {
    expect(getReasonClassForApproval(state)).toBe(text);
  });
});
