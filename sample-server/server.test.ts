import assert from 'node:assert/strict';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, beforeEach, test } from 'node:test';
import { sampleLogin } from './company/people.ts';
import { fromJson, toJson } from './protocol.ts';
import { startServer, type RunningServer } from './server.ts';

interface Envelope {
  Result?: any;
  Error?: { Message: string; Type: string; Data: unknown };
}

let clientFolder: string;
let server: RunningServer;

before(async () => {
  clientFolder = await mkdtemp(join(tmpdir(), 'client-'));
  await writeFile(join(clientFolder, 'index.html'), '<!doctype html><title>Client</title>');
  server = await startServer({ port: 0, clientFolder });
});

after(async () => {
  await server.close();
  await rm(clientFolder, { recursive: true });
});

beforeEach(() => post('/__test/reset'));

function post(path: string, body?: unknown, token?: string): Promise<Response> {
  return fetch(server.address + path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token ? { 'qv-token': token } : {}) },
    body: body === undefined ? undefined : toJson(body),
  });
}

/** The body of an answer; each test knows what it holds. */
async function bodyOf(response: Response | Promise<Response>): Promise<any> {
  return (await response).json();
}

function call(operation: string, body?: unknown, token?: string): Promise<Envelope> {
  const [service, name] = operation.split('/');
  const area = ['Company', 'User'].includes(service!) ? 'HostingV2' : 'MaravelV2';
  return bodyOf(post(`/${area}/${service}.svc/rest/${name}`, body, token));
}

function logIn(username = sampleLogin.username, password = sampleLogin.password) {
  return call('User/LogIn', { Username: username, Password: password });
}

async function signIn(username?: string): Promise<string> {
  return (await logIn(username)).Result.Token;
}

test('a session begins with the right password and ends with the log-out', async () => {
  assert.equal((await logIn(sampleLogin.username, 'wrong')).Error?.Data, 'Credentials');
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
  const answer = await bodyOf(post('/europe//HostingV2/User.svc/restssl/LogIn', login));
  assert.ok(answer.Result.Token);
});

test('a phone finds the zones of a user', async () => {
  const webServer = await bodyOf(fetch(`${server.address}/BasicInfo/GetWebServerData/`));
  assert.equal(webServer.Proxy, true);

  for (const [username, count] of Object.entries({
    'anna.keller': 1,
    'ben.ortiz': 2,
    'carla.diaz': 0,
    nobody: 0,
  })) {
    const request = { method: 'POST', body: new URLSearchParams({ username }) };
    const zones = await bodyOf(fetch(`${server.address}/Proxy/GetZonesForUser/`, request));
    assert.equal(zones.length, count, username);
    for (const { WebUrl } of zones) {
      const zone = await bodyOf(fetch(`${WebUrl}/BasicInfo/GetWebServerData/`));
      assert.deepEqual([zone.Proxy, zone.ServerUrl], [false, WebUrl]);
    }
  }
});

test('the bulk answers leave no field of the sample user empty', async () => {
  const token = await signIn();
  for (const [operation, fieldCount] of Object.entries({
    Get: 34,
    GetHostData: 9,
    GetBulkWorkflowDesignerData: 27,
  })) {
    const { Result: data } = await call(`BulkData/${operation}`, null, token);
    assert.equal(Object.keys(data).length, fieldCount, operation);
    const empty = Object.keys(data).filter((key) => data[key]?.length === 0);
    assert.deepEqual(empty, operation === 'Get' ? ['ExpiringMessage', 'ClientServiceURI'] : []);
  }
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
  assert.equal((await logIn()).Error?.Data, 'Credentials');
  assert.equal(await landingPage(token), 'search');

  await post('/__test/reset');
  assert.equal(await landingPage(await signIn()), 'home');
});

test('a search is kept without what the server does not know, changed and deleted', async () => {
  const token = await signIn();
  const search = { IncludeDocuments: true, TextCriteria: 'oak*', FieldedCriteria: [] };
  const isKept = async (Id: string) => {
    const { Result } = await call('BulkData/Get', null, token);
    return Result.SavedSearches.some((saved: { Id: string }) => saved.Id === Id);
  };

  const request = { ...search, Name: 'Oak', WholeStringMatch: true };
  const { Result: saved } = await call('Search/CreateSavedSearch', request, token);
  assert.equal(saved.WholeStringMatch, undefined);
  await call('Search/UpdateSavedSearch', { ...saved, Name: 'Oak boards' }, token);
  assert.equal(
    (await call('Search/SavedSearchPackage', saved.Id, token)).Result.Name,
    'Oak boards',
  );
  const other = await signIn('ben.ortiz');
  assert.equal((await call('Search/DeleteSavedSearch', saved.Id, other)).Result, false);
  assert.equal((await call('Search/DeleteSavedSearch', saved.Id, token)).Result, true);
  assert.equal(await isKept(saved.Id), false);

  const run = (body: object) => call('Search/Search', { ...search, ...body }, token);
  assert.match((await run({ Name: 'x', Columns: null })).Error!.Message, /Columns/);
  const ids: string[] = [];
  for (const TextCriteria of ['first', ...Array(2).fill('second')]) {
    ids.push((await run({ TextCriteria, SaveAsRecent: true })).Result.SavedSearch.Id);
  }
  assert.equal(new Set(ids).size, 2);
  assert.ok(await isKept(ids[2]!));
});

test('documents and folders move, and searches know it', async () => {
  const token = await signIn();
  const find = async (place: object) => {
    const request = { IncludeDocuments: true, IncludeFolders: true, ...place };
    const { Result } = await call('Search/Search', request, token);
    return Result.Results.map(({ Id }: { Id: string }) => Id);
  };
  const [suppliers, customers] = (await call('Folder/GetChildren', { Depth: 1 }, token)).Result;
  const [child] = (await call('Folder/GetChildren', { ParentId: suppliers.Id, Depth: 1 }, token))
    .Result;
  const [inbox] = (await call('Inbox/GetSlim', undefined, token)).Result;
  const documentIds = (await find({ FolderId: child.Id })).slice(0, 2);

  const toFolders = { DocumentIds: documentIds, DestinationId: [customers.Id, customers.Id] };
  await call('Document/MoveToFolders', { ...toFolders, Type: 1024 }, token);
  const toInbox = { DocumentIds: documentIds, DestinationId: inbox.Id };
  await call('Document/MoveTo', { ...toInbox, Type: 512 }, token);
  await call('Folder/MoveFolder', { Id: child.Id, NewRootId: customers.Id }, token);

  const moved = [...documentIds, child.Id];
  const inCustomers = await find({ FolderId: customers.Id });
  assert.ok(moved.every((id) => inCustomers.includes(id)));
  const inInbox = await find({ InboxId: inbox.Id });
  assert.ok(documentIds.every((id: string) => inInbox.includes(id)));
  const [folder] = (await call('Folder/GetFolders', { FolderIds: [child.Id] }, token)).Result;
  assert.equal(folder.Path, `Customers\\${child.Name}`);

  const intoItself = { Id: customers.Id, NewRootId: child.Id };
  assert.ok((await call('Folder/MoveFolder', intoItself, token)).Error);
});

test('a document of a list opens, and its pages are pictures', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: '"oak ash"', MaxRows: 2 };
  const { Results: rows } = (await call('Search/Search', request, token)).Result;
  const view = rows.map(({ DynamicFields }: any) => ({
    Key: DynamicFields.find(({ Key }: any) => Key === 'versionId').Value[0],
  }));
  const CachedViewId = (await call('Search/SetCachedViewData', view, token)).Result;
  const second = { CachedViewId, ViewIndex: 2 };
  const { DocumentPackage } = (await call('BulkData/GetViewerDataWithCache', second, token)).Result;
  assert.equal(DocumentPackage.Document.Id, rows[1].Id);

  const picture = (ownToken: string) => {
    const query = { functionName: 'GetImage', versionId: DocumentPackage.Version.Id, pageNum: '1' };
    const parameters = new URLSearchParams({ ...query, 'qv-token': ownToken });
    return fetch(`${server.address}/europe/GetFile.ashx?${parameters}`);
  };
  const page = await picture(token);
  assert.equal(page.headers.get('content-type'), 'image/svg+xml');
  assert.match(await page.text(), /^<svg .*&lt;b&gt;oak &amp; ash.*Page 1 of/);
  assert.equal((await bodyOf(picture('guess'))).Error.Data, 'InvalidConnection');
});

test('each file of a document comes in its own format, and a signed copy as a PDF', async () => {
  const token = await signIn();
  const open = async (title: string) => {
    const request = { IncludeDocuments: true, TextCriteria: `"${title}"` };
    const [row] = (await call('Search/Search', request, token)).Result.Results;
    return (await call('Document/Get', row.Id, token)).Result;
  };
  const load = async (parameters: Record<string, string>) => {
    const query = new URLSearchParams({ 'qv-token': token, ...parameters });
    const answer = await fetch(`${server.address}/GetFile.ashx?${query}`);
    return { type: answer.headers.get('content-type'), text: await answer.text() };
  };
  const loadFiles = async (title: string) => {
    const { ContentItems, Version } = await open(title);
    const query = { functionName: 'GetNativeDownload', versionId: Version.Id };
    return Promise.all(
      ContentItems.map(({ Id }: any) => load({ ...query, contentItemId: Id })),
    ) as Promise<{ type: string; text: string }[]>;
  };

  const [handbook] = await loadFiles('safety handbook');
  assert.match(handbook!.text, /^%PDF-1.4\n[^]*\/Count 25\/[^]*Panel saw: cleaning/);
  const types = (await loadFiles('showroom plan')).map(({ type }) => type);
  assert.deepEqual(types, ['application/pdf', 'text/plain']);
  assert.match((await loadFiles('old shop'))[0]!.text, /<script>/);

  const [voided, completed] = (await open('showroom signed')).SigPackages;
  const loadCopy = (envelopeId: string) =>
    load({ functionName: 'GetSigContent', envelopeId, contentItemIdx: '0' });
  assert.match((await loadCopy(voided.Id)).text, /no signed copy/);
  assert.equal((await loadCopy(completed.Id)).type, 'application/pdf');
});

test('a document is saved once for each time it was loaded, and never in part', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: 'invoice', MaxRows: 1 };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  const load = async () => {
    const answer = await post('/MaravelV2/Document.svc/rest/Get', row.Id, token);
    return (fromJson(await answer.text()) as Envelope).Result;
  };
  const save = async (stored: any, changes: object, ownToken = token) => {
    const { Document, ModifiedTicks, Version } = stored;
    const ids = { DocumentId: Document.Id, VersionId: Version.Id, ModifiedTicks };
    return call('Document/UpdateManySlim', [{ ...ids, ...changes }], ownToken);
  };
  const valuesOf = ({ Version }: any) =>
    Object.fromEntries(
      Version.CustomFieldValues.map((value: any) => [value.CustomFieldName, value]),
    );

  const first = await load();
  const values = valuesOf(first);
  Object.assign(values['Net Amount'], { DecimalValue: '12.50', DisplayValue: '12.50' });
  Object.assign(values['Invoice Date'], { DateValue: 'Sat Mar 01 2025', DisplayValue: 'x' });
  Object.assign(values['Gross Amount'], { StringValue: '', DisplayValue: '' });
  const whole = {
    ContentTypeId: first.Document.ContentTypeId,
    CustomFieldValues: Object.values(values),
    FolderIds: [],
  };
  const { Result } = await save(first, { ...whole, Title: 'Oak, paid twice' });
  assert.equal(Result.ResultByVerId.length, 1);

  const second = await load();
  const saved = valuesOf(second);
  assert.equal(second.Version.Title, 'Oak, paid twice');
  assert.deepEqual(second.Folders, []);
  assert.equal(saved['Net Amount'].DecimalValue, 12.5);
  assert.equal(+saved['Invoice Date'].DateValue, Date.UTC(2025, 2, 1, 12));
  assert.deepEqual(
    [saved['Gross Amount'].DecimalValue, saved['Gross Amount'].StringValue],
    [undefined, ''],
  );

  assert.deepEqual((await save(first, { Title: 'Late' })).Result, { ResultByVerId: [] });
  Object.assign(saved['Net Amount'], { DecimalValue: 'twelve' });
  const wrong = { ...whole, Title: 'Half', CustomFieldValues: Object.values(saved) };
  assert.match((await save(second, wrong)).Error!.Message, /Net Amount/);
  const reader = await signIn('ben.ortiz');
  assert.match((await save(second, { Title: 'Mine' }, reader)).Error!.Message, /right to modify/);
  assert.equal((await load()).Version.Title, 'Oak, paid twice');
});

test('a document goes through its workflow, and a decision is asked for once', async () => {
  const token = await signIn();
  const inQueue = async (operation: string, more: object = {}) => {
    const request = { IncludeDocuments: true, FieldedCriteria: [], SortBy: 'dueDate', ...more };
    return (await call(`Workflow/${operation}`, request, token)).Result.Results;
  };
  const valueOf = ({ DynamicFields }: any, key: string) =>
    DynamicFields.find(({ Key }: any) => Key === key)?.Value[0];
  const [row] = await inQueue('GetApprovalRequestItems', { PredefinedSearch: 1 });
  const WFDocumentId = valueOf(row, 'wfDocId');
  const data = (await call('Workflow/GetWFDocumentData', WFDocumentId, token)).Result;
  assert.equal(data.WFDocument.IsAssignee, true);
  const [approval, remark, date] = data.TaskUIData;
  const submit = async (day: string, ApprovalState?: string) => {
    const decision = ApprovalState ? { ApprovalState, Reason: '' } : {};
    const Inputs = JSON.stringify({
      [approval.TaskId]: decision,
      [remark.TaskId]: 'été',
      [date.TaskId]: day,
    });
    return call('Workflow/ProcessWorkflowDocumentUI', { WFDocumentId, Inputs }, token);
  };
  const day = '3/5/2027, 12:00:00 AM';
  assert.match((await submit(day)).Error!.Message, /Approve or deny/);

  const decide = (State: number) =>
    call(
      'Document/SetCurrentUserApproval',
      { VersionIds: [valueOf(row, 'versionId')], PackageIds: [null], State },
      token,
    );
  const statesAfter = async (state: number) =>
    (await decide(state)).Result[0].Approvals.map(({ State }: any) => State);
  assert.ok((await decide(0)).Error);
  assert.deepEqual(await statesAfter(2), [2]);
  assert.deepEqual(await statesAfter(0), [4098, 8192]);
  assert.deepEqual(await statesAfter(1), [4098, 1]);
  const requests = await inQueue('GetApprovalRequestItems', { PredefinedSearch: 1 });
  assert.ok(requests.every(({ Id }: any) => Id !== row.Id));

  assert.match((await submit('05/03/2027 00:00', 'Approved')).Error!.Message, /Pay on/);
  const ids = async () => (await inQueue('GetWorkflowItems')).map(({ Id }: any) => Id);
  assert.ok((await ids()).includes(row.Id));
  assert.equal((await submit(day, 'Approved')).Result.WFDocument.State, 768);
  assert.ok(!(await ids()).includes(row.Id));

  const chat = { WFDocumentId, IncludeUserChat: true, HistorySortOrder: 'Oldest To Newest' };
  const added = await call('Workflow/AddToChat', { ...chat, Message: 'Paid <today>' }, token);
  assert.match(added.Result, /anna\.keller.*Paid &lt;today&gt;/);
});

test('envelopes are brought up to date after an outside sign-in, of which the hub tells', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: '"maintenance agreement" stadtwerk' };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  const envelope = async () => (await call('Document/Get', row.Id, token)).Result.SigPackages[0];
  const ProviderIds = [(await envelope()).ProviderId];
  const update = (AuthData: unknown, ownToken = token) =>
    call('ESign/UpdateStatus', { ProviderIds, AuthData }, ownToken);
  assert.match((await update(null)).Error!.Message, /Sign in/);

  const ask = (path: string) => fetch(`${server.address}/signalr/${path}&qv-token=${token}`);
  const { ConnectionId, ConnectionToken } = await bodyOf(ask('negotiate?'));
  const news = (await ask(`connect?connectionToken=${ConnectionToken}`))
    .body!.pipeThrough(new TextDecoderStream())
    .getReader();
  const state = JSON.stringify({ ConnectionId, Token: token });
  const handler = `${server.address}/DocuSignHandlers/DocuSignAuthenticationHandler.ashx`;
  await fetch(`${handler}?${new URLSearchParams({ code: '1', state })}`);
  let text = '';
  while (!text.includes('onSendDocuSign')) text += (await news.read()).value;
  const [, message] = /data: (.*onSendDocuSign.*)/.exec(text)!;
  const { Token } = JSON.parse(message!).M[0].A[0];
  await news.cancel();

  assert.match((await update({ Token }, await signIn('ben.ortiz'))).Error!.Message, /Sign in/);
  assert.equal((await update({ Token })).Result, '');
  const { ContentItems, Status } = await envelope();
  assert.deepEqual([Status, ContentItems.length], [16, 1]);
  assert.equal((await fetch(`${server.address}/signalr/connect?qv-token=guess`)).status, 403);
});

test('administrators set what holds for all who have chosen nothing else', async () => {
  const zoomOf = async (token: string) =>
    (await call('User/GetPreferenceByName', 'zoomlevel', token)).Result;
  const [admin, user] = [await signIn(), await signIn('ben.ortiz')];
  await call('User/SetPreferences', [{ Key: 'zoomlevel', Value: 'height' }], user);

  const Value = JSON.stringify([{ Key: 'zoomlevel', Value: 'window' }]);
  const setting = { Name: 'companyDefaultUserPreferences', Value };
  assert.match((await call('Company/Create', setting, user)).Error!.Message, /administrators/);
  const { Result: created } = await call('Company/Create', setting, admin);
  assert.deepEqual([await zoomOf(admin), await zoomOf(user)], ['window', 'height']);

  const warehouse = (await call('BulkData/Get', null, admin)).Result.Roles[4].Id;
  await call('User/DeleteAllPreferencesForRoles', [warehouse], admin);
  assert.equal(await zoomOf(user), 'window');
  const changed = { ...created, Value: Value.replace('window', 'width') };
  assert.equal((await call('Company/Update', changed, admin)).Result, true);
  assert.equal(await zoomOf(user), 'width');
});

test('a support e-mail takes the files along that its user has uploaded', async () => {
  const token = await signIn();
  const { Id } = (await call('User/GetCurrent', undefined, token)).Result;
  const file = { FileName: `${Id}_emailsupport\\log.txt`, Content: [79, 107], Append: false };
  assert.equal((await call('FileTransfer/UploadFile', file, token)).Result, true);
  assert.ok((await call('FileTransfer/UploadFile', file, await signIn('ben.ortiz'))).Error);
  const mail = { BodyTemplate: '<p>{message}</p>', Message: 'a < b', ContextURI: '' };
  await call('Administration/HelpMessage', mail, token);
  const [sent] = await bodyOf(fetch(`${server.address}/__test/mails`));
  assert.equal(sent.body, '<p>a &lt; b</p>');
  assert.deepEqual(sent.attachments, [{ name: 'log.txt', length: 2 }]);
});

/** Sends the parts in their order, and reads the answer out of its page. */
async function upload(type: string, token: string, parts: [string, string | File][]) {
  const body = new FormData();
  for (const [name, part] of parts) body.append(name, part);
  const address = `${server.address}/europe/GeneralUpload.ashx?uploadType=${type}`;
  const answer = await fetch(address, { method: 'POST', headers: { 'qv-token': token }, body });
  const [, json] = /<script id="postResult"[^>]*>(.*)<\/script>/.exec(await answer.text())!;
  return JSON.parse(json!);
}

test('uploaded files become the pages of one document, once', async () => {
  const token = await signIn();
  const { ContentTypes } = (await call('BulkData/Get', null, token)).Result;
  const type = ContentTypes.find(({ Name }: any) => Name === 'Default');
  const Title = 'Brass </script> hinges';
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
  const query = `functionName=GetImage&pageNum=1&versionId=${first.Version.Id}&qv-token=${token}`;
  assert.equal(await (await fetch(`${server.address}/GetFile.ashx?${query}`)).text(), '<svg/>');

  const { Result: ids } = await upload('GetFileIds', token, parts);
  assert.equal(ids.split(',').length, 2);
  assert.equal((await upload('FileImport', 'guess', parts)).Error.Data, 'InvalidConnection');
  await post('/__test/misbehave', { operation: 'FileImport', falseResult: true });
  assert.deepEqual(await upload('FileImport', token, parts), { Result: false });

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
  assert.equal((await call('User/GetPreferenceByName', '1000', token)).Result, '10000');
  const request = { IncludeDocuments: true, MaxRows: 1 };
  assert.equal((await call('Search/Search', request, token)).Result.Total, 10_000);
});

test('a test makes the next calls fail and sees what was sent', async () => {
  await post('/__test/misbehave', { operation: 'LogIn', times: 2, status: 503 });
  const login = { Username: sampleLogin.username, Password: sampleLogin.password };
  const statuses: number[] = [];
  for (let turn = 0; turn < 3; turn++) {
    statuses.push((await post('/HostingV2/User.svc/rest/LogIn', login)).status);
  }
  assert.deepEqual(statuses, [503, 503, 200]);

  const token = await signIn();
  const error = { Message: 'Locked', Type: 'Some.Exception', Data: 7 };
  await post('/__test/misbehave', { operation: 'User/GetCurrent', error });
  await post('/__test/misbehave', { operation: 'User/GetCurrent', falseResult: true });
  assert.deepEqual((await call('User/GetCurrent', undefined, token)).Error, {
    ...error,
    Stack: '',
  });
  assert.deepEqual(await call('User/GetCurrent', undefined, token), { Result: false });

  await post('/__test/misbehave', { operation: '*', times: 9, noAnswer: true });
  await assert.rejects(call('User/GetCurrent', undefined, token), /fetch failed/);
  await post('/__test/recover');
  await post('/__test/misbehave', { operation: 'GetCurrent', body: '{"Result":' });
  const half = await post('/HostingV2/User.svc/rest/GetCurrent', undefined, token);
  assert.deepEqual([half.status, await half.text()], [200, '{"Result":']);

  const received = await bodyOf(fetch(`${server.address}/__test/calls`));
  assert.equal(received.at(-1).operation, 'User/GetCurrent');
  assert.equal(received.at(-1).headers['qv-token'], token);
});

test('the client is served compressed, and a missing file is no start page', async () => {
  const scriptPath = join(clientFolder, 'main-5QZ2XK7B.js');
  for (const content of ['first();', 'first();', 'second();']) {
    await writeFile(scriptPath, content.repeat(500));
    const script = await fetch(`${server.address}/main-5QZ2XK7B.js`, {
      headers: { 'Accept-Encoding': 'gzip, br' },
    });
    assert.equal(script.headers.get('content-encoding'), 'br');
    assert.match(script.headers.get('cache-control')!, /immutable/);
    assert.equal(await script.text(), content.repeat(500));
  }

  const start = await fetch(server.address);
  assert.equal(start.headers.get('cache-control'), 'no-cache');
  assert.match(await start.text(), /<title>Client/);
  assert.equal((await fetch(`${server.address}/home`)).status, 404);
});
