/*
 * Runs the upload service against simulated HTTP and checks what it tells of its batches. The
 * helper starts a batch of small files, having subscribed to the upload events first so that none
 * is missed, and returns the requests that wait for an answer. The tests settle these by hand, in
 * an order of their own, and two of them also end the session. No step follows the service here,
 * so a batch that ends shows a notice and lets go of its uploaded files.
 */
import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { OxEventService } from '@platform/core/event-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { RetrieveEvents, UploadEvents } from '@client/data/client-events';
import {
  CaptureMode,
  UploadFailureKind,
  UploadStatusFlags,
} from '@client/data/enums/capture-enums';
import { setUpServerAccess, tearDownServerAccess } from '../../testing/server-access';
import type { CaptureChoice, UploadItem } from './capture-records';
import { CaptureUploadService } from './capture-upload-service';

const answer = (json: string) => `<script id="postResult">${json}</script>`;
const succeed = (request: TestRequest, id = 'v1') =>
  request.flush(answer(`{"Result":{"Version":{"Id":"${id}"}}}`));
/**
 * A refusal comes with a successful HTTP status, so only the error inside the answer makes the
 * upload fail.
 */
const refuse = (request: TestRequest) =>
  request.flush(answer('{"Error":{"Message":"<b>No</b> room"}}'));
const loseServer = (request: TestRequest) => request.flush('', { status: 503, statusText: 'Away' });

afterEach(tearDownServerAccess);

// The log keeps its entries in a data view that loads late and must not outlive these tests.
afterAll(async () => {
  await import('@platform/data/data-view-model-service');
});

/** Uploads files and collects what is told of them. */
function upload(mode: CaptureMode, names = ['a', 'b', 'c']) {
  const { http, toasts } = setUpServerAccess();
  const events: unknown[] = [];
  TestBed.inject(OxEventService)
    .onEvents<any>(Object.values(UploadEvents))
    .subscribe(({ key, data: payload }: any) => {
      // Progress comes with counts under `data` and becomes a short row; the ending of a batch,
      // `true` or a failure record, has no `data` and is kept whole.
      const { uploadedCount, failedCount, versionInfo } = payload.data ?? {};
      events.push(payload.data ? [key, uploadedCount, failedCount, versionInfo?.Id] : payload);
    });
  // The details must be valid JSON, because the service parses them once a document has arrived
  // under a version id.
  const items: UploadItem[] = names.map((name) => ({
    fileName: name,
    file: new Blob([name]),
    docUploadArgsJson: `"${name}"`,
  }));
  const service = TestBed.inject(CaptureUploadService);
  service.uploadAll(items, mode);
  // Matching takes the requests off the open list, so a later match finds only those that were
  // sent since.
  const requests = http.match(() => true);
  const parts = requests.map(({ request }) =>
    [...(request.body as FormData)].map(([name, part]) => [
      name,
      typeof part === 'string' ? part : part.name,
    ]),
  );
  // A function, as the state has to be read anew after each answer.
  const state = () => service.getUploadSvcStatus().statusFlags;
  return { events, http, items, parts, requests, service, state, toasts };
}

describe('a batch', () => {
  it('of one document goes out in one request, the files in their order', () => {
    const { events, parts, requests, state, toasts } = upload(CaptureMode.SingleDocument);
    expect(parts).toEqual([
      [
        ['additionalData', '"a"'],
        ['file[]', 'a'],
        ['file[]', 'b'],
        ['file[]', 'c'],
      ],
    ]);
    expect(state()).toBe(UploadStatusFlags.Uploading);
    const refreshLists = vi.fn();
    TestBed.inject(OxEventService).on(RetrieveEvents.RefreshGridResult).subscribe(refreshLists);
    succeed(requests[0]);
    expect(refreshLists).toHaveBeenCalledOnce();
    // The counts are of files, not requests: one answer settles all three.
    expect(events).toEqual([['1', 3, 0, 'v1'], true]);
    expect(toasts.map(({ message }) => message)).toEqual(['<p>Uploaded Items: 3.</p>']);
    expect(state()).toBe(UploadStatusFlags.NothingToUpload);
  });

  it('of separate documents tells which of them failed', () => {
    const { events, items, parts, requests, service, toasts } = upload(
      CaptureMode.MultipleDocuments,
    );
    expect(parts[1]).toEqual([
      ['file', 'b'],
      ['additionalData', '"b"'],
    ]);
    expect(new Set(requests.map(({ request }) => request.url)).size).toBe(3);
    // The last document is answered first, so the events must follow the answers and not the order
    // of sending.
    succeed(requests[2], 'v3');
    refuse(requests[1]);
    // One file still on its way outweighs the failed one, so the state isn't yet that of a
    // failure.
    expect(service.getUploadSvcStatus()).toMatchObject({
      statusFlags: UploadStatusFlags.Uploading,
      data: { uploadedCount: 1, failedCount: 1, totalDocsCount: 3 },
    });
    succeed(requests[0]);
    expect(events).toEqual([
      ['1', 1, 0, 'v3'],
      ['2', 1, 1, undefined],
      ['1', 2, 1, 'v1'],
      { status: UploadFailureKind.Partial, uploadedCount: 2, totalCount: 3 },
    ]);
    // The message is kept as the server wrote it, markup included.
    expect(items[1].status).toMatchObject({ statusFlags: '2', message: '<b>No</b> room' });
    expect(toasts.map(({ message }) => message)).toEqual([
      '<p>Uploaded Items: 2 &amp; Failed Items: 1.</p>',
    ]);
  });

  it('that does not reach the server fails as a whole', () => {
    const { events, requests, state, toasts } = upload(CaptureMode.SingleDocument);
    loseServer(requests[0]);
    expect(events).toEqual([
      ['2', 0, 3, undefined],
      { status: UploadFailureKind.Full, uploadedCount: 0, totalCount: 3 },
    ]);
    expect(toasts.map(({ message }) => message)).toEqual([
      '<p>Uploaded Items: 0 &amp; Failed Items: 3.</p>',
    ]);
    // A batch with failures is kept after its end, which is why the state can still tell of them.
    expect(state()).toBe(UploadStatusFlags.Failed);
  });

  it('leaves what has not gone up to its user, and to nobody else', () => {
    const { items, requests, service } = upload(CaptureMode.MultipleDocuments);
    service.begin({} as CaptureChoice);
    service.capture!.files = items;
    succeed(requests[0]);
    refuse(requests[1]);
    const scope = TestBed.inject(OxSessionScope);
    scope.clear();
    // The first file has arrived and is forgotten. The refused one and the one cut off by the end
    // of the session both remain, which makes two.
    expect(service.unsentCount).toBe(2);
    scope.serve('somebody else');
    expect(service.unsentCount).toBe(0);
  });

  it('sends three documents at a time, and none once the session has ended', () => {
    const { events, http, requests, state } = upload(CaptureMode.MultipleDocuments, [...'abcdef']);
    expect(requests).toHaveLength(3);
    succeed(requests[1]);
    requests.push(...http.match(() => true));
    expect(requests).toHaveLength(4);
    TestBed.inject(OxSessionScope).clear();
    // The answered request passes as well, since the mark is set whenever a subscription is torn
    // down, also after completion.
    expect(requests.every(({ cancelled }) => cancelled)).toBe(true);
    http.expectNone(() => true);
    expect(events.at(-1)).toMatchObject({ uploadedCount: 1, totalCount: 6 });
    // The five files without an answer lose their status instead of failing, so none counts as
    // failed although the ending reports one of six.
    expect(state()).toBe(UploadStatusFlags.NothingToUpload);
  });
});
