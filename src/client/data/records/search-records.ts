import type {
  Concatenation,
  PredefinedSearch,
  SavedSearchType,
  SearchOperator,
} from '@client/data/enums/search-enums';
import {
  date,
  flag,
  id,
  listOf,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';

/** One condition on a database field. */
export class FieldedCriterion extends record({
  DatabaseField: text,
  DatabaseFieldOperator: value,
  SearchOperator: plain<SearchOperator>(),
  Exclude: flag,
  /** The value; for a date field the text of a range. */
  DatabaseFieldValue: text,
  Has: valuesOf<unknown>(),
  /** Name of the field's data type. */
  Type: text,
  /** How the condition joins the previous one. */
  Concatenation: plain<Concatenation>(),
  /** How its group joins the previous group. */
  GroupConcatenation: plain<Concatenation>(),
  GroupId: text,
}) {}

/** What to search for, where, and which rows of the result to send. */
export class SearchRequest extends record({
  ResultId: id,
  IncludeFolders: flag,
  IncludeInboxes: flag,
  IncludeDocuments: flag,
  IncludePackages: flag,
  IncludeSubFolders: flag,
  IncludedFolderIds: valuesOf<string>(),
  ContentTypeId: id,
  ContentTypeTitle: text,
  InboxId: id,
  FolderId: id,
  /** Name of the chosen folder or inbox. */
  ContainerName: text,
  MaxRows: whole,
  /** The first row, for paging. */
  Start: whole,
  TextCriteria: text,
  FieldedCriteria: listOf(FieldedCriterion),
  SortBy: text,
  SortOrder: value,
  refreshSearch: flag,
  PassThroughPaging: flag,
  DocumentRetrieveLimit: whole,
  PredefinedSearch: plain<PredefinedSearch>(),
  WholeStringMatch: flag,
  LegacyTextParser: flag,
  /** Whether the server keeps the search as a recent one. */
  SaveAsRecent: flag,
  Name: text,
}) {}

/** A search that the user or the server has kept. */
export class SavedSearch extends record({
  Id: id,
  UserId: id,
  Name: text,
  IncludeFolders: flag,
  IncludeInboxes: flag,
  IncludeDocuments: flag,
  IncludePackages: flag,
  Category: text,
  ContentTypeId: id,
  InboxId: id,
  FolderId: id,
  MaxRows: whole,
  TextCriteria: text,
  SortBy: text,
  SortOrder: value,
  PredefinedSearch: plain<PredefinedSearch>(),
  /** The result columns kept with the search. */
  Columns: value,
  SavedSearchType: plain<SavedSearchType>(),
  EntryDate: date,
  FieldedCriteria: listOf(FieldedCriterion),
}) {}

/** A saved search as the search panel edits it. */
export class SavedSearchPackage extends SavedSearch {
  /** Whether the result columns are kept with the search. */
  IncludeColumn = Boolean(this.Columns);
  IncludeSubFolders?: boolean;
  ContainerName?: string;
}

/** Asks for levels of the folder tree, from the top when no parent is named. */
export class FolderChildrenRequest extends record({
  ParentId: id,
  Depth: whole,
}) {
  static create(ParentId: string | undefined, Depth: number): FolderChildrenRequest {
    return new FolderChildrenRequest({ ParentId, Depth });
  }
}
