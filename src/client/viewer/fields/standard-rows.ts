/*
 * Makes the rows of the fields that don't depend on a content type, such as title, times, inbox
 * and folders. `createStandardRow` looks up a builder by the lower-case key, lets it read the
 * sources, and adds the label and whether the row is hidden. Hidden rows are still built and only
 * marked. Fields with a list to choose from share `choiceAmong`, which keeps the present choice
 * visible.
 */
import type { OxSelectionListModel } from '@platform/components/selection-list/selection-list-model';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';
import { AuditInfoDisplay } from '@client/data/enums/client-enums';
import type { SlimInbox } from '@client/data/records/shared-records';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { ContentFieldName, ContentFieldTags } from './content-field-view';
import type { ContentFieldView } from './content-field-view';
import type { FieldSources } from './field-rows';

/** What tells the row of one standard field from the others. */
type StandardRow = Omit<ContentFieldView, 'fieldName' | 'label' | 'hidden'> & {
  /**
   * The key of the label; `createStandardRow` swaps it for the text itself.
   */
  text: AppStringKey;
};

/**
 * Functions, so that each call reads the document and the lists as they are then. The keys must be
 * lower case, or the lookup misses them.
 */
const rows: Partial<Record<string, (sources: FieldSources) => StandardRow>> = {
  [ContentFieldName.Title]: ({ document: { Version } }) => ({
    text: 'title',
    tag: ContentFieldTags.Textarea,
    value: Version.Title ?? '',
  }),
  [ContentFieldName.Keywords]: ({ document: { Version } }) => ({
    text: 'keywords',
    tag: ContentFieldTags.Textarea,
    value: Version.Keywords ?? '',
  }),
  // The creation time belongs to the document, while the other two times belong to the version.
  [ContentFieldName.Created]: ({ document: { Document }, formatDateTime }) => ({
    text: 'created',
    tag: ContentFieldTags.Label,
    value: formatDateTime(Document.CreatedOn),
  }),
  [ContentFieldName.Modified]: ({ document: { Version }, formatDateTime }) => ({
    text: 'modified',
    tag: ContentFieldTags.Label,
    value: formatDateTime(Version.ModifiedOn),
  }),
  [ContentFieldName.Accessed]: ({ document: { Version }, formatDateTime }) => ({
    text: 'accessed',
    tag: ContentFieldTags.Label,
    value: formatDateTime(Version.AccessedOn),
  }),
  // Stays undefined when there is no date, where the text fields fall back to an empty text.
  [ContentFieldName.DueDate]: ({ document: { Version } }) => ({
    text: 'dueDate',
    tag: ContentFieldTags.DatePicker,
    value: Version.DueDate,
  }),
  [ContentFieldName.SecurityClass]: ({ document: { Document }, securityClasses }) => ({
    text: 'securityClass',
    ...choiceAmong(securityClasses, Document.SecurityClassId, Document.SecurityClassName),
  }),
  [ContentFieldName.RecordCategory]: ({ document: { Document }, recordCategories }) => ({
    text: 'recordCategory',
    ...choiceAmong(recordCategories, Document.RecordCategoryId, Document.RecordCategoryName),
  }),
  [ContentFieldName.Inbox]: ({ document: { Inbox }, inboxes }) => ({
    text: 'inbox',
    ...choiceAmong(inboxes, Inbox.Id, Inbox.Name),
  }),
  [ContentFieldName.Folder]: ({ document: { Folders } }) => ({
    text: 'folders',
    tag: ContentFieldTags.Folder,
    folderSelectionModel: {
      ...listFolders(Folders),
      mode: IOxSelectionListMode.Panel,
      enableEdit: true,
    },
  }),
};

/**
 * Only these rows follow the user's audit setting; all others go by the mask alone.
 */
const auditRows: readonly string[] = [
  ContentFieldName.Created,
  ContentFieldName.Modified,
  ContentFieldName.Accessed,
];

/** The row of a field that all documents have; nothing for a key that names none. */
export function createStandardRow(
  key: string,
  isHiddenByMask: boolean,
  sources: FieldSources,
): ContentFieldView | undefined {
  // Masks write keys like "DueDate", which becomes "duedate" here.
  const fieldName = key.toLowerCase() as ContentFieldName;
  // A plain lookup of a key such as "constructor" would find what every object inherits and call
  // it as a builder.
  const create = Object.hasOwn(rows, fieldName) ? rows[fieldName] : undefined;
  if (!create) {
    return undefined;
  }
  const { text, ...row } = create(sources);
  const hidden = isRowHidden(fieldName, isHiddenByMask, sources.auditInfo);
  // `row` can come last because its type leaves out the three members set before it.
  return { fieldName, label: appStrings[text], hidden, ...row };
}

/** What the user chose for the rows that tell who used the document when comes before the mask. */
export function isRowHidden(
  fieldName: ContentFieldName,
  isHiddenByMask: boolean,
  auditInfo: string | undefined,
): boolean {
  if (!auditRows.includes(fieldName) || auditInfo === AuditInfoDisplay.Inherit) {
    return isHiddenByMask;
  }
  // A setting that was never chosen ends here as well and shows the row, even where the mask hides
  // it.
  return auditInfo === AuditInfoDisplay.AlwaysHide;
}

/** What the list of the document's folders shows, ordered by the code of their letters. */
export function listFolders(folders: readonly SlimInbox[]): OxSelectionListModel {
  // `map` makes a new array, so sorting leaves the document's own order alone. A folder without a
  // name counts as an empty text and comes first.
  const items = folders
    .map(({ Id, Name = '' }) => ({ id: Id, text: Name }))
    .sort((a, b) => (a.text < b.text ? -1 : Number(a.text > b.text)));
  return { items, header: items.length ? appStrings.foldersHeader : '' };
}

/**
 * What the box for one of the listed records shows. What is chosen already is among the entries, also
 * when the user may not choose it.
 */
export function choiceAmong(
  list: readonly SlimInbox[] | undefined,
  Id: string | undefined,
  Name = '',
): Pick<ContentFieldView, 'tag' | 'value' | 'entities'> {
  const entries = list ?? [];
  // Compares names, not ids. An empty name means that nothing is chosen, so no entry is added for
  // it.
  const isListed = !Name || entries.some((entry) => entry.Name === Name);
  // With "Retired" chosen and only "Company" listed, the entries are Retired, Company. Both
  // branches make a new array, so the caller's list is never handed on.
  const entities = isListed ? [...entries] : [{ Id, Name }, ...entries];
  // The value is the name, not the id, to match the comparison above.
  return { tag: ContentFieldTags.Select, value: Name, entities };
}
