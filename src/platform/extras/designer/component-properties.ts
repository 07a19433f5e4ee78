/*
 * Builds the property sheets that descriptors of components inherit, in three levels that each
 * extend the one before. Every level adds its entries in a field initializer, and since a base
 * class initializes its fields first, the sheet grows from the general to the specific. An entry
 * of a later level replaces an earlier one of the same name. Each field also keeps the group that
 * its own level has added.
 */
import { OxPropertyEditorType as editor, OxTextAlign } from '@platform/core/enums/control-enums';
import { OxBaseProperties, describeProperty } from './base-properties';
import type { OxSheetEntry } from './base-properties';
import type { OxPropertyDescriptor } from './property-descriptor';
import { OxPropertyStrings } from './strings/property-strings';

/**
 * Each entry lists editor, label, category and tooltip in that order, then any extras. "satisfies"
 * checks the entries but keeps their exact names, so commonProperty accepts these seven and no
 * other. With "never" as the type of own keys, only the common texts can be used.
 */
const repeatable = {
  hidden: [editor.boolean, 'hiddenProperty', 'stateCategory', 'hiddenPropertyTooltip'],
  oxBinding: [editor.oxBinding, 'oxBindingProperty', 'dataCategory', 'oxBindingPropertyTooltip'],
  alignment: [
    editor.auto,
    'alignmentProperty',
    'layoutCategory',
    'alignmentPropertyTooltip',
    { data: [OxTextAlign.Left, OxTextAlign.Right, OxTextAlign.Center] },
  ],
  width: [editor.number, 'widthProperty', 'layoutCategory', 'widthTooltip'],
  disabled: [editor.boolean, 'disabledProperty', 'stateCategory', 'disabledPropertyTooltip'],
  readonly: [editor.boolean, 'readonlyProperty', 'stateCategory', 'readonlyPropertyTooltip'],
  autoFocus: [editor.boolean, 'autoFocusProperty', 'stateCategory', 'autoFocusPropertyTooltip'],
} satisfies Record<string, OxSheetEntry<never>>;

/** An entry of the levels below, for descriptors that stand on a lower one and need it as well. */
export function commonProperty(name: keyof typeof repeatable): OxPropertyDescriptor {
  // Makes a new descriptor on each call, so two sheets don't share one. Extras are copied only at
  // the top, however, so the list of alignments is the same array in all of them and must not be
  // changed in place.
  return describeProperty(OxPropertyStrings, repeatable[name]);
}

/** What every component can be told. */
export class OxCoreBaseProperties extends OxBaseProperties {
  /**
   * Runs during construction, once the base class has set up the empty sheet that "add" extends.
   * The entry for comments has no label, and its undefined keeps the category and tooltip in their
   * positions.
   */
  readonly oxCoreBaseProperties = this.add(OxPropertyStrings, {
    id: [editor.string, 'idProperty', 'basicCategory', 'idPropertyTooltip', { required: true }],
    personalizable: [
      editor.boolean,
      'personalizeProperty',
      'stateCategory',
      'personalizePropertyTooltip',
    ],
    customizable: [
      editor.boolean,
      'customizableProperty',
      'stateCategory',
      'customizablePropertyTooltip',
    ],
    isKeyField: [editor.boolean, 'isKeyFieldProperty', 'dataCategory', 'isKeyFieldPropertyTooltip'],
    comments: [editor.multiline, undefined, 'commentsCategory', 'commentsTooltip'],
  });
}

/** What a component with a label can be told. */
export class OxComponentProperties extends OxCoreBaseProperties {
  /**
   * Mixes a raw entry with finished descriptors: "add" converts the arrays and takes everything
   * else as it is, so the texts are still read when they are shown.
   */
  readonly componentProperties = this.add(OxPropertyStrings, {
    labelText: [
      editor.string,
      'labelTextProperty',
      'basicCategory',
      'labelTextPropertyTooltip',
      { required: true },
    ],
    hidden: commonProperty('hidden'),
    oxBinding: commonProperty('oxBinding'),
    alignment: commonProperty('alignment'),
  });
}

/** What a control can be told that users fill in or press. */
export class OxExtendedComponentProperties extends OxComponentProperties {
  /**
   * Completes a sheet of 5 + 4 + 4 = 13 entries. The component's strings are the common ones up to
   * here, until a descriptor further down calls "add" with its own.
   */
  readonly excomponentProperties = this.add(OxPropertyStrings, {
    width: commonProperty('width'),
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    autoFocus: commonProperty('autoFocus'),
  });
}
