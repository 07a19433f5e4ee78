/*
 * Runs the upload step against a fake server, from the filled-in form to the parts that are sent
 * and the toasts that follow. `open` starts a capture of two files, creates the step and returns
 * functions with which a test answers or fails one request at a time. The order of these calls is
 * what the tests are about: defaults may arrive before or after the button is pressed, fail at
 * first, or an upload may lose its answer. Each test has to answer the request for the defaults
 * itself.
 */
import { TestBed } from '@angular/core/testing';
import { CaptureMode, CaptureSource, CreateAsOption } from '@client/data/enums/capture-enums';
import { setUpServerAccess, tearDownServerAccess } from '../../../testing/server-access';
import { CaptureUploadService } from '../capture-upload-service';
import { CaptureUploadMaster } from './capture-upload-master';

afterEach(tearDownServerAccess);

// The log keeps its entries in a data view that loads late and must not outlive these tests.
afterAll(async () => {
  await import('@platform/data/data-view-model-service');
});

/** Opens the forms of two files and answers what they ask for. */
function open(captureMode: CaptureMode) {
  const { http, toasts } = setUpServerAccess();
  const service = TestBed.inject(CaptureUploadService);
  // This comes first because the files and the choice below are reached through the capture that
  // it begins.
  service.begin({
    option: CaptureSource.Browse,
    captureMode,
    createAsOption: CreateAsOption.Draft,
    contentType: { Id: 'type' },
    hasMetaData: true,
    showAutoView: false,
  });
  // A plain `Blob` has no name, so the names found in the sent parts must come from `fileName`.
  const files = ['a', 'b'].map((fileName) => ({ fileName, file: new Blob([fileName]) }));
  service.capture!.files = files;
  const { componentInstance: step } = TestBed.createComponent(CaptureUploadMaster);
  // `expectOne` fails unless exactly one open request matches, so each answer also proves that the
  // request was made, and made once.
  const answer = (operation: string, body: object) =>
    http.expectOne(({ url }) => url.endsWith(operation)).flush(JSON.stringify(body));
  answer('GetContentTypes', { Result: [] });
  const refuseDefaults = () => answer('GetContentTypeById', { Error: { Message: 'Busy' } });
  const loadDefaults = () => {
    const Result = { DefaultInboxId: 'inbox', DefaultWorkflowId: 'workflow' };
    answer('GetContentTypeById', { Result });
  };
  // Bracket access reaches members that aren't public.
  const press = () => step['upload']();
  /** The parts that go out. */
  const sentParts = () => {
    // Two uploads under way at once would fail here, which is how the tests notice files that
    // don't go one by one.
    const request = http.expectOne(({ url }) => url.includes('GeneralUpload'));
    const parts = [...(request.request.body as FormData)];
    // The upload is answered with a page that carries its JSON in a script element, not with bare
    // JSON.
    request.flush('<script id="postResult">{"Result":{"Version":{"Id":"v1"}}}</script>');
    // Text parts hold JSON and are parsed; of a file only the name is kept for comparison.
    return parts.map(([name, part]) =>
      typeof part === 'string' ? [name, JSON.parse(part)] : [name, part.name],
    );
  };
  // A network error leaves open whether the server has stored the document.
  const loseAnswer = () =>
    http.expectOne(({ url }) => url.includes('GeneralUpload')).error(new ProgressEvent('error'));
  return {
    answer,
    choice: service.capture!.choice,
    document: step['displayUploadVM'],
    loadDefaults,
    loseAnswer,
    press,
    refuseDefaults,
    sentParts,
    toasts,
  };
}

describe('the forms of a capture', () => {
  it('send one document behind its files, without what nobody has filled in', () => {
    const { document, loadDefaults, press, sentParts } = open(CaptureMode.SingleDocument);
    document.change('Title', 'Lease');
    // Clears the workflow before the defaults arrive. The default `workflow` must not come back
    // afterwards, so the expected details have no `WorkflowId`, while the untouched inbox takes
    // its default.
    document.change('WorkflowId', undefined);
    press();
    // The document waits for them.
    loadDefaults();
    // The order matters: both files come first and the details last.
    const [first, second, [name, details]] = sentParts();
    expect([first, second, name]).toEqual([['file[]', 'a'], ['file[]', 'b'], 'additionalData']);
    expect(details).toEqual({
      Id: expect.any(String),
      Title: 'Lease',
      InboxId: 'inbox',
      ContentTypeId: 'type',
      FileSize: 0.23,
      Pages: 1,
      PageRotations: [],
      MessageId: '',
      IsDraft: true,
      ScanOrder: 1,
      SortTicks: '639343584000000000',
      PendingImport: false,
      CustomFields: null,
    });
  });

  it('send separate documents one by one, with all fields', () => {
    const { document, loadDefaults, press, refuseDefaults, sentParts } = open(
      CaptureMode.MultipleDocuments,
    );
    // The first request for the defaults fails, so pressing the button has to make a second one,
    // which `loadDefaults` then answers.
    refuseDefaults();
    document.change('Title', 'Lease');
    press();
    // What could not be had is asked for once more.
    loadDefaults();
    const [file, [, details]] = sentParts();
    // A separate document sends its file as `file`, where a single document uses `file[]` for
    // each.
    expect(file).toEqual(['file', 'a']);
    // Empty fields are sent as empty strings here, whereas a single document leaves them out.
    expect(details).toMatchObject({ Keywords: '', SecurityClassId: '', WorkflowId: 'workflow' });
  });

  // `change` is what the user alters after the lost answer, and `stored` is what the server then
  // reports. A new inbox `other` is missing while `inbox` is stored; an inbox that was merely
  // cleared doesn't count as missing.
  it.each([
    { change: { InboxId: 'other' }, stored: { Inbox: { Id: 'inbox' } }, isMissing: true },
    { change: { InboxId: 'other' }, stored: { Inbox: { Id: 'other' } }, isMissing: false },
    {
      change: { InboxId: undefined, Keywords: 'new' },
      stored: { Inbox: { Id: 'inbox' }, Version: { Keywords: 'new' } },
      isMissing: false,
    },
    { change: { WorkflowId: 'other' }, stored: { WorkflowId: 'workflow' }, isMissing: true },
    { change: 'published', stored: { Version: { Status: 0 } }, isMissing: true },
    { change: 'published', stored: { Version: { Status: 128 } }, isMissing: false },
  ])(
    'tell whether $change is missing in $stored after a lost answer',
    ({ change, stored, isMissing }) => {
      const { answer, choice, document, loadDefaults, loseAnswer, press, sentParts, toasts } = open(
        CaptureMode.SingleDocument,
      );
      document.change('Title', 'Lease');
      // With the defaults already here, the upload goes out as soon as the button is pressed.
      loadDefaults();
      press();
      loseAnswer();
      if (typeof change === 'string') {
        // This is the capture's own choice object, begun as a draft, so the second upload sees the
        // change.
        choice.createAsOption = CreateAsOption.Published;
      } else {
        // The cast only satisfies the compiler; the names also include `Keywords` and
        // `WorkflowId`.
        Object.entries(change).forEach(([name, id]) => document.change(name as 'InboxId', id));
      }
      // The second attempt gets its answer, and only then does the step ask what is stored.
      press();
      sentParts();
      answer('/Get', { Result: stored });
      // Only these words count, so other toasts don't affect the result.
      expect(toasts.some(({ message }) => message!.includes('missing there'))).toBe(isMissing);
    },
  );
});
