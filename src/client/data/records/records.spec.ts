/*
 * Checks the rules shared by generated records, using real record types as samples. It covers
 * building from nothing or from a partial source, field order, copied lists, inheritance,
 * self-nesting and the conversion of dates before sending.
 */
import { KeyValueList } from '@client/data/key-value-list';
import { CustomFieldValue } from '@client/data/records/custom-field-records';
import { DataContractBase, isSlimRecord } from '@client/data/records/data-contract-base';
import { CachedViewRequest, DocumentGetPackage } from '@client/data/records/document-records';
import { SavedSearchPackage, SearchRequest } from '@client/data/records/search-records';
import { FolderTree, User } from '@client/data/records/session-records';
import { SlimCustomField, SlimInbox } from '@client/data/records/shared-records';

const instant = new Date('2025-03-07T10:00:00Z');
/**
 * The same instant in milliseconds; the pattern stops at the sign of the offset, so the time zone
 * of the machine does not matter.
 */
const text = /^\/Date\(1741341600000[-+]/;
const zero = /^\/Date\(0[-+]/;

describe('server records', () => {
  it('hold every nested record and list when built from nothing', () => {
    const answer = new DocumentGetPackage();

    expect(answer.DocumentPackage.WFDocumentDataPackage.WFDocument.Id).toBeUndefined();
    expect(answer.PackagePackage.PackageTypePackage.PackageType).toBeInstanceOf(DataContractBase);
    expect(answer.DocumentPackage.ContentItems).toEqual([]);
    expect(answer.MimeTypes).toBeInstanceOf(KeyValueList);
    // Unset fields exist as keys but hold undefined, which JSON.stringify drops; the empty map
    // stays as a list.
    expect(JSON.stringify(new CachedViewRequest())).toBe('{"CachedViewData":[]}');
  });

  it('take their fields from the source, those of the base first, and copy lists', () => {
    const IncludedFolderIds = ['a'];
    const request = new SearchRequest({ Start: 5, IncludedFolderIds, ResultId: 'r' });
    request.IncludedFolderIds.push('b');

    // Start comes first in the source but third here, because the field table sets the order and
    // not the source.
    expect(JSON.stringify(request)).toBe(
      '{"ResultId":"r","IncludedFolderIds":["a","b"],"Start":5,"FieldedCriteria":[]}',
    );
    expect(IncludedFolderIds).toEqual(['a']);
    expect(Object.keys(new SlimCustomField({ Type: 1, Id: 'f' }))).toEqual([
      'Id',
      'Name',
      'EffectivePermissions',
      'Permissions',
      'Type',
    ]);
  });

  it('know their bases, and nest their own type', () => {
    const tree = new FolderTree({ Id: 'a', Children: [{ Id: 'b', Children: null }, null] });

    // A null entry becomes an empty record instead of being dropped, hence the undefined id. A
    // null Children reads as an empty list, which ends the nesting.
    expect(tree.Children.map((child) => child.Id)).toEqual(['b', undefined]);
    expect(tree.Children[0]).toBeInstanceOf(FolderTree);
    expect(tree).toBeInstanceOf(SlimInbox);
    expect([tree, new User(), {}].map(isSlimRecord)).toEqual([true, false, false]);
  });

  it('turn their own marked dates into texts before they are sent', () => {
    const search = new SavedSearchPackage({ EntryDate: instant, Columns: ['title'] });
    const value = new CustomFieldValue({ DateValue: instant }).prepareWCF();
    const answer = new DocumentGetPackage({
      DocumentPackage: { Document: { CreatedOn: instant } },
    });

    expect(search.prepareWCF()).toBe(search);
    expect(search.EntryDate).toMatch(text);
    // Preparing twice is harmless: a date that is already a text keeps its instant.
    expect(search.prepareWCF().EntryDate).toMatch(text);
    expect(search.IncludeColumn).toBe(true);
    // DateTimeValue is marked and unset, so it becomes instant 0, while the unmarked DateValue
    // keeps its Date object.
    expect(value.DateTimeValue).toMatch(zero);
    expect(value.DateValue).toBe(instant);
    // Only the record's own fields are converted, so a nested date survives as the same object.
    expect(answer.prepareWCF().DocumentPackage.Document.CreatedOn).toBe(instant);
  });
});
