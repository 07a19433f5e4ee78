import type { Preference } from '@client/data/constants/preference-forms';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import type { PreferenceForm } from './preference-form';

// The tabs of the preferences screen are tables: one component draws their rows, and one form reads
// and writes what they hold.

export interface PreferenceChoice {
  value: unknown;
  label: string;
}

/** One control. Its methods take what the preference or the control holds. */
export interface PreferenceRow {
  /** The control's element id, by which the form knows its value. */
  id: string;
  control:
    'check' | 'switch' | 'radio' | 'combo' | 'dropdown' | 'number' | 'text' | 'date' | 'time';
  /** A control without one is named by its group. */
  label?: string;
  info?: string;
  /** What keeps the value; a row without it only helps to choose others. */
  preference?: Preference<unknown>;
  /** Where in the preference the value stands, if it keeps several. */
  member?: string;
  /** What the control shows when nothing is stored. */
  initial?: unknown;
  /** What the control shows for the company's defaults, whatever is stored. */
  companyDefault?: unknown;
  choices?: PreferenceChoice[];
  /** What a number counts. */
  unit?: string;
  /** The limits of a number, which is a whole one; without a least one it is 0. */
  min?: number;
  max?: number;
  /** Whether the row is shown only with the user's own preferences. */
  isOwn?: boolean;
  /** What the control shows for a stored value. */
  read?(value: unknown): unknown;
  /** What is stored for the control's value. */
  write?(value: unknown): unknown;
  isShown?(form: PreferenceForm): boolean;
  isDisabled?(form: PreferenceForm): boolean;
  /** Brings other rows into line once the user has changed this one. */
  onChange?(form: PreferenceForm): void;
}

/** Rows under one heading. */
export interface PreferenceGroup {
  label?: string;
  info?: string;
  rows: PreferenceRow[];
}

export interface PreferenceTab {
  id: string;
  title: string;
  groups: PreferenceGroup[];
}

export function rowsOf(tabs: readonly PreferenceTab[]): PreferenceRow[] {
  return tabs.flatMap(({ groups }) => groups.flatMap(({ rows }) => rows));
}

/** Choices from pairs of what is stored and the text that stands for it. */
export function choicesOf(
  ...pairs: readonly (readonly [value: unknown, label: AppStringKey])[]
): PreferenceChoice[] {
  return pairs.map(([value, label]) => ({ value, label: appStrings[label].trim() }));
}

/** The rows on show whose labels, or those of their groups, hold the text, in their groups and tabs. */
export function findRows(
  tabs: readonly PreferenceTab[],
  text: string,
  form: PreferenceForm,
): PreferenceTab[] {
  const wanted = text.toLocaleLowerCase();
  const isWanted = (label?: string) => !!label?.toLocaleLowerCase().includes(wanted);
  return tabs
    .map((tab) => ({
      ...tab,
      groups: tab.groups
        .map((group) => ({
          ...group,
          rows: group.rows.filter(
            (row) => form.isShown(row) && (isWanted(group.label) || isWanted(row.label)),
          ),
        }))
        .filter(({ rows }) => rows.length > 0),
    }))
    .filter(({ groups }) => groups.length > 0);
}
