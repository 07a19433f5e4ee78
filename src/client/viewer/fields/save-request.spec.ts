/*
 * Checks what is sent when fields are saved, and the summary by which two states of a document are
 * compared. Requests are compared as parsed JSON, because dates only take their final form there.
 * The summary tests put typed values next to the server's way of writing them and expect the same
 * text. Documents come from factories, since some tests change theirs.
 */
import { emptyGuid } from '@platform/core/utils/guid';
import { DateUtils } from '@client/data/conversions/date-utils';
import { DataType } from '@client/data/enums/search-enums';
import { CustomFieldMeta } from '@client/data/records/custom-field-records';
import { DocumentPackage } from '@client/data/records/document-records';
import { DocumentSavePackage } from '@client/data/records/save-records';
import { toExactJson } from '@client/data/server/json';
import { setValue } from './field-values';
import { createSaveRequest, summarizeFields } from './save-request';

const { Boolean, Date: Day, DateTime, Decimal, Int32, String } = DataType;
const dueDate = new Date('2026-03-01T11:00:00Z');
/**
 * Both are plain texts that only look like dates. They must be sent back letter by letter,
 * including the milliseconds.
 */
const terms = { StringValue: '2026-03-01T11:00:00.123Z', JSValue: '/Date(5)/' };

/**
 * One record for each path through the request: a time to convert, an emptied value, a text
 * mistaken for a date, and one without a definition, which must be left out.
 */
const createDocument = () =>
  new DocumentPackage({
    Document: { Id: 'document', ContentTypeId: 'invoice' },
    Version: {
      Id: 'version',
      Title: 'Offer',
      CustomFieldValues: [
        { CustomFieldMetaId: 'received', TypeCode: DateTime, DateTimeValue: new Date(5) },
        { CustomFieldMetaId: 'sent', TypeCode: DateTime, StringValue: '', DisplayValue: '' },
        // A text that looks like a date has arrived as one.
        DateUtils.convertMSJSONDates({ CustomFieldMetaId: 'terms', TypeCode: String, ...terms }),
        { CustomFieldMetaId: emptyGuid, TypeCode: String, StringValue: 'without a definition' },
      ],
    },
    Folders: [{ Id: 'b' }, { Id: 'a' }],
    ModifiedTicks: 17,
  });

describe('createSaveRequest', () => {
  it('sends what was edited, and leaves the document as it is', () => {
    const document = createDocument();
    // `createSaveRequest` overwrites the times in its request, so this text would differ if the
    // request shared its records with the document.
    const before = toExactJson(document);
    const update = new DocumentSavePackage({ Title: 'New', DueDate: dueDate });

    // "contract" differs from the document's own "invoice", which shows that the content type
    // passed in wins.
    const sent = JSON.parse(toExactJson(createSaveRequest(document, 'contract', update)));
    // The offset behind the 5 milliseconds depends on the machine's time zone, so a pattern stands
    // in for it. The folders keep the document's order here, unlike in the summary.
    expect(sent).toEqual({
      DocumentId: 'document',
      VersionId: 'version',
      ModifiedTicks: 17,
      ContentTypeId: 'contract',
      Title: 'New',
      DueDate: dueDate.toISOString(),
      FolderIds: ['b', 'a'],
      CustomFieldValues: [
        expect.objectContaining({
          DateTimeValue: expect.stringMatching(/^\/Date\(5[+-]\d{4}\)\/$/),
        }),
        { CustomFieldMetaId: 'sent', TypeCode: DateTime, StringValue: '', DisplayValue: '' },
        { CustomFieldMetaId: 'terms', TypeCode: String, ...terms },
      ],
      CustomFieldValueFormElements: [],
      ElementData: [],
      SaveOptions: {},
    });
    expect(toExactJson(document)).toBe(before);
  });
});

describe('summarizeFields', () => {
  // The formula alone is what makes `summarizeFields` skip the values of "total".
  const definitions = [new CustomFieldMeta({ Id: 'total', Formula: '[net] * 2' })];
  const summarize = (document: DocumentPackage) =>
    summarizeFields(document, 'invoice', definitions);
  const withValue = (value: object) =>
    new DocumentPackage({
      Version: { CustomFieldValues: [{ CustomFieldMetaId: 'field', ...value }] },
    });

  // Each case is a type, what the user enters and what the server answers. '1200.50' and 1200.5
  // both become "1200.5", and a day at midnight equals the same day at noon. Times count to the
  // second, and texts without outer spaces.
  it.each([
    [Decimal, '1200.50', { DecimalValue: 1200.5, DisplayValue: '1,200.50' }],
    [Int32, '7', { IntValue: 7, DisplayValue: '7' }],
    [Boolean, true, { BoolValue: true, DisplayValue: 'True' }],
    [Day, new Date(2026, 0, 2), { DateValue: new Date(2026, 0, 2, 12), DisplayValue: '1/2/2026' }],
    [DateTime, new Date(5000), { DateTimeValue: new Date(5000), DisplayValue: '1/1/1970' }],
    [String, ' urgent', { StringValue: 'urgent', DisplayValue: 'urgent' }],
  ])('knows type %i again when the server sends it back', (TypeCode, typed, answer) => {
    const document = withValue({ TypeCode });
    // Taken before `setValue`, which changes this same document.
    const empty = summarize(document);
    setValue(document.Version.CustomFieldValues[0], typed);

    expect(summarize(document)).toBe(summarize(withValue({ TypeCode, ...answer })));
    // Without this, a summary that dropped all values would pass the comparison above.
    expect(summarize(document)).not.toBe(empty);
  });

  it('ignores what the server computes, and the order of folders', () => {
    const [document, other] = [createDocument(), createDocument()];
    const total = { CustomFieldMetaId: 'total', TypeCode: Int32, IntValue: 4, DisplayValue: '4' };
    // Building a package first gives the new value the same form as the document's other values.
    other.Version.CustomFieldValues.push(
      ...new DocumentPackage({ Version: { CustomFieldValues: [total] } }).Version.CustomFieldValues,
    );
    other.Folders.reverse();

    // Only `other` has a "total" and its folders are reversed, so equality needs both the filter
    // and the sorting.
    expect(summarize(document)).toBe(summarize(other));
  });
});
