/*
 * Drives a running server over HTTP, as its clients do. signIn gives a token, call sends it with
 * an operation and reads the parsed answer, and post returns the raw response where status or text
 * matter. Addresses below /__test/ steer the server itself: they reset its data, make coming calls
 * fail and list the calls received. The server keeps what a test changes, so a test that alters a
 * password or preference resets it afterwards.
 */
import assert from 'node:assert/strict';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { test } from 'node:test';
import { sampleLogin } from './company/people.ts';
import { fromJson, toJson } from './protocol.ts';
import { bodyOf, useServer } from './test-client.ts';

const server = useServer();
const { post, call, logIn, signIn } = server;

test('a session begins with the right password and ends with the log-out', async () => {
  assert.equal((await logIn(sampleLogin.username, 'wrong')).Error?.Data, 'Credentials');
  // Without a token the error is NoToken; after a log-out the old token gets the login exception
  // checked below.
  assert.equal((await call('User/GetCurrent')).Error?.Data, 'NoToken');

  const token = await signIn();
  const current = await call('User/GetCurrent', undefined, token);
  assert.equal(current.Result.Username, sampleLogin.username);
  assert.match(current.Result.LastLogon, /^\/Date\(\d+\)\/$/);

  await call('User/LogOut', undefined, token);
  const refused = await call('User/GetCurrent', undefined, token);
  assert.equal(refused.Error?.Type, 'Maravel.Framework.DataContracts.LoginRequiredException');
});

test('dates and long numbers survive the way in and out', () => {
  // The ticks lie beyond 2^53, where a double moves in steps of 128 and would lose the final 123.
  // The rate has 18 significant digits, more than a double keeps. Both must come back digit for
  // digit, while the date becomes a real Date in between.
  const text =
    '{"Date":"/Date(1741046400000)/","Ticks":638766432000000123,"Rate":1.08421937450126775}';
  assert.equal(toJson(fromJson(text)), text);
  assert.ok((fromJson(text) as { Date: unknown }).Date instanceof Date);
});

test('an unknown operation is named', async () => {
  const { Error: error } = await call('User/MakeCoffee', undefined, await signIn());
  assert.match(error!.Message, /User\/MakeCoffee/);
});

test('services are reached below a zone, over https and with a double slash', async () => {
  const login = { Username: sampleLogin.username, Password: sampleLogin.password };
  // The zone, the doubled slash and "restssl" in place of "rest" all have to lead to the same
  // operation.
  const answer = await bodyOf(post('/europe//HostingV2/User.svc/restssl/LogIn', login));
  assert.ok(answer.Result.Token);
});

test('a phone finds the zones of a user', async () => {
  const webServer = await bodyOf(fetch(`${server.address}/BasicInfo/GetWebServerData/`));
  assert.equal(webServer.Proxy, true);

  // A user without zones and a name the server does not know both get an empty list, not an error.
  for (const [username, count] of Object.entries({
    'anna.keller': 1,
    'ben.ortiz': 2,
    'carla.diaz': 0,
    nobody: 0,
  })) {
    // URLSearchParams makes fetch send a form, not JSON as the other calls do.
    const request = { method: 'POST', body: new URLSearchParams({ username }) };
    const zones = await bodyOf(fetch(`${server.address}/Proxy/GetZonesForUser/`, request));
    assert.equal(zones.length, count, username);
    // Each address handed out must itself answer as a zone: not as a proxy, and with the same
    // address as its ServerUrl.
    for (const { WebUrl } of zones) {
      const zone = await bodyOf(fetch(`${WebUrl}/BasicInfo/GetWebServerData/`));
      assert.deepEqual([zone.Proxy, zone.ServerUrl], [false, WebUrl]);
    }
  }
});

test('behind another web server, a phone is led to that one', async () => {
  // The web server in front takes https and passes the request on as http, so this header alone
  // tells which scheme the phone used.
  const headers = { 'X-Forwarded-Proto': 'https' };
  const request = {
    method: 'POST',
    body: new URLSearchParams({ username: 'anna.keller' }),
    headers,
  };
  const [zone] = await bodyOf(fetch(`${server.address}/web/Proxy/GetZonesForUser/`, request));
  // The scheme comes from the header, and the "/web" before the known path is kept. An address
  // without either would lead the phone past the web server in front.
  assert.equal(zone.WebUrl, `${server.address.replace('http:', 'https:')}/web/europe`);
  const path = '/web/europe/BasicInfo/GetWebServerData/';
  // The https address is merely announced. The test server listens on http, so the request goes
  // there with the same header.
  const { Proxy, ServerUrl } = await bodyOf(fetch(server.address + path, { headers }));
  assert.deepEqual([Proxy, ServerUrl], [false, zone.WebUrl]);
});

test('the bulk answers leave no field of the sample user empty', async () => {
  const token = await signIn();
  // The counts are exact, so a field added to an answer or dropped from it has to be changed here
  // too.
  for (const [operation, fieldCount] of Object.entries({
    Get: 34,
    GetHostData: 9,
    GetBulkWorkflowDesignerData: 27,
  })) {
    const { Result: data } = await call(`BulkData/${operation}`, null, token);
    assert.equal(Object.keys(data).length, fieldCount, operation);
    // Catches empty texts and empty lists. Null, numbers and booleans have no length of zero and
    // pass.
    const empty = Object.keys(data).filter((key) => data[key]?.length === 0);
    assert.deepEqual(empty, operation === 'Get' ? ['ExpiringMessage', 'ClientServiceURI'] : []);
  }
  // Saved searches belong to their user: the sample user has some, this one has none.
  const other = await call('BulkData/Get', null, await signIn('ben.ortiz'));
  assert.deepEqual(other.Result.SavedSearches, []);
});

test('the server keeps what a user changes until it is reset', async () => {
  const landingPage = async (token: string) =>
    (await call('User/GetPreferenceByName', 'defaultLandingPage', token)).Result;

  const token = await signIn();
  await call('User/SetPreferences', [{ Key: 'defaultLandingPage', Value: 'search' }], token);
  const passwords = { OldPassword: sampleLogin.password, NewPassword: 'Ash5Chair!' };
  assert.equal((await call('User/SetPassword', passwords, token)).Result, true);
  // The old password is refused at once, yet the token from before the change still works in the
  // next line.
  assert.equal((await logIn()).Error?.Data, 'Credentials');
  assert.equal(await landingPage(token), 'search');

  await post('/__test/reset');
  // Signing in with the first password succeeds again, which shows that the reset brought back the
  // password as well as the preference. A new token is taken for it.
  assert.equal(await landingPage(await signIn()), 'home');
});

test('a search is kept without what the server does not know, changed and deleted', async () => {
  const token = await signIn();
  const search = { IncludeDocuments: true, TextCriteria: 'oak*', FieldedCriteria: [] };
  // Reads the bulk data anew each time, so it sees what the server holds and not what an earlier
  // answer said.
  const isKept = async (Id: string) => {
    const { Result } = await call('BulkData/Get', null, token);
    return Result.SavedSearches.some((saved: { Id: string }) => saved.Id === Id);
  };

  const request = { ...search, Name: 'Oak', WholeStringMatch: true };
  const { Result: saved } = await call('Search/CreateSavedSearch', request, token);
  // WholeStringMatch can be used in a search but is not stored with one, so the saved search comes
  // back without it.
  assert.equal(saved.WholeStringMatch, undefined);
  await call('Search/UpdateSavedSearch', { ...saved, Name: 'Oak boards' }, token);
  assert.equal(
    (await call('Search/SavedSearchPackage', saved.Id, token)).Result.Name,
    'Oak boards',
  );
  const other = await signIn('ben.ortiz');
  // Another user's attempt answers false and deletes nothing: the owner's attempt right after it
  // still finds the search and answers true.
  assert.equal((await call('Search/DeleteSavedSearch', saved.Id, other)).Result, false);
  assert.equal((await call('Search/DeleteSavedSearch', saved.Id, token)).Result, true);
  assert.equal(await isKept(saved.Id), false);

  const run = (body: object) => call('Search/Search', { ...search, ...body }, token);
  assert.match((await run({ Name: 'x', Columns: null })).Error!.Message, /Columns/);
  const ids: string[] = [];
  // Runs "first", "second" and "second" again. The repeated search takes over the recent one it
  // equals, so three runs leave two different ids.
  for (const TextCriteria of ['first', ...Array(2).fill('second')]) {
    ids.push((await run({ TextCriteria, SaveAsRecent: true })).Result.SavedSearch.Id);
  }
  assert.equal(new Set(ids).size, 2);
  assert.ok(await isKept(ids[2]!));
});

/** Sends the parts in their order, and reads the answer out of its page. */
async function upload(type: string, token: string, parts: [string, string | File][]) {
  const body = new FormData();
  // FormData keeps the order of the parts, and the order of the files decides the order of the
  // pages. No content type is set by hand, because fetch has to add the boundary between the parts
  // itself.
  for (const [name, part] of parts) body.append(name, part);
  const address = `${server.address}/europe/GeneralUpload.ashx?uploadType=${type}`;
  const answer = await fetch(address, { method: 'POST', headers: { 'qv-token': token }, body });
  // The answer is an HTML page with its JSON in a script element. A page without that element
  // makes the destructuring throw, and the calling test fails.
  const [, json] = /<script id="postResult"[^>]*>(.*)<\/script>/.exec(await answer.text())!;
  return JSON.parse(json!);
}

test('uploaded files become the pages of one document, once', async () => {
  const token = await signIn();
  const { ContentTypes } = (await call('BulkData/Get', null, token)).Result;
  const type = ContentTypes.find(({ Name }: any) => Name === 'Default');
  // A closing script tag inside the title would end the element that carries the answer too early,
  // unless the server escapes it.
  const Title = 'Brass </script> hinges';
  // The sender chooses the id of the document. An upload repeated with the same id must therefore
  // give the version already there and not a second document, as the equal Version.Id and the
  // single search row show.
  const details = { Id: crypto.randomUUID(), Title, ContentTypeId: type.Id, IsDraft: true };
  const parts: [string, string | File][] = [
    ['additionalData', JSON.stringify(details)],
    ['file[]', new File(['<svg/>'], 'drawing.svg', { type: 'image/svg+xml' })],
    ['file[]', new File(['list'], 'Stückliste.txt', { type: 'text/plain' })],
  ];
  const { Result: first } = await upload('FileImport', token, parts);
  const { Result: again } = await upload('FileImport', token, parts);
  assert.equal(first.Version.Title, Title);
  assert.equal(again.Version.Id, first.Version.Id);

  const request = { IncludeDocuments: true, TextCriteria: 'Stückliste', MaxRows: 5 };
  const { Results: rows } = (await call('Search/Search', request, token)).Result;
  assert.deepEqual(
    rows.map(({ Id }: any) => Id),
    [details.Id],
  );
  // Page 1 is the first file sent, and its content comes back unchanged. The token travels in the
  // query here, not in a header.
  const query = `functionName=GetImage&pageNum=1&versionId=${first.Version.Id}&qv-token=${token}`;
  assert.equal(await (await fetch(`${server.address}/GetFile.ashx?${query}`)).text(), '<svg/>');

  const { Result: ids } = await upload('GetFileIds', token, parts);
  // One id for each file, joined by commas. The part with the details gets none.
  assert.equal(ids.split(',').length, 2);
  assert.equal((await upload('FileImport', 'guess', parts)).Error.Data, 'InvalidConnection');
  await post('/__test/misbehave', { operation: 'FileImport', falseResult: true });
  assert.deepEqual(await upload('FileImport', token, parts), { Result: false });

  // The last call is the one that was made to fail, so a call is recorded even when it gets a
  // false answer. Files are listed by name, type and size in bytes, without their content:
  // "<svg/>" has 6 and "list" has 4.
  const received = await bodyOf(fetch(`${server.address}/__test/calls`));
  assert.deepEqual(received.at(-1).request, [
    { name: 'additionalData', value: JSON.stringify(details) },
    { name: 'file[]', fileName: 'drawing.svg', type: 'image/svg+xml', size: 6 },
    { name: 'file[]', fileName: 'Stückliste.txt', type: 'text/plain', size: 4 },
  ]);
});

test('a test asks for very many documents, and users for as many rows', async () => {
  await post('/__test/reset', { documents: 10_000 });
  const token = await signIn();
  // Preferences are texts, so the number of documents comes back as "10000", while Total below is
  // a number.
  assert.equal((await call('User/GetPreferenceByName', '1000', token)).Result, '10000');
  // One row keeps the answer small; Total still counts every match.
  const request = { IncludeDocuments: true, MaxRows: 1 };
  assert.equal((await call('Search/Search', request, token)).Result.Total, 10_000);
});

test('a test makes the next calls fail and sees what was sent', async () => {
  // The operation may be named without its service, as here, or with it, as below. Two failures
  // are ordered, so of three log-ins the third succeeds.
  await post('/__test/misbehave', { operation: 'LogIn', times: 2, status: 503 });
  const login = { Username: sampleLogin.username, Password: sampleLogin.password };
  const statuses: number[] = [];
  for (let turn = 0; turn < 3; turn++) {
    statuses.push((await post('/HostingV2/User.svc/rest/LogIn', login)).status);
  }
  assert.deepEqual(statuses, [503, 503, 200]);

  const token = await signIn();
  const error = { Message: 'Locked', Type: 'Some.Exception', Data: 7 };
  // Two orders for the same operation wait in line, and each call uses up one: the first gets the
  // error, with an empty Stack added, and the second gets the false result.
  await post('/__test/misbehave', { operation: 'User/GetCurrent', error });
  await post('/__test/misbehave', { operation: 'User/GetCurrent', falseResult: true });
  assert.deepEqual((await call('User/GetCurrent', undefined, token)).Error, {
    ...error,
    Stack: '',
  });
  assert.deepEqual(await call('User/GetCurrent', undefined, token), { Result: false });

  // The star stands for any operation. With no answer at all, fetch itself rejects instead of
  // returning an error to read.
  await post('/__test/misbehave', { operation: '*', times: 9, noAnswer: true });
  await assert.rejects(call('User/GetCurrent', undefined, token), /fetch failed/);
  // One of the nine failures is used up. Recovering drops the remaining ones, which would
  // otherwise hit the calls that follow.
  await post('/__test/recover');
  await post('/__test/misbehave', { operation: 'GetCurrent', body: '{"Result":' });
  // The body is cut off in the middle of its JSON although the status is 200, so the raw response
  // is read instead of a parsed answer.
  const half = await post('/HostingV2/User.svc/rest/GetCurrent', undefined, token);
  assert.deepEqual([half.status, await half.text()], [200, '{"Result":']);

  const received = await bodyOf(fetch(`${server.address}/__test/calls`));
  // The record has the full name of the operation, even though the failure was ordered under the
  // short one.
  assert.equal(received.at(-1).operation, 'User/GetCurrent');
  assert.equal(received.at(-1).headers['qv-token'], token);
});

test('no answer lets a page run foreign scripts, nor does the example for nginx', async () => {
  const example = await readFile(join(import.meta.dirname, '../docs/in-service.md'), 'utf8');
  // The directives must stand in this order, with script-src before object-src, for the pattern to
  // match.
  const ownScripts = /; script-src 'self' 'wasm-unsafe-eval'; .*; object-src 'none'; /;
  for (const [path, policy] of [
    ['', ownScripts],
    ['missing.js', ownScripts],
    ['HostingV2/User.svc/rest/GetCurrent', ownScripts],
    // The vendor of the support chat reaches nothing of the client.
    [
      'assets/live-chat/live-chat.html?title=Help',
      /^sandbox allow-scripts allow-forms allow-popups; /,
    ],
    // What users have sent in runs none at all.
    ['europe/GetFile.ashx?functionName=GetNativeDownload', /^sandbox; default-src 'none'; /],
  ] as const) {
    // The status is not checked: a missing file or a refused call needs its policy as much as a
    // page does.
    const { headers } = await fetch(`${server.address}/${path}`);
    const sent = headers.get('content-security-policy')!;
    assert.match(sent, policy);
    // The documentation must hold the header word for word between double quotes, so a change to a
    // policy has to be made in both places.
    assert.ok(example.includes(`"${sent}"`), `docs/in-service.md lacks ${sent}`);
  }
});

test('files of the client are compressed and kept, and a missing one is no start page', async () => {
  const scriptPath = join(server.clientFolder, 'chunk--icZvTP3.js');
  // The first round fills whatever the server keeps, the second may be answered from it, and the
  // third puts new content under the same name, which a stale copy would not show.
  for (const content of ['first();', 'first();', 'second();']) {
    await writeFile(scriptPath, content.repeat(500));
    const script = await fetch(`${server.address}/chunk--icZvTP3.js`, {
      headers: { 'Accept-Encoding': 'gzip, br' },
    });
    // Brotli is chosen although gzip comes first in the request. fetch unpacks the body, so the
    // text below is compared with the plain content.
    assert.equal(script.headers.get('content-encoding'), 'br');
    assert.match(script.headers.get('cache-control')!, /immutable/);
    assert.equal(await script.text(), content.repeat(500));
  }

  await writeFile(join(server.clientFolder, 'azuread-redirect.js'), 'redirect();');
  // These two have names that stay the same when their content changes, so a browser must ask
  // again before it uses its copy, unlike the script above.
  for (const name of ['', 'azuread-redirect.js']) {
    const file = await fetch(`${server.address}/${name}`);
    assert.equal(file.headers.get('cache-control'), 'no-cache');
  }
  const start = await fetch(server.address);
  assert.match(await start.text(), /<title>Client/);
  // An unknown path gets a 404 and not the start page, so a wrong address cannot pass for a
  // working one.
  assert.equal((await fetch(`${server.address}/home`)).status, 404);
});
