/*
 * Checks redaction from the inside out: first which names count as secret, then the copy made of a
 * whole record, then plain texts, where patterns have to find the secrets without a parsed
 * structure.
 */
import { HttpHeaders } from '@angular/common/http';
import { isSecretName, redact, redactText } from './redactor';

describe('redactor', () => {
  it('knows secret names by their words', () => {
    const secret = [
      'qv-token',
      'Authorization',
      'UserPIN',
      'accessToken',
      'PdfPasswords',
      'PIN_CODE',
    ];
    // "Shipping", "Pinned" and "spinner" contain "pin", but a name is split at its capitals and
    // only whole words are compared.
    const plain = ['Shipping', 'Pinned', 'Tokenizer', 'UserName', 'author', 'spinner'];
    expect(secret.filter((name) => !isSecretName(name))).toEqual([]);
    expect(plain.filter(isSecretName)).toEqual([]);
  });

  it('hides secrets in a copy and cuts circles', () => {
    const request: Record<string, unknown> = {
      url: 'https://host/a?password=x%20y&page=2',
      headers: new HttpHeaders().set('qv-token', 'abc').set('Accept', 'json'),
      body: JSON.stringify({ CompressedFilePassword: 'abc', Size: 1 }),
      PdfPasswords: ['abc'],
      password: '',
      sent: new Date(0),
    };
    // The walk marks a record as '[circular]' before it enters its fields, so this reference ends
    // there; otherwise `JSON.stringify` below would throw.
    request['self'] = request;
    const copy = redact(request);
    expect(copy).toMatchObject({
      url: 'https://host/a?password=***&page=2',
      body: '{"CompressedFilePassword":"***","Size":1}',
      PdfPasswords: '***',
      password: '',
      sent: new Date(0),
    });
    // Covers the headers too, which the match above leaves out.
    expect(JSON.stringify(copy)).not.toContain('abc');
    expect(request['PdfPasswords']).toEqual(['abc']);
  });

  // Text that parses as JSON is rewritten only if something was hidden, so the 20-digit id keeps
  // digits that a parsed number would lose. Other text goes through the patterns: "Shipping=1"
  // matches because of its "pin", but `isSecretName` then leaves it alone.
  it.each([
    ['Authorization: Bearer abc.def', 'Authorization: ***'],
    ['failed for {"a":1,"token":"ab\\"c"}', 'failed for {"a":1,"token":"***"}'],
    ['failed for {"PdfPasswords":["a","b"],"b":1}', 'failed for {"PdfPasswords":"***","b":1}'],
    [
      'failed for {"body":"{\\"Password\\":\\"a\\",\\"b\\":1}"}',
      'failed for {"body":"{\\"Password\\":\\"***\\",\\"b\\":1}"}',
    ],
    ['"{\\"PIN\\":\\"12\\"}"', '"{\\"PIN\\":\\"***\\"}"'],
    ['https://host/#access_token=abc&state=1', 'https://host/#access_token=***&state=1'],
    ['{"id":12345678901234567890}', '{"id":12345678901234567890}'],
    ['Shipping=1&pin=2', 'Shipping=1&pin=***'],
    ['Wrong password: x.', 'Wrong password: ***.'],
    ['No access (Password=x)', 'No access (Password=***)'],
    ['Server=db;Password="x y";Size=1', 'Server=db;Password="***";Size=1'],
    ["{ token: 'x', id: 1 }", "{ token: '***', id: 1 }"],
    ['Password="x', 'Password=***'],
    ['<a:Password kind="text">x y</a:Password>', '<a:Password kind="text">***</a:Password>'],
    ['<Opinion>good</Opinion> Opinion: good', '<Opinion>good</Opinion> Opinion: good'],
  ])('hides secrets in the text %s', (text, expected) => {
    expect(redactText(text)).toBe(expected);
  });
});
