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
  const { http } = setUpServerAccess();
  const service = TestBed.inject(CaptureUploadService);
  service.begin({
    option: CaptureSource.Browse,
    captureMode,
    createAsOption: CreateAsOption.Draft,
    contentType: { Id: 'type' },
    hasMetaData: true,
    showAutoView: false,
  });
  const files = ['a', 'b'].map((fileName) => ({ fileName, file: new Blob([fileName]) }));
  service.capture!.files = files;
  const { componentInstance: step } = TestBed.createComponent(CaptureUploadMaster);
  const answer = (operation: string, body: object) =>
    http.expectOne(({ url }) => url.endsWith(operation)).flush(JSON.stringify(body));
  answer('GetContentTypes', { Result: [] });
  const refuseDefaults = () => answer('GetContentTypeById', { Error: { Message: 'Busy' } });
  const loadDefaults = () => {
    const Result = { DefaultInboxId: 'inbox', DefaultWorkflowId: 'workflow' };
    answer('GetContentTypeById', { Result });
  };
  const press = () => step['upload']();
  /** The parts that go out. */
  const sentParts = () => {
    const request = http.expectOne(({ url }) => url.includes('GeneralUpload'));
    const parts = [...(request.request.body as FormData)];
    request.flush('<script id="postResult">{"Result":{"Version":{"Id":"v1"}}}</script>');
    return parts.map(([name, part]) =>
      typeof part === 'string' ? [name, JSON.parse(part)] : [name, part.name],
    );
  };
  return { document: step['displayUploadVM'], loadDefaults, press, refuseDefaults, sentParts };
}

describe('the forms of a capture', () => {
  it('send one document behind its files, without what nobody has filled in', () => {
    const { document, loadDefaults, press, sentParts } = open(CaptureMode.SingleDocument);
    document.change('Title', 'Lease');
    document.change('WorkflowId', undefined);
    press();
    // The document waits for them.
    loadDefaults();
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
    refuseDefaults();
    document.change('Title', 'Lease');
    press();
    // What could not be had is asked for once more.
    loadDefaults();
    const [file, [, details]] = sentParts();
    expect(file).toEqual(['file', 'a']);
    expect(details).toMatchObject({ Keywords: '', SecurityClassId: '', WorkflowId: 'workflow' });
  });
});
