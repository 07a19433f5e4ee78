/*
 * Walks through two ways to sign in without a password at the server itself: a code from the
 * identity provider that becomes an access token, and a key from an approval e-mail. In the first
 * test each request needs something from an earlier one, namely the connection, the cookie, the
 * code and then the token. Both end by asking the server who the new session belongs to.
 */
import assert from 'node:assert/strict';
import { createHash, randomUUID } from 'node:crypto';
import { test } from 'node:test';
import { sampleLogin } from '../company/people.ts';
import { bodyOf, useServer } from '../test-client.ts';

const server = useServer();
const { call, logIn, signIn } = server;

test('who has only the identity provider signs in there, with the client that began', async () => {
  assert.equal((await logIn('ines.martin')).Error?.Data, 'Credentials');
  const { Result: connection } = await call('User/GetZIDPConnectionSlim', 'ines.martin');
  const provider = await bodyOf(fetch(`${connection.Authority}/.well-known/openid-configuration`));
  // The provider first sees only the SHA-256 digest of this value. The value itself follows when
  // the code is redeemed, which proves that the same client is asking.
  const verifier = randomUUID();
  const redirect_uri = `${server.address}/#/login`;
  const query = new URLSearchParams({
    client_id: connection.JSClientId,
    redirect_uri,
    response_type: 'code',
    state: 's',
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
  });
  // With an answer this posts the form, without one it just opens the page. Redirects are not
  // followed, since the tests read the location header themselves.
  const authorize = (answer?: object, headers = {}, more = '') =>
    fetch(`${provider.authorization_endpoint}?${query}${more}`, {
      method: answer ? 'POST' : 'GET',
      body: answer && new URLSearchParams({ ...answer }),
      redirect: 'manual',
      headers,
    });
  const returned = (answer: Response) => {
    const url = new URL(answer.headers.get('location')!);
    // The redirect address ends in a fragment, so the parameters have to stand before "#/login" to
    // be found as a query.
    assert.deepEqual([url.hash, url.searchParams.get('state')], ['#/login', 's']);
    return url.searchParams;
  };
  assert.equal(returned(await authorize({ answer: 'refuse' })).get('error'), 'access_denied');
  // Without a cookie the provider would have to show its form, which prompt=none forbids, so it
  // answers with an error.
  const silent = await authorize(undefined, {}, '&prompt=none');
  assert.equal(returned(silent).get('error'), 'login_required');
  const login = { username: 'ines.martin', password: sampleLogin.password };
  const signedIn = await authorize(login);
  // Only the name and value go back to the server, without the attributes after the first
  // semicolon.
  const cookie = signedIn.headers.get('set-cookie')!.split(';')[0]!;

  const redeem = async (code: string, code_verifier: string) => {
    const { JSClientId: client_id } = connection;
    const body = new URLSearchParams({ client_id, code, code_verifier, redirect_uri });
    return bodyOf(fetch(provider.token_endpoint, { method: 'POST', body }));
  };
  const stolen = returned(signedIn).get('code')!;
  // The code is genuine, but 'guess' doesn't hash to the challenge that was sent with it.
  assert.equal((await redeem(stolen, 'guess')).error, 'invalid_grant');
  // The cookie now stands in for the form, so the silent request that failed before brings a fresh
  // code.
  const again = returned(await authorize(undefined, { cookie }, '&prompt=none'));
  const { access_token: OxbrelToken } = await redeem(again.get('code')!, verifier);
  const enter = (UserName: string) => call('User/LogInOxbrelIDP', { OxbrelToken, UserName });
  // The token belongs to ines.martin, so it can't open a session under another name.
  assert.equal((await enter('anna.keller')).Error?.Data, 'Credentials');
  const { Token } = (await enter('ines.martin')).Result;
  assert.equal((await call('User/GetCurrent', undefined, Token)).Result.Username, 'ines.martin');
});

test('the link in an e-mail lets the person who is asked in', async () => {
  const token = await signIn();
  const { Users } = (await call('BulkData/Get', null, token)).Result;
  const { Id: UserOrGroupId } = Users.find(({ Username }: any) => Username === 'olivia.hart');
  const request = { IncludeDocuments: true, TextCriteria: '"house rules"' };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  const { Version } = (await call('Document/Get', row.Id, token)).Result;
  const ask = { DocumentId: row.Id, VersionId: Version.Id, UserOrGroupId, SendNotification: true };
  await call('Document/RequestApproval', [ask], token);
  const [mail] = await bodyOf(fetch(`${server.address}/__test/mails`));
  const [, key] = /MobileApprovals\?key=([\w-]+)/.exec(mail.body)!;
  // The call carries no session token: the key from the e-mail is all that it needs.
  const { MAR, Token } = (await call('User/LogInMobileApproval', key)).Result;
  assert.equal(MAR.VersionId, Version.Id);
  assert.equal((await call('User/GetCurrent', undefined, Token)).Result.Username, 'olivia.hart');
});
