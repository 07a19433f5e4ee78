/*
 * Tests workflows, envelopes and approvals through HTTP calls to a running sample server. Each
 * test signs in, finds its record by a search, changes it through operations and checks the
 * answers together with what later calls return. The tests share one server that is reset before
 * each of them, so none may rely on what another has left.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bodyOf, useServer } from '../test-client.ts';

const server = useServer();
/**
 * The address is not unpacked here: its getter reads the running server, which does not exist
 * until the hooks have started it.
 */
const { call, signIn } = server;

test('a document goes through its workflow, and a decision is asked for once', async () => {
  const token = await signIn();
  const inQueue = async (operation: string, more: object = {}) => {
    // What waits for somebody is there whatever a quick search includes.
    const request = { IncludeDocuments: false, FieldedCriteria: [], SortBy: 'dueDate', ...more };
    return (await call(`Workflow/${operation}`, request, token)).Result.Results;
  };
  const valueOf = ({ DynamicFields }: any, key: string) =>
    DynamicFields.find(({ Key }: any) => Key === key)?.Value[0];
  const [row] = await inQueue('GetApprovalRequestItems', { PredefinedSearch: 1 });
  const WFDocumentId = valueOf(row, 'wfDocId');
  const data = (await call('Workflow/GetWFDocumentData', WFDocumentId, token)).Result;
  assert.equal(data.WFDocument.IsAssignee, true);
  // Relies on the order of the step's tasks: an approval, a text and a date.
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
  // The remark and the date are acceptable, but no decision exists yet and the approval is
  // required.
  assert.match((await submit(day)).Error!.Message, /Approve or deny/);

  const decide = (State: number) =>
    call(
      'Document/SetCurrentUserApproval',
      { VersionIds: [valueOf(row, 'versionId')], PackageIds: [null], State },
      token,
    );
  const statesAfter = async (state: number) =>
    (await decide(state)).Result[0].Approvals.map(({ State }: any) => State);
  // State 0 is refused while there is no decision, yet accepted two lines on, once there is one to
  // take back.
  assert.ok((await decide(0)).Error);
  assert.deepEqual(await statesAfter(2), [2]);
  assert.deepEqual(await statesAfter(0), [4098, 8192]);
  assert.deepEqual(await statesAfter(1), [4098, 1]);
  const requests = await inQueue('GetApprovalRequestItems', { PredefinedSearch: 1 });
  // Deciding removes the row from the approval requests, but it stays in the workflow queue until
  // the step is submitted, as checked below.
  assert.ok(requests.every(({ Id }: any) => Id !== row.Id));

  // The approval now matches, so the check gets as far as the date. This one lacks the comma, the
  // seconds and the AM or PM that the form asks for, and the error names the prompt.
  assert.match((await submit('05/03/2027 00:00', 'Approved')).Error!.Message, /Pay on/);
  const ids = async () => (await inQueue('GetWorkflowItems')).map(({ Id }: any) => Id);
  assert.ok((await ids()).includes(row.Id));
  // The refused attempts have left the document at its step, so the same submission with a
  // well-formed date goes through and the row leaves the queue.
  assert.equal((await submit(day, 'Approved')).Result.WFDocument.State, 768);
  assert.ok(!(await ids()).includes(row.Id));

  // IncludeSystemChat is not sent, so entries without a user name are left out. The angle brackets
  // of the message must come back escaped.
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
  // Opened before the handler is called, so that the connection is there when the event is sent.
  const news = (await ask(`connect?connectionToken=${ConnectionToken}`))
    .body!.pipeThrough(new TextDecoderStream())
    .getReader();
  // The state carries the connection and the session through the outside sign-in, as the handler's
  // request has no session header.
  const state = JSON.stringify({ ConnectionId, Token: token });
  const handler = `${server.address}/DocuSignHandlers/DocuSignAuthenticationHandler.ashx`;
  await fetch(`${handler}?${new URLSearchParams({ code: '1', state })}`);
  let text = '';
  // A read may yield other messages or only part of one, so the chunks are gathered until the
  // event's name turns up.
  while (!text.includes('onSendDocuSign')) text += (await news.read()).value;
  const [, message] = /data: (.*onSendDocuSign.*)/.exec(text)!;
  // In a SignalR message, M lists the hub calls and A the arguments of each.
  const { Token } = JSON.parse(message!).M[0].A[0];
  await news.cancel();

  // The token works only for the user who obtained it: another user's session is refused with it
  // before the first user's succeeds.
  assert.match((await update({ Token }, await signIn('ben.ortiz'))).Error!.Message, /Sign in/);
  assert.equal((await update({ Token })).Result, '');
  const { ContentItems, Status } = await envelope();
  assert.deepEqual([Status, ContentItems.length], [16, 1]);
  assert.equal((await fetch(`${server.address}/signalr/connect?qv-token=guess`)).status, 403);
});

test('any member of a role answers its request for an approval', async () => {
  const token = await signIn();
  const request = { IncludeDocuments: true, IncludePackages: true, TextCriteria: '"house rules"' };
  const [row] = (await call('Search/Search', request, token)).Result.Results;
  const { Roles } = (await call('BulkData/Get', null, token)).Result;
  const { Version } = (await call('Document/Get', row.Id, token)).Result;
  const ids = { DocumentId: row.Id, VersionId: Version.Id };
  // Depends on the sample data: the fifth role must include the user who signs in next.
  const warehouse = { ...ids, UserOrGroupId: Roles[4].Id, NumberRequired: 1 };
  await call('Document/RequestApproval', [warehouse], token);

  const member = await signIn('ben.ortiz');
  const requests = async () => {
    // The search text is emptied, so that the list depends on the pending requests and not on the
    // words.
    const search = { ...request, TextCriteria: '', PredefinedSearch: 1 };
    const { Results } = (await call('Workflow/GetApprovalRequestItems', search, member)).Result;
    return Results.map(({ Id }: any) => Id);
  };
  assert.ok((await requests()).includes(row.Id));
  const decision = { VersionIds: [Version.Id], PackageIds: [null], State: 1 };
  const [set] = (await call('Document/SetCurrentUserApproval', decision, member)).Result;
  // The role's request becomes one approval in the member's name, with no second entry left for
  // the role.
  assert.deepEqual(
    set.Approvals.map(({ State, UserName }: any) => [State, UserName]),
    [[5, 'ben.ortiz']],
  );
  assert.ok(!(await requests()).includes(row.Id));
});
