/*
 * Runs an uploading step against a mocked server, from the press of Next to the removal of what
 * was sent. `open` begins a capture without metadata, fills it and creates the step; its `upload`
 * then answers the requests by hand and returns the ids they carried. The tests read the outcome
 * from the capture's files, the counters and the toasts, and move a fake clock past the pause that
 * follows a batch without failures.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { emptyGuid } from '@platform/core/utils/guid';
import { CaptureMode, CaptureSource, CreateAsOption } from '@client/data/enums/capture-enums';
import { setUpServerAccess, tearDownServerAccess } from '../../testing/server-access';
import type { CapturedFile } from './capture-records';
import { CaptureUploadService } from './capture-upload-service';
import { CaptureFileManagerViewModel } from './files/capture-file-manager-view-model';
import { UploadingStep } from './uploading-step';

@Component({ template: '' })
class Step extends UploadingStep {
  /**
   * Set only after the base constructor has run, so that constructor must not touch `model`.
   */
  override readonly model = new CaptureFileManagerViewModel(this.capture);
}

const success = '<script id="postResult">{"Result":{}}</script>';
const refusal = '<script id="postResult">{"Result":false}</script>';

afterEach(tearDownServerAccess);

// The log keeps its entries in a data view that loads late and must not outlive these tests.
afterAll(async () => {
  await import('@platform/data/data-view-model-service');
});

function fileOf(fileName: string): CapturedFile {
  return { fileName, file: new Blob([fileName]), isSelected: true };
}

function open(captureMode: CaptureMode, names = ['a', 'b']) {
  const { http, toasts } = setUpServerAccess();
  const service = TestBed.inject(CaptureUploadService);
  service.begin({
    option: CaptureSource.Browse,
    captureMode,
    createAsOption: CreateAsOption.Published,
    contentType: {},
    hasMetaData: false,
    showAutoView: false,
  });
  const capture = service.capture!;
  // The files must be there before the component is created, because its constructor already looks
  // through them for former failures.
  capture.files = names.map(fileOf);
  const { componentInstance: step } = TestBed.createComponent(Step);
  const ended = vi.fn();
  step.moveToUpload.subscribe(ended);
  /** Presses Next, answers each request and returns the documents' ids. */
  const upload = (...answers: string[]) => {
    step['proceed']();
    // Takes the requests open at this moment; one that an answer sets off has to be matched
    // separately.
    return http
      .match(() => true)
      .map((request, index) => {
        const details = (request.request.body as FormData).get('additionalData') as string;
        request.flush(answers[index]);
        return JSON.parse(details).Id;
      });
  };
  return { capture, ended, http, step, toasts, upload };
}

describe('a step that uploads', () => {
  it('keeps what failed and sends it as the same document again', () => {
    const { capture, ended, upload } = open(CaptureMode.MultipleDocuments);
    const [, failed] = upload(success, refusal);
    // A batch with a failure is cleared up at once, so "a" is gone before the clock moves.
    expect(capture.files.map(({ fileName }) => fileName)).toEqual(['b']);
    expect(upload(success)).toEqual([failed]);
    // Without failures the step waits 2500 ms, finds no chosen file left and ends itself.
    vi.advanceTimersByTime(2500);
    expect(ended).toHaveBeenCalledWith(false);
  });

  it('makes another document of other files', () => {
    const { capture, upload } = open(CaptureMode.SingleDocument);
    const [first] = upload(refusal);
    expect(upload(refusal)).toEqual([first]);
    // The id belongs to the set of files: "a" and "b" keep theirs through two refusals, while "a",
    // "b" and "c" get a new one.
    capture.files.push(fileOf('c'));
    expect(upload(refusal)).not.toEqual([first]);
  });

  // An undefined `storedType` means that the server has nothing. An empty type and the empty GUID
  // count as equal, so the third row gives no notice.
  it.each([
    {
      change: 'its type',
      newType: 'new',
      storedType: 'old',
      notice: '“a” had arrived at an earlier attempt',
    },
    { change: 'its type', newType: 'new', storedType: 'new', notice: '' },
    { change: 'its type', newType: '', storedType: emptyGuid, notice: '' },
    { change: 'its files', storedType: 'old', notice: '“a” is there twice' },
    { change: 'its files', storedType: undefined, notice: '' },
  ])(
    'tells who has changed $change after a lost answer what the server has: $notice',
    ({ change, newType, storedType, notice }) => {
      const { capture, http, step, toasts, upload } = open(CaptureMode.SingleDocument);
      capture.choice.contentType = { Id: 'old' };
      step['proceed']();
      // The connection breaks without an answer, which leaves open whether the document was
      // stored.
      http.expectOne(() => true).error(new ProgressEvent('error'));
      if (change === 'its files') {
        capture.files.push(fileOf('c'));
      } else {
        capture.choice.contentType = { Id: newType };
      }
      upload('<script id="postResult">{"Result":{"Version":{"Id":"v1"}}}</script>');
      const stored = { Document: { ContentTypeId: storedType }, Version: { Title: 'a' } };
      const Result = storedType ? stored : null;
      http.expectOne(({ url }) => url.endsWith('Get')).flush(JSON.stringify({ Result }));
      // A match yields its whole text and then its group, so the first entry is the text up to
      // "attempt" or "twice".
      const warnings = toasts.flatMap(
        ({ message }) => /“a?”.*? (attempt|twice)/.exec(message!) ?? [],
      );
      expect(warnings[0] ?? '').toBe(notice);
    },
  );

  it('sends no document that was taken out while it waited for its turn', () => {
    const { capture, http, step } = open(CaptureMode.MultipleDocuments, [...'abcde']);
    step['proceed']();
    // Three requests go out at once, so "d" and "e" are still waiting here.
    const [deleted, unticked] = capture.files.slice(3);
    step['model'].remove(new Set([deleted]));
    unticked.isSelected = false;
    http.match(() => true).forEach((request) => request.flush(success));
    http.expectNone(() => true);
    // The total has dropped from 5 to 3, as neither the removed nor the unticked file counts.
    expect(step['counts']).toEqual({ uploadedCount: 3, failedCount: 0, totalDocsCount: 3 });
    expect(step['uploadStatusMsg']).toBe('Completed');

    vi.advanceTimersByTime(2500);
    expect(capture.files).toEqual([unticked]);
    unticked.isSelected = true;
    step['proceed']();
    expect(http.match(() => true)).toHaveLength(1);
  });

  it('stays open for files that were added during the upload', () => {
    const { capture, ended, upload } = open(CaptureMode.SingleDocument);
    upload(success);
    // Comes during the pause, so it isn't marked as uploaded: the clean-up passes it by, and a
    // chosen file keeps the step open.
    capture.files.push(fileOf('late'));
    vi.advanceTimersByTime(2500);
    expect(capture.files.map(({ fileName }) => fileName)).toEqual(['late']);
    expect(ended).not.toHaveBeenCalled();
  });
});
