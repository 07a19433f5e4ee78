/*
 * Checks how company-wide preferences and a user's own ones combine, and how uploaded files reach
 * a support e-mail. Both tests sign in two users, because the outcome depends on who calls: an
 * administrator or not, the owner of an upload folder or somebody else.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bodyOf, useServer } from '../test-client.ts';

const server = useServer();
const { call, signIn } = server;

test('administrators set what holds for all who have chosen nothing else', async () => {
  const zoomOf = async (token: string) =>
    (await call('User/GetPreferenceByName', 'zoomlevel', token)).Result;
  const [admin, user] = [await signIn(), await signIn('ben.ortiz')];
  // The user's own value is set before the default exists, so the later comparison shows that
  // 'height' outlasts the default 'window'.
  await call('User/SetPreferences', [{ Key: 'zoomlevel', Value: 'height' }], user);

  const Value = JSON.stringify([{ Key: 'zoomlevel', Value: 'window' }]);
  const setting = { Name: 'companyDefaultUserPreferences', Value };
  assert.match((await call('Company/Create', setting, user)).Error!.Message, /administrators/);
  const { Result: created } = await call('Company/Create', setting, admin);
  assert.deepEqual([await zoomOf(admin), await zoomOf(user)], ['window', 'height']);

  // This has to be a role that ben.ortiz holds, or clearing by role would leave his 'height' in
  // place.
  const warehouse = (await call('BulkData/Get', null, admin)).Result.Roles[4].Id;
  await call('User/DeleteAllPreferencesForRoles', [warehouse], admin);
  assert.equal(await zoomOf(user), 'window');
  // The created record goes back as it came, with a single word of its JSON text changed.
  const changed = { ...created, Value: Value.replace('window', 'width') };
  assert.equal((await call('Company/Update', changed, admin)).Result, true);
  assert.equal(await zoomOf(user), 'width');
});

test('a support e-mail takes the files along that its user has uploaded', async () => {
  const token = await signIn();
  const { Id } = (await call('User/GetCurrent', undefined, token)).Result;
  // The folder starts with the user's Id, which is why the same upload fails for somebody else.
  // Its two bytes give the length 2 below.
  const file = { FileName: `${Id}_emailsupport\\log.txt`, Content: [79, 107], Append: false };
  assert.equal((await call('FileTransfer/UploadFile', file, token)).Result, true);
  assert.ok((await call('FileTransfer/UploadFile', file, await signIn('ben.ortiz'))).Error);
  const mail = { BodyTemplate: '<p>{message}</p>', Message: 'a < b', ContextURI: '' };
  await call('Administration/HelpMessage', mail, token);
  const [sent] = await bodyOf(fetch(`${server.address}/__test/mails`));
  assert.equal(sent.body, '<p>a &lt; b</p>');
  assert.deepEqual(sent.attachments, [{ name: 'log.txt', length: 2 }]);
});
