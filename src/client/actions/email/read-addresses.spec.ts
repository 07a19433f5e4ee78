import { isAddress, readAddresses } from './read-addresses';

it.each([
  // A column or a row of a spreadsheet.
  ['a@x.test b@y.test\tc@z.test', ['a@x.test', 'b@y.test', 'c@z.test']],
  ['a@x.test; ben.ortiz,a@x.test,', ['a@x.test', 'ben.ortiz']],
  ['Ortiz, Ben <b@x.test>', ['"Ortiz, Ben" <b@x.test>']],
  ['"Ortiz, Ben" <b@x.test>', ['"Ortiz, Ben" <b@x.test>']],
  [
    'Ann <a@x.test>, Ben <b@y.test> Eve <e@z.test>',
    ['Ann <a@x.test>', 'Ben <b@y.test>', 'Eve <e@z.test>'],
  ],
  ['a@x.test, Ben <b@y.test>', ['a@x.test', 'Ben <b@y.test>']],
  ['a@x.test <a@x.test>', ['a@x.test']],
  // Names of users may have blanks.
  ['Ben Ortiz', ['Ben Ortiz']],
  [
    'a@x.test okafor, ben.ortiz, Ann <a@x.test>',
    ['a@x.test', 'okafor', 'ben.ortiz', 'Ann <a@x.test>'],
  ],
  ['ben.ortiz, Okafor, Eva <e@x.test>', ['ben.ortiz', '"Okafor, Eva" <e@x.test>']],
  ['okafor, "Lund, okafor, Eva" <e@x.test>', ['okafor', '"Lund, okafor, Eva" <e@x.test>']],
  // Somebody who is unknown is told so, and not lost in a name.
  ['bne, okafor, Eva <e@x.test>', ['bne', 'okafor', 'Eva <e@x.test>']],
])('finds the recipients in %j', (text, recipients) => {
  const users = ['ben.ortiz', 'okafor'];
  expect(readAddresses(users, text)).toEqual(recipients);
  // They are read again with each new one, and joined by semicolons in a draft.
  expect(readAddresses(users, ...recipients)).toEqual(recipients);
  expect(readAddresses(users, recipients.join(';'))).toEqual(recipients);
});

it('knows what is no address', () => {
  const texts = ['b@x.test', 'Ben <b@x.test>', 'ben', 'ben b@x.test', 'b@', 'Ben <b>'];
  expect(texts.filter(isAddress)).toEqual(['b@x.test', 'Ben <b@x.test>']);
});
