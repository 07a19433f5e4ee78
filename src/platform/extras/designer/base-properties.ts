import type { OxStringBundle } from '@platform/core/language/string-bundle';
import type { OxRowRule } from '@platform/data/rules/row-rule';
import type {
  OxComponentDescriptor,
  OxPropertyDescriptor,
  OxPropertyModel,
} from './property-descriptor';
import { OxPropertyStrings } from './strings/property-strings';

type CommonKey = keyof typeof OxPropertyStrings;
type EditorType = OxPropertyDescriptor['editorType'];

/** An entry of a sheet: its editor, the keys of its label, category and tooltip, and what else it has. */
export type OxSheetEntry<Key> = [
  editorType: EditorType,
  label?: Key | CommonKey,
  category?: Extract<CommonKey, `${string}Category`>,
  tooltip?: Key | CommonKey,
  more?: Partial<OxPropertyDescriptor>,
];

/** An entry of a nested sheet, which has no categories. */
export type OxNestedEntry<Key> = [
  editorType: EditorType,
  label: Key | CommonKey,
  tooltip: Key | CommonKey,
  more?: Partial<OxPropertyDescriptor>,
];

/**
 * Describes one property. Texts that the component's strings lack are the common ones. All are read
 * when they are shown, since they follow the language.
 */
export function describeProperty<T extends OxStringBundle>(
  strings: T,
  [editorType, label, category, tooltip, more]: OxSheetEntry<keyof T & string>,
): OxPropertyDescriptor {
  const read = (key = ''): string | undefined =>
    strings[key] ?? (OxPropertyStrings as OxStringBundle)[key];
  return {
    editorType,
    get labelText() {
      return read(label);
    },
    get category() {
      return read(category);
    },
    get tooltip() {
      return read(tooltip);
    },
    ...more,
  };
}

/** The root of the descriptors, whose sheet is empty. */
export class OxBaseProperties implements OxComponentDescriptor {
  readonly commonStrings = OxPropertyStrings;
  /** The component's own texts. */
  strings?: OxStringBundle;
  propertyModel: OxPropertyModel = {};
  readonly rowRules: OxRowRule[] = [];
  readonly arrayIndexer?: string;

  /** Adds entries to the sheet. One that it has already gives its place to the new one. */
  protected add<T extends OxStringBundle, Name extends string>(
    strings: T,
    entries: Record<Name, OxSheetEntry<keyof T & string> | OxPropertyDescriptor>,
  ): Record<Name, OxPropertyDescriptor> {
    this.strings = strings;
    const group = mapEntries(entries, (entry) =>
      Array.isArray(entry) ? describeProperty(strings, entry) : entry,
    );
    this.propertyModel = { ...this.propertyModel, ...group };
    return group;
  }

  /** Gives a nested sheet its entries, in place of all that it has inherited. */
  protected setNested<T extends OxStringBundle, Name extends string>(
    strings: T,
    entries: Record<Name, OxNestedEntry<keyof T & string>>,
  ): Record<Name, OxPropertyDescriptor> {
    this.propertyModel = {};
    return this.add(
      strings,
      mapEntries(entries, ([editorType, label, tooltip, more]): OxSheetEntry<keyof T & string> => [
        editorType,
        label,
        undefined,
        tooltip,
        more,
      ]),
    );
  }
}

function mapEntries<Name extends string, From, To>(
  record: Record<Name, From>,
  map: (value: From) => To,
): Record<Name, To> {
  const entries = Object.entries<From>(record).map(([name, value]) => [name, map(value)]);
  return Object.fromEntries(entries) as Record<Name, To>;
}
