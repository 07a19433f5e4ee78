import { textOfReason } from './sign-in-reason';

describe('textOfReason', () => {
  const unknown = 'You have been denied access for the following reason: ';

  it.each([
    [null, ''],
    ['Credentials', 'Username or password is incorrect'],
    ['"Logout"', ''],
    ['Logout', `${unknown}Logout`],
    ['"Server is busy"', `${unknown}"Server is busy"`],
  ])('gives for the message %s the text "%s"', (message, text) => {
    expect(textOfReason(message)).toBe(text);
  });
});
