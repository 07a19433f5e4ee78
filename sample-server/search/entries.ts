import type { Company } from '../company/company.ts';
import type { StoredDocument } from '../company/documents.ts';
import { valueOf } from '../company/field-values.ts';
import type { DatabaseField } from '../company/fields.ts';
import { emptyId } from '../company/ids.ts';
import {
  dynamicFields,
  entityTypes,
  rowMembersOf,
  rowOfContainer,
  rowOfDocument,
  rowOfPackage,
  type ResultRow,
} from './result-rows.ts';
import { wordsOf } from './words.ts';

/** What a search can find. */
export interface SearchEntry {
  /** All words that lead to it. */
  words: string;
  /** The values of a field, of which there may be none. */
  valuesOf(field: DatabaseField): readonly unknown[];
  createRow(): ResultRow;
}

/** Kinds of things that a search includes. */
export interface IncludedKinds {
  IncludeDocuments?: boolean;
  IncludeFolders?: boolean;
  IncludeInboxes?: boolean;
  IncludePackages?: boolean;
}

/** What can wait for somebody, who finds it whatever a quick search includes. */
export const waitingKinds: IncludedKinds = { IncludeDocuments: true, IncludePackages: true };

export function entriesOf(company: Company, kinds: IncludedKinds): SearchEntry[] {
  const { documents, folders, packages } = company;
  const { folder, inbox } = entityTypes;
  return [
    ...(kinds.IncludeDocuments ? documents.map(entryOfDocument) : []),
    ...(kinds.IncludePackages ? packages.map((stored) => entryOfRow(rowOfPackage(stored))) : []),
    ...(kinds.IncludeFolders
      ? folders.all.map((stored) => entryOfRow(rowOfContainer(stored, folder, stored.ParentId)))
      : []),
    ...(kinds.IncludeInboxes
      ? company.inboxes.map((stored) => entryOfRow(rowOfContainer(stored, inbox)))
      : []),
  ];
}

/** Fields that have a member of their own in a row. */
const rowMembers: Record<string, keyof ReturnType<typeof rowMembersOf>> = {
  title: 'Title',
  keywords: 'Keywords',
  created: 'Created',
  modified: 'Modified',
  contenttypeid: 'ContentTypeId',
  securityclassid: 'SecurityClassId',
  extension: 'Extension',
};

/** Documents have empty texts and the empty id where others have no value at all. */
function isValue(value: unknown): boolean {
  return value !== undefined && value !== null && value !== '' && value !== emptyId;
}

function entryOfRow(row: ResultRow): SearchEntry {
  return {
    words: wordsOf(`${row.Title} ${row.Keywords ?? ''}`),
    valuesOf: ({ ActualName }) => {
      const member = rowMembers[ActualName];
      if (member) return [row[member]].filter(isValue);
      return row.DynamicFields.find(({ Key }) => Key === ActualName)?.Value ?? [];
    },
    createRow: () => row,
  };
}

const documentEntries = new WeakMap<StoredDocument, SearchEntry & { ticks: bigint }>();

/** Reading all words takes time, so they are kept until the document's change stamp is another one. */
export function entryOfDocument(stored: StoredDocument): SearchEntry {
  const known = documentEntries.get(stored);
  if (known?.ticks === stored.ModifiedTicks) return known;
  const entry = {
    ticks: stored.ModifiedTicks,
    words: wordsOf(textOf(stored)),
    valuesOf: (field: DatabaseField) => readField(stored, field).filter(isValue),
    createRow: () => rowOfDocument(stored),
  };
  documentEntries.set(stored, entry);
  return entry;
}

function textOf({ ContentItems, Pages, Version }: StoredDocument): string {
  return [
    Version.Title,
    Version.Keywords,
    ...ContentItems.map((item) => item.FileName),
    ...Version.CustomFieldValues.map((value) => value.DisplayValue),
    ...Pages.map((page) => page.Text),
  ].join(' ');
}

function readField(stored: StoredDocument, field: DatabaseField): readonly unknown[] {
  const member = rowMembers[field.ActualName];
  if (member) return [rowMembersOf(stored)[member]];
  if (field.SystemField) return dynamicFields[field.ActualName]?.(stored) ?? [];
  return stored.Version.CustomFieldValues.filter(
    (value) => value.CustomFieldMetaId === field.Id,
  ).map(valueOf);
}
