/*
 * Sends uploads to Angular's fake HTTP backend and answers them by hand, to see what
 * `UploadEnvelope` puts into a request and what it makes of a reply. `post` starts one upload and
 * collects in `heard` either the result or the failure's text for the user. `page` wraps a text in
 * the kind of HTML page that the upload's reader searches for its answer.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { setUpServerAccess, tearDownServerAccess } from '../../../testing/server-access';
import { ClientSession } from '../session/client-session';
import { UploadEnvelope, UploadType } from './upload-envelope';

/**
 * `DOMParser` runs neither scripts nor handlers, so the `onload` has no effect and only the text
 * of `script#postResult` counts.
 */
const page = (text: string) =>
  `<html><body onload="x()"><script id="postResult" type="application/json">${text}</script></body></html>`;
const somethingWrong = expect.stringContaining('An error has occurred.');

afterEach(tearDownServerAccess);

// The log keeps its entries in a data view that loads late and must not outlive these tests.
afterAll(async () => {
  await import('@platform/data/data-view-model-service');
});

function post(type = UploadType.Document) {
  const { http } = setUpServerAccess();
  TestBed.inject(ClientSession).setToken('abc');
  const heard: unknown[] = [];
  const handler = TestBed.inject(GlobalErrorHandler);
  // A plain `Blob` is no `File`, so nothing is read from disk first. With a `File` the request
  // would wait for a promise, and the `match` below would come too early.
  const file = new Blob(['1'], { type: 'application/pdf' });
  TestBed.inject(UploadEnvelope)
    .post([['file[]', file, 'list name.pdf']], type)
    .subscribe({
      next: (result) => heard.push(result),
      error: (failure) => heard.push(handler.extractMessage(failure)),
    });
  // `match` also takes the request off the open ones, so a later `match` finds only what was sent
  // since.
  const [request] = http.match(({ method }) => method === 'POST');
  return { heard, http, request };
}

describe('an upload', () => {
  it('carries its files under their listed names, for the signed-in user', () => {
    const { request } = post(UploadType.Files);
    const { body, headers, url } = request.request;
    expect(url).toMatch(
      /^https:\/\/server\/GeneralUpload\.ashx\?uploadType=GetFileIds&isMultiple=true&z=0\.\d+zz0\.\d+$/,
    );
    expect([headers.get('qv-token'), headers.get('Accept')]).toEqual(['abc', 'text/html']);
    // The browser turns a blob that is appended with a file name into a `File`; that is how the
    // listed name comes back here.
    const [[name, file]] = [...(body as FormData)] as [string, File][];
    expect([name, file.name, file.type]).toEqual(['file[]', 'list name.pdf', 'application/pdf']);
    request.flush(page('{"Result":"1,2"}'));
  });

  // A missing, null or false `Result` is refused, but an empty object is a result: `{} ?? false`
  // stays `{}`. The server's own message is told whatever the status, so the 500 still brings
  // "No.".
  it.each<[string, string, unknown, number?]>([
    ['a version', page('{"Result":{"Version":{"Id":"v1"}}}'), { Version: { Id: 'v1' } }],
    ['a result without a version', page('{"Result":{}}'), {}],
    ['the ids of files', page('{"Result":"1,2"}'), '1,2'],
    ['an error', page('{"Error":{"Message":"The folder is full."}}'), 'The folder is full.'],
    ['an error with status 500', page('{"Error":{"Message":"No."}}'), 'No.', 500],
    ['a result of false', page('{"Result":false}'), somethingWrong],
    ['no result', page('{}'), somethingWrong],
    ['half an answer', page('{"Result":{"Ver'), somethingWrong],
    ['the sign-in page of a network', '<html><h1>Welcome!</h1></html>', somethingWrong],
    ['nothing', '', somethingWrong],
    ['503', '', 'Error connecting to the server', 503],
  ])('answered by %s brings what it should', (_answer, text, expected, status = 200) => {
    const { heard, request } = post();
    request.flush(text, { status, statusText: 'Told' });
    expect(heard).toEqual([expected]);
  });

  it('waits for a busy server', () => {
    const { heard, http, request } = post();
    request.flush('', { status: 429, statusText: 'Busy' });
    vi.advanceTimersByTime(1000);
    const [again] = http.match(() => true);
    // The repeat carries the very same form data; the files aren't gathered a second time.
    expect(again.request.body).toBe(request.request.body);
    again.flush(page('{"Result":"1"}'));
    expect(heard).toEqual(['1']);
    TestBed.inject(HttpTestingController).verify();
  });
});
