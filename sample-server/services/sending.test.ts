/*
 * Follows prepared copies of documents from the request for them to a download, an e-mail and a
 * CSV export, on a server that the tests start with. Preparing answers with a path, and both the
 * download and the e-mail take that same path, so the steps build on one another in this order. A
 * second user tries the path in between and is turned away.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bodyOf, useServer } from '../test-client.ts';

const server = useServer();
const { call, signIn } = server;

const emptyLists = { DocumentIds: [], VersionIds: [], InboxIds: [], FolderIds: [], PackageIds: [] };

test('only who had copies prepared can fetch or send them', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, TextCriteria: '"safety handbook"' };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  // The spread of lists comes last, so a call can add FolderIds while DocumentIds still holds the
  // found row.
  const prepare = (SendOptions: object, lists = {}) =>
    call(
      'Document/PrepForSend',
      { ...emptyLists, DocumentIds: [row.Id], SendOptions, ...lists },
      token,
    );
  const fetchFile = async (functionName: string, parameter: object, ownToken = token) => {
    const query = new URLSearchParams({ functionName, ...parameter, 'qv-token': ownToken });
    const answer = await fetch(`${server.address}/GetFile.ashx?${query}`);
    return { status: answer.status, text: await answer.text() };
  };

  const pages = { ExportType: 1, PageSelection: '2,24-30' };
  const { Result: path } = await prepare(pages);
  const copy = await fetchFile('DownloadZipToBrowser', { path });
  // The three pages are page 2 and what exists of 24-30: numbers past the end are dropped. With
  // '99' alone nothing is left, and the request fails.
  assert.match(copy.text, /\/Count 3\//);
  const stranger = await signIn('ben.ortiz');
  assert.equal((await fetchFile('DownloadZipToBrowser', { path }, stranger)).status, 404);
  assert.match((await prepare({ ...pages, PageSelection: '99' })).Error!.Message, /zero pages/);
  const [folder] = (await call('Folder/GetChildren', { Depth: 1 }, token)).Result;
  const several = await prepare({ ExportType: 0 }, { FolderIds: [folder.Id] });
  assert.match(several.Result, /\\documents\.zip$/);

  const EmailOptions = { Addresses: 'a@example.com; b@example.com', Subject: 'Safety', Body: '' };
  const send = (ownToken: string) =>
    call('Administration/EmailMessage', { Attachments: [path], EmailOptions }, ownToken);
  assert.ok((await send(stranger)).Error);
  assert.equal((await send(token)).Result, true);
  const [mail] = await bodyOf(fetch(`${server.address}/__test/mails`));
  // The one string of addresses is split at the semicolon, and the space after it is trimmed.
  assert.deepEqual(mail.to, ['a@example.com', 'b@example.com']);
  assert.equal(mail.attachments[0].name, 'Safety handbook for the workshop.pdf');

  const chosen = { SearchRequest: request, EntityIds: [row.Id], SelectedColumns: null };
  const { Result: name } = await call('ImportExport/ExportSelectedToCSV', chosen, token);
  // The export answers with a bare name, so the folder goes in front here.
  const csv = await fetchFile('DownloadResult', { exportResult: `DownloadTemp/${name}` });
  assert.match(csv.text, /^"Title",.*\r\n"Safety handbook for the workshop",/);
});
