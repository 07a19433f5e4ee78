import { isEmptyGuid } from '@platform/core/utils/guid';
import { tryParse } from '@client/data/conversions/json';
import type { CustomFieldMeta, CustomFieldValue } from '@client/data/records/custom-field-records';
import type { ContentFieldEntry } from './content-field-view';
import { hasValue } from './field-values';

/** Which fields a content type shows, as its `DisplayMask` says. Keys are standard ones or ids. */
interface DisplayMask {
  IsDisplayed: Readonly<Record<string, boolean>>;
  /** Objects of one key each. */
  DisplayOrder: readonly object[];
}

/** In the order in which those that a mask doesn't name follow. */
const standardKeys = [
  'Title',
  'Keywords',
  'Created',
  'Modified',
  'Accessed',
  'DueDate',
  'SecurityClass',
  'RecordCategory',
  'Inbox',
  'Folder',
  'Package',
] as const;

/** The fields of a document in their order: first those of the mask, then what it leaves open. */
export function getFields(
  displayMask: string | undefined,
  definitions: readonly CustomFieldMeta[],
  values: readonly CustomFieldValue[],
): ContentFieldEntry[] {
  const mask = readMask(displayMask);
  const entries = mask.DisplayOrder.flatMap((element): ContentFieldEntry[] => {
    const [key = ''] = Object.keys(element);
    const hidden = !mask.IsDisplayed[key];
    if (!definitions.some(({ Id }) => Id === key)) {
      return [standardEntry(key, hidden)];
    }
    // The field's own row has room for one value only.
    const [, ...others] = values.filter(({ CustomFieldMetaId }) => CustomFieldMetaId === key);
    return [{ type: 'CustomFieldById', key, hidden }, ...valueEntries(others, hidden)];
  });
  const listed = new Set<unknown>(entries.map(({ key }) => key));
  const isOpen = (key: string) => !listed.has(key) && !Object.hasOwn(mask.IsDisplayed, key);
  return [
    ...entries,
    ...standardKeys.filter(isOpen).map((key) => standardEntry(key.toLowerCase(), false)),
    ...valueEntries(
      values.filter(
        ({ Id = '', CustomFieldMetaId }) => isOpen(Id) && !listed.has(CustomFieldMetaId),
      ),
      false,
    ),
  ];
}

function valueEntries(values: readonly CustomFieldValue[], hidden: boolean): ContentFieldEntry[] {
  return values.filter(isShownAlone).map((key) => ({ type: 'CustomField', key, hidden }));
}

function standardEntry(key: string, hidden: boolean): ContentFieldEntry {
  const name = key.toLowerCase();
  const type = name === 'folder' ? 'Folder' : name === 'package' ? 'Package' : 'Field';
  return { type, key, hidden };
}

/** Whether the value has a row of its own: one with content, or a new one without a definition yet. */
function isShownAlone(value: CustomFieldValue): boolean {
  const { CustomFieldGroupId, CustomFieldMetaId } = value;
  return (
    (!CustomFieldGroupId || isEmptyGuid(CustomFieldGroupId)) &&
    Boolean(CustomFieldMetaId) &&
    (isEmptyGuid(CustomFieldMetaId) || hasValue(value))
  );
}

function readMask(text: string | undefined): DisplayMask {
  const { IsDisplayed, DisplayOrder } = tryParse<Partial<DisplayMask> | null>(text) || {};
  return {
    IsDisplayed: IsDisplayed ?? {},
    DisplayOrder: Array.isArray(DisplayOrder) ? DisplayOrder : [],
  };
}
