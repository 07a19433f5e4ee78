/*
 * Checks which rows a document's fields panel gets, in what order, and what they hold. A display
 * mask goes through `getFields` to become entries, and `createRows` turns these into rows, so both
 * steps are tested together. The first test compares only labels and their visibility; the second
 * looks into single rows. The document and the definitions are built once and shared, so a test
 * must not change them.
 */
import { emptyGuid } from '@platform/core/utils/guid';
import { AuditInfoDisplay } from '@client/data/enums/client-enums';
import { DataType } from '@client/data/enums/search-enums';
import { ContentTypePackage } from '@client/data/records/content-type-records';
import { CustomFieldMeta } from '@client/data/records/custom-field-records';
import { DocumentPackage } from '@client/data/records/document-records';
import { DataLinkQuery } from '@client/data/records/session-records';
import { SlimInbox } from '@client/data/records/shared-records';
import { getFields } from './field-entries';
import { createRows } from './field-rows';

/**
 * Used for two records with the same definition, which is why "Amount" is expected twice in the
 * label lists.
 */
const amount = {
  CustomFieldMetaId: 'amount',
  CustomFieldName: 'Amount',
  TypeCode: DataType.Int32,
  DisplayValue: '5',
};
/**
 * No definition has this id, so its row can only come from the record itself, with
 * `CustomFieldName` as the label.
 */
const note = { Id: 'note-1', CustomFieldMetaId: 'note', CustomFieldName: 'Note' };
const document = new DocumentPackage({
  Document: { SecurityClassId: 'old', SecurityClassName: 'Retired' },
  Version: {
    Title: 'Offer',
    CustomFieldValues: [
      amount,
      { ...amount, Id: 'second', DisplayValue: '7' },
      // The server's way of saying that a value is in no group.
      {
        ...note,
        CustomFieldGroupId: emptyGuid,
        TypeCode: DataType.String,
        StringValue: 'urgent',
      },
      {
        ...note,
        Id: 'grouped',
        CustomFieldGroupId: 'lines',
        TypeCode: DataType.String,
        StringValue: 'of a line',
      },
    ],
  },
  Folders: [
    { Id: '1', Name: 'b' },
    { Id: '2', Name: 'B' },
  ],
  Packages: [{ PackageTitle: 'Loan' }, { PackageTitle: 'Audit' }],
});
/**
 * "supplier" has no value in the document and gets its row from the content type's default fields.
 * "unused" has neither, so it gets no row even where the mask orders it.
 */
const definitions = [
  new CustomFieldMeta({ Id: 'amount', Name: 'Amount', Type: DataType.Int32 }),
  new CustomFieldMeta({ Id: 'supplier', Name: 'Supplier', Type: DataType.String }),
  new CustomFieldMeta({ Id: 'unused', Name: 'Unused', Type: DataType.String }),
];

/**
 * A string is passed on as it is, which lets a test give an empty or broken mask; an object is
 * turned into JSON first.
 */
function rowsFor(mask: object | string, auditInfo?: AuditInfoDisplay) {
  const DisplayMask = typeof mask === 'string' ? mask : JSON.stringify(mask);
  const supplier = { CustomFieldMetaID: 'supplier', TypeAheadDataLinkId: 'query' };
  const entries = getFields(DisplayMask, definitions, document.Version.CustomFieldValues);
  return createRows(entries, {
    document,
    contentType: new ContentTypePackage({ DefaultCustomFields: [supplier] }),
    definitions,
    dataLinkQueries: [new DataLinkQuery({ Id: 'query' })],
    securityClasses: [new SlimInbox({ Id: 'new', Name: 'Company' })],
    recordCategories: undefined,
    inboxes: undefined,
    auditInfo,
    localeId: 'en-US',
    formatDateTime: () => '',
  });
}

/** The labels in their order, hidden ones in brackets. */
const labelsFor = (...args: Parameters<typeof rowsFor>) =>
  rowsFor(...args)
    .map(({ hidden, label }) => (hidden ? `(${label})` : label))
    .join();

/**
 * "Packages" stands here twice because each package of the document gets a row of its own.
 */
const allStandard =
  'Title,Keywords,Created,Modified,Accessed,Due Date,Security Class,Record Category,Inbox,Folders,Packages,Packages';

describe('rows of a document', () => {
  const shownByMask = { Keywords: true, Created: false, Modified: true, Accessed: false };
  // Displayed according to the mask but missing from its order, as is Keywords; the expected
  // labels contain none of them.
  const others = {
    DueDate: 1,
    SecurityClass: 1,
    RecordCategory: 1,
    Inbox: 1,
    Folder: 1,
    Package: 1,
  };
  // Title is ordered here but missing from `IsDisplayed`, so it is expected as a hidden row, not
  // as a missing one.
  const order = ['supplier', 'Title', 'unused', 'amount', 'Created', 'Modified'];
  const mask = {
    IsDisplayed: { supplier: true, amount: true, ...shownByMask, ...others },
    DisplayOrder: order.map((key) => ({ [key]: false })),
  };

  // With `auditInfo` undefined, Created is shown although the mask says false; only `Inherit` lets
  // the mask decide. The grouped note is expected in no case.
  it.each([
    ['without a mask', '', undefined, `${allStandard},Amount,Amount,Note`],
    ['with an unreadable mask', '{"IsDisplayed"', undefined, `${allStandard},Amount,Amount,Note`],
    ['with a mask', mask, undefined, 'Supplier,(Title),Amount,Amount,Created,Modified,Note'],
    [
      'with the times as the mask says',
      mask,
      AuditInfoDisplay.Inherit,
      'Supplier,(Title),Amount,Amount,(Created),Modified,Note',
    ],
    [
      'without the times',
      mask,
      AuditInfoDisplay.AlwaysHide,
      'Supplier,(Title),Amount,Amount,(Created),(Modified),Note',
    ],
  ])('%s', (_name, displayMask, auditInfo, labels) => {
    expect(labelsFor(displayMask, auditInfo)).toBe(labels);
  });

  it('hold their values and what there is to choose from', () => {
    // The supplier's query is among the known ones, so its id reaches the row and makes it a
    // sourced field.
    expect(rowsFor(mask)[0]).toMatchObject({ tag: 'sourcedfield', typeAheadDataLinkId: 'query' });
    const rows = rowsFor('');
    const find = (name: string) => rows.find(({ label }) => label === name);

    // Capital letters have lower codes, so "B" comes before "b" although the document lists them
    // the other way round.
    expect(find('Folders')?.folderSelectionModel?.items?.map(({ text }) => text)).toEqual([
      'B',
      'b',
    ]);
    // Title is wide as a text area and Folders as a list, whatever they hold; an empty Due Date
    // has nothing that needs the room.
    expect([find('Title'), find('Due Date'), find('Folders')].map((row) => row?.isWide)).toEqual([
      true,
      false,
      true,
    ]);
    // The document's class stays among the choices, though the user can't choose it.
    expect(find('Security Class')).toMatchObject({
      value: 'Retired',
      entities: [{ Id: 'old' }, { Id: 'new' }],
    });
  });
});
