/*
 * Checks what the user gets when a file is fetched by address: a saved file, with a toast where a
 * device tells its path, or one error toast and nothing saved. `save` plays the server's answer to
 * the service and returns the toasts as pairs of type and text. The requested media type stays
 * text/csv, so the file name decides whether a web page is accepted.
 */
import { TestBed } from '@angular/core/testing';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { DownloadService } from '@client/data/server/download-service';
import { fakeContainerFiles } from '../../../testing/container-files';
import { setUpServerAccess, tearDownServerAccess } from '../../../testing/server-access';

const address = 'https://server/GetFile.ashx?functionName=GetNativeDownload&qv-token=secret';

describe('DownloadService', () => {
  afterEach(() => {
    tearDownServerAccess();
    vi.unstubAllGlobals();
  });

  /** Saves what the server answers, and tells the toasts. */
  async function save(answer: Blob | 'nothing', name: string) {
    const { http, toasts } = setUpServerAccess();
    const saved = TestBed.inject(DownloadService).downloadFromLink(address, name, 'text/csv');
    // The request is already sent when the promise is returned. It has to be answered before
    // `saved` is awaited, which would otherwise never end.
    const request = http.expectOne(address);
    if (answer === 'nothing') {
      request.flush(null, { status: 500, statusText: 'Told' });
    } else {
      request.flush(answer);
    }
    await saved;
    return toasts.map(({ message, toastType }) => [toastType, message]);
  }

  it('saves on a device under the whole title, and tells where', async () => {
    const files = fakeContainerFiles();
    const toasts = await save(new Blob(['a;b']), 'Re: Offer <5>/2024.csv');
    // The characters `:`, `<`, `>` and `/` become one underscore each, hence the two in a row for
    // `>/`.
    const path = 'file:///data/Re_ Offer _5__2024.csv';
    expect([...files.keys()]).toEqual([path]);
    expect(toasts).toEqual([
      [OxToastType.Info, 'File saved at: file:///data/Re_ Offer _5__2024.csv'],
    ]);
  });

  // An empty blob type falls back to the text/csv of the call, a told type wins over it, and
  // `:office` within the first tag marks an export rather than a page.
  it.each([
    ['has no type', new Blob(['a;b']), 'text/csv'],
    ['tells its type', new Blob(['a,b'], { type: 'text/plain' }), 'text/plain'],
    ['only looks like a page', new Blob(['<html xmlns:x="urn:office:excel">']), 'text/csv'],
  ])('saves without a word in a browser what %s', async (_name, answer, type) => {
    const write = vi.spyOn(OxDeviceFileService.prototype, 'save').mockResolvedValue(undefined);
    expect(await save(answer, 'a.csv')).toEqual([]);
    expect(write).toHaveBeenCalledExactlyOnceWith('a.csv', expect.objectContaining({ type }));
  });

  // These names match `pageNames` in any case of letters, so the content isn't examined.
  it.each(['Report.XLS', 'letter.doc', 'page.html', 'notes.txt'])(
    'saves %s, though it is a web page',
    async (name) => {
      const write = vi.spyOn(OxDeviceFileService.prototype, 'save').mockResolvedValue(undefined);
      expect(await save(new Blob(['<html><table>']), name)).toEqual([]);
      expect(write).toHaveBeenCalledOnce();
    },
  );

  it.each([
    ['a failed call', 'nothing' as const],
    ['a page in place of the file', new Blob(['\n<!DOCTYPE html><title>Wi-Fi</title>'])],
    [
      'an error in place of the file',
      new Blob(['{"Error":{"Message":"secret is no token"}}'], { type: 'application/json' }),
    ],
  ])('saves nothing after %s, and says so', async (_name, answer) => {
    const write = vi.spyOn(OxDeviceFileService.prototype, 'save');
    expect(await save(answer, 'a.csv')).toEqual([[OxToastType.Error, 'Unable to download']]);
    expect(write).not.toHaveBeenCalled();
    // The error's text repeats the token of the address, which must be gone before the failure is
    // logged.
    expect(JSON.stringify(vi.mocked(console.error).mock.calls)).not.toContain('secret');
  });
});
