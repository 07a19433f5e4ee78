/*
 * Checks what textOfReason returns for each message twice: for an address the client itself led
 * to, and for one from outside.
 */
import { textOfReason } from './sign-in-reason';

describe('textOfReason', () => {
  const unknown = 'You have been denied access for the following reason: ';

  // The quotes are part of the message: "Logout" with them stays silent, without them it counts as
  // unknown.
  it.each([
    [null, '', ''],
    ['Credentials', 'Username or password is incorrect', 'Username or password is incorrect'],
    ['"Logout"', '', ''],
    ['Logout', `${unknown}Logout`, ''],
    ['"Server is busy"', `${unknown}"Server is busy"`, ''],
  ])('gives for the message %s the text "%s", and "%s" from outside', (message, text, outside) => {
    expect(textOfReason(message, true)).toBe(text);
    expect(textOfReason(message, false)).toBe(outside);
  });
});
