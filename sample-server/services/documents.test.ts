/*
 * Plays the client against the sample server over HTTP: a test signs in, finds its documents or
 * folders in the sample data, changes or fetches them and checks what the server then reports.
 * `call` gives back an envelope with a `Result` or an `Error`. `post` serves where extra headers
 * or the raw answer matter, and plain `fetch` where files go up or come down. The tests lean on
 * titles in the sample data and on the order of its top folders, so changing either can break
 * them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { fromJson } from '../protocol.ts';
import { bodyOf, useServer, type Envelope } from '../test-client.ts';

const server = useServer();
const { post, call, signIn } = server;

// Moves two documents and the folder they came from, then asks the search instead of trusting the
// answers of the moves.
test('documents and folders move, and searches know it', async () => {
  const token = await signIn();
  const find = async (place: object) => {
    const request = { IncludeDocuments: true, IncludeFolders: true, ...place };
    const { Result } = await call('Search/Search', request, token);
    return Result.Results.map(({ Id }: { Id: string }) => Id);
  };
  // Without a `ParentId` the top folders are listed. They are told apart by position alone: the
  // first is taken as suppliers, the second as customers.
  const [suppliers, customers] = (await call('Folder/GetChildren', { Depth: 1 }, token)).Result;
  const [child] = (await call('Folder/GetChildren', { ParentId: suppliers.Id, Depth: 1 }, token))
    .Result;
  // This has to come before the moves: once the documents have left the child folder, a search
  // there could no longer name them.
  const [inbox] = (await call('Inbox/GetSlim', undefined, token)).Result;
  const documentIds = (await find({ FolderId: child.Id })).slice(0, 2);

  // The destination is given twice on purpose, so the move has to cope with a repeated folder id.
  const toFolders = { DocumentIds: documentIds, DestinationId: [customers.Id, customers.Id] };
  await call('Document/MoveToFolders', { ...toFolders, Type: 1024 }, token);
  const toInbox = { DocumentIds: documentIds, DestinationId: inbox.Id };
  await call('Document/MoveTo', { ...toInbox, Type: 512 }, token);
  await call('Folder/MoveFolder', { Id: child.Id, NewRootId: customers.Id }, token);

  // One search has to find both kinds, the two documents and the child folder, since `find` asks
  // for documents and folders together.
  const moved = [...documentIds, child.Id];
  const inCustomers = await find({ FolderId: customers.Id });
  assert.ok(moved.every((id) => inCustomers.includes(id)));
  const inInbox = await find({ InboxId: inbox.Id });
  assert.ok(documentIds.every((id: string) => inInbox.includes(id)));
  const [folder] = (await call('Folder/GetFolders', { FolderIds: [child.Id] }, token)).Result;
  assert.equal(folder.Path, `Customers\\${child.Name}`);

  // The child now lies below customers, so putting customers below the child would close a loop in
  // the tree. The server has to refuse it.
  const intoItself = { Id: customers.Id, NewRootId: child.Id };
  assert.ok((await call('Folder/MoveFolder', intoItself, token)).Error);
});

// Follows the client from a list of results to the viewer and on to the picture of a page,
// including a title that holds markup.
test('a document of a list opens, and its pages are pictures', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: '"oak ash"', MaxRows: 2 };
  const { Results: rows } = (await call('Search/Search', request, token)).Result;
  // The cached view is a list of version ids, which the rows carry among their dynamic fields and
  // not as their own `Id`.
  const view = rows.map(({ DynamicFields }: any) => ({
    Key: DynamicFields.find(({ Key }: any) => Key === 'versionId').Value[0],
  }));
  // `ViewIndex` counts from one: index 2 has to open `rows[1]`, the second of the two rows.
  const CachedViewId = (await call('Search/SetCachedViewData', view, token)).Result;
  const second = { CachedViewId, ViewIndex: 2 };
  const { DocumentPackage } = (await call('BulkData/GetViewerDataWithCache', second, token)).Result;
  assert.equal(DocumentPackage.Document.Id, rows[1].Id);

  // The token travels in the query here instead of a header. The address has a leading folder,
  // `/europe`, which the other file requests in these tests do without; both forms have to work.
  const picture = (ownToken: string) => {
    const query = { functionName: 'GetImage', versionId: DocumentPackage.Version.Id, pageNum: '1' };
    const parameters = new URLSearchParams({ ...query, 'qv-token': ownToken });
    return fetch(`${server.address}/europe/GetFile.ashx?${parameters}`);
  };
  // The title contains `<b>` and `&`. The pattern wants them as `&lt;b&gt;` and `&amp;`, because
  // unescaped they would become part of the SVG. A made-up token must end in an error, not in a
  // picture.
  const page = await picture(token);
  assert.equal(page.headers.get('content-type'), 'image/svg+xml');
  assert.match(await page.text(), /^<svg .*&lt;b&gt;oak &amp; ash.*Page 1 of/);
  assert.equal((await bodyOf(picture('guess'))).Error.Data, 'InvalidConnection');
});

test('each file of a document comes in its own format, and a signed copy as a PDF', async () => {
  const token = await signIn();
  // Search rows are only a summary, so the document is fetched again by its id to get at its files
  // and envelopes.
  const open = async (title: string) => {
    const request = { IncludeDocuments: true, TextCriteria: `"${title}"` };
    const [row] = (await call('Search/Search', request, token)).Result.Results;
    return (await call('Document/Get', row.Id, token)).Result;
  };
  // Gives type and text together and doesn't look at the status, so the text of a refusal can be
  // checked just like that of a file.
  const load = async (parameters: Record<string, string>) => {
    const query = new URLSearchParams({ 'qv-token': token, ...parameters });
    const answer = await fetch(`${server.address}/GetFile.ashx?${query}`);
    return { type: answer.headers.get('content-type'), text: await answer.text() };
  };
  // `Promise.all` keeps the order of `ContentItems` whatever download ends first, which the
  // comparison of the types below depends on.
  const loadFiles = async (title: string) => {
    const { ContentItems, Version } = await open(title);
    const query = { functionName: 'GetNativeDownload', versionId: Version.Id };
    return Promise.all(
      ContentItems.map(({ Id }: any) => load({ ...query, contentItemId: Id })),
    ) as Promise<{ type: string; text: string }[]>;
  };

  // `[^]` matches line breaks too, which a dot would not, so the pattern can reach across the
  // whole PDF: its header, a page count of 25 and a piece of text. The last file has to arrive
  // with its `<script>` as it is, since a download must not be rewritten.
  const [handbook] = await loadFiles('safety handbook');
  assert.match(handbook!.text, /^%PDF-1.4\n[^]*\/Count 25\/[^]*Panel saw: cleaning/);
  const types = (await loadFiles('showroom plan')).map(({ type }) => type);
  assert.deepEqual(types, ['application/pdf', 'text/plain']);
  assert.match((await loadFiles('old shop'))[0]!.text, /<script>/);

  // The document has two envelopes, the voided one first. Only the completed one has a signed
  // copy; asking for the other gives the text of the refusal.
  const [voided, completed] = (await open('showroom signed')).SigPackages;
  const loadCopy = (envelopeId: string) =>
    load({ functionName: 'GetSigContent', envelopeId, contentItemIdx: '0' });
  assert.match((await loadCopy(voided.Id)).text, /no signed copy/);
  assert.equal((await loadCopy(completed.Id)).type, 'application/pdf');
});

// Covers the two promises of saving: a copy that is out of date changes nothing, and an update
// with one bad value changes nothing either.
test('a document is saved once for each time it was loaded, and never in part', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: 'invoice', MaxRows: 1 };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  // Reads the raw answer with `fromJson`, the protocol's own reader, so that the loaded ticks can
  // be sent back in `save` and still match.
  const load = async () => {
    const answer = await post('/MaravelV2/Document.svc/rest/Get', row.Id, token);
    return (fromJson(await answer.text()) as Envelope).Result;
  };
  // Sends the ticks of the copy it is given, not the current ones. Passing an older copy is
  // therefore how a test plays a user who saves too late.
  const save = async (stored: any, changes: object, ownToken = token) => {
    const { Document, ModifiedTicks, Version } = stored;
    const ids = { DocumentId: Document.Id, VersionId: Version.Id, ModifiedTicks };
    return call('Document/UpdateManySlim', [{ ...ids, ...changes }], ownToken);
  };
  // Indexes the field values by name. The entries are the loaded objects themselves, so
  // `Object.assign` on one of them also changes the copy.
  const valuesOf = ({ Version }: any) =>
    Object.fromEntries(
      Version.CustomFieldValues.map((value: any) => [value.CustomFieldName, value]),
    );

  // The values are sent as texts, the way a form would: an amount as `12.50`, a date without a
  // time and an emptied amount. `ContentTypeId` has to go along, because the server takes folders
  // and field values only from an update that names a content type. With it, the empty `FolderIds`
  // takes the document out of all its folders.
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

  // The texts must come back converted: `12.50` as the number 12.5, and the first of March as noon
  // UTC (months count from 0, so 2 is March). The emptied amount has no number left, only an empty
  // text.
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

  // `first` still has the ticks from before the save, so its update is left out and the result is
  // empty without an error. The next two attempts use current ticks and must fail loudly: `twelve`
  // is no amount, and the reader lacks the right to modify. The last check shows that neither
  // `Late`, `Half` nor `Mine` reached the title.
  assert.deepEqual((await save(first, { Title: 'Late' })).Result, { ResultByVerId: [] });
  Object.assign(saved['Net Amount'], { DecimalValue: 'twelve' });
  const wrong = { ...whole, Title: 'Half', CustomFieldValues: Object.values(saved) };
  assert.match((await save(second, wrong)).Error!.Message, /Net Amount/);
  const reader = await signIn('ben.ortiz');
  assert.match((await save(second, { Title: 'Mine' }, reader)).Error!.Message, /right to modify/);
  assert.equal((await load()).Version.Title, 'Oak, paid twice');
});

// Tries the same merge twice, first without and then with the header by which the user insists.
test('a frozen document is merged only when the user insists, and the trail tells of it', async () => {
  const token = await signIn();
  const find = async (text: string) => {
    const request = { IncludeDocuments: true, TextCriteria: `"${text}"`, MaxRows: 2 };
    return (await call('Search/Search', request, token)).Result;
  };
  // `Total` is kept as the yardstick: it must be unchanged after the refused merge and one lower
  // after the accepted one.
  const { Results, Total } = await find('kestrel machine tools');
  const [destination, source] = Results.map(({ Id }: any) => Id);
  const merge = { DestinationDocumentId: destination, SourceDocumentIds: [source] };
  const { Error: warning } = await call('Document/MergeDocuments', merge, token);
  assert.equal(warning!.Type, 'Maravel.Framework.DataContracts.OverridableException');
  assert.equal((await find('kestrel machine tools')).Total, Total);

  // `post` is needed here because the insisting is done in a header, `qv-options`, and the request
  // itself stays the same.
  const address = '/MaravelV2/Document.svc/rest/MergeDocuments';
  assert.deepEqual(await bodyOf(post(address, merge, token, { 'qv-options': '2' })), {
    Result: true,
  });
  // The source is gone from the search, and its file is now the second of the destination. The
  // last page number equals the number of pages, so numbering runs on across both files.
  assert.equal((await find('kestrel machine tools')).Total, Total - 1);
  const { ContentItems, Pages } = (await call('Document/Get', destination, token)).Result;
  assert.equal(ContentItems.length, 2);
  assert.equal(Pages.at(-1).TruePageNumber, Pages.length);
  // Sorted by creation, newest first, so the change stands before `Created` in the expected list.
  const actionsOn = async (EntityId: string) => {
    const request = { EntityId, Start: 0, MaxRows: 9, SortBy: 'CreatedOn', SortOrder: 'desc' };
    const { Result } = await call('Administration/GetEntityAudits', request, token);
    return Result.Results.map(({ ActionType }: any) => ActionType);
  };
  // The trail outlives the document: the source can no longer be found, yet its audit entry still
  // can.
  assert.deepEqual(await actionsOn(destination), ['Content Changed', 'Created']);
  assert.deepEqual(await actionsOn(source), ['Deleted']);
});

// `Remove` takes only the folder away, while `Delete` takes the documents in it as well. One top
// folder is used for each.
test('folders go with what is in them, or without it', async () => {
  const token = await signIn();
  const lists = { DocumentIds: [], PackageIds: [], InboxIds: [], DeletePackageDocuments: false };
  const [suppliers, customers] = (await call('Folder/GetChildren', { Depth: 1 }, token)).Result;
  // Looks in subfolders too, since a top folder may hold its documents further down. One row is
  // enough as a witness.
  const documentsIn = async (FolderId: string) => {
    const request = { IncludeDocuments: true, FolderId, IncludeSubFolders: true, MaxRows: 1 };
    return (await call('Search/Search', request, token)).Result?.Results[0];
  };
  // Both documents must be picked while their folders still exist. Afterwards they are asked for
  // by id, which works without a folder.
  const [kept, gone] = [await documentsIn(customers.Id), await documentsIn(suppliers.Id)];
  await call('SearchResult/Remove', { ...lists, FolderIds: [customers.Id] }, token);
  const remove = { ...lists, FolderIds: [suppliers.Id] };
  await post('/MaravelV2/SearchResult.svc/rest/Delete', remove, token, { 'qv-options': '2' });
  assert.ok((await call('Document/Get', kept.Id, token)).Result);
  assert.ok((await call('Document/Get', gone.Id, token)).Error);
  const left = (await call('Folder/GetChildren', { Depth: 1 }, token)).Result;
  assert.ok(left.every(({ Id }: any) => Id !== suppliers.Id && Id !== customers.Id));
});

// Uses a document of two files to see that replaced and added pages end up in the right one.
test('pages from uploaded files take the place of others, in whichever file they are', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: '"showroom plan"' };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  const load = async () => (await call('Document/Get', row.Id, token)).Result;
  const before = await load();
  // The upload answers with text in which the result is embedded, so the id is cut out with a
  // pattern.
  const body = new FormData();
  body.append('file[]', new File(['<svg/>'], 'hours.svg', { type: 'image/svg+xml' }));
  const address = `${server.address}/GeneralUpload.ashx?uploadType=GetFileIds&isMultiple=true`;
  const answer = await fetch(address, { method: 'POST', headers: { 'qv-token': token }, body });
  const [, id] = /"Result":"([^"]+)"/.exec(await answer.text())!;

  // The same uploaded file serves all three calls, so neither a failed nor a successful insert may
  // use it up.
  const insert = (BeforePage: number, ReplacePage: boolean) => {
    const Settings = { VersionId: before.Version.Id, BeforePage, ReplacePage };
    return call('Document/ImportInsert', { Settings, UploadedFiles: [id] }, token);
  };
  // There is no page 9 to replace, so that fails. Page 4 is then replaced, and 0 without replacing
  // adds a page at the end.
  assert.ok((await insert(9, true)).Error);
  assert.equal((await insert(4, true)).Result, true);
  assert.equal((await insert(0, false)).Result, true);
  const after = await load();
  const placesOf = ({ Pages }: any) =>
    Pages.map((page: any) => [page.TruePageNumber, page.ContentItemId]);
  const last = before.ContentItems[1].Id;
  // Replacing leaves numbers and files as they were, so the only difference is a fifth page in the
  // second file. Page 4 then has to return the uploaded picture itself, not a drawn one.
  assert.deepEqual(placesOf(after), [...placesOf(before), [5, last]]);
  const page = `functionName=GetImage&versionId=${before.Version.Id}&pageNum=4&qv-token=${token}`;
  assert.equal(await (await fetch(`${server.address}/GetFile.ashx?${page}`)).text(), '<svg/>');
});
