/*
 * Sends stored results through both functions in turn, with a document without files and an empty
 * result among them.
 */
import { summarizeStatuses, toCertimoStatus } from './certimo-status';

it.each([
  [[], 'Valid'],
  [['Valid', 'Valid'], 'Valid'],
  [['Valid', 'DateNotValid'], 'Invalid'],
  [['Valid', ''], 'Invalid'],
  [['FileContentNotValid', 'NotPresent'], 'Not Present'],
])('sums up the secure dates of files: %j', (stored, expected) => {
  expect(summarizeStatuses(stored.map(toCertimoStatus))).toBe(expected);
});
