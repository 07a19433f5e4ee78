/*
 * Describes what the designer can set on a search chip, with a nested sheet for the fields that
 * are bound through `multiFieldBindings`.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxCoreBaseProperties, commonProperty } from '../component-properties';
import { OxSearchChipPropertyStrings } from '../strings/search-chip-strings';

export class OxSearchChipBindingProperties extends OxCoreBaseProperties {
  /**
   * The list goes by the binding, so two elements with the same `oxBinding` can't be told apart by
   * it.
   */
  override readonly arrayIndexer = 'oxBinding';
  /**
   * A nested entry is editor, label and tooltip. The category that `add` expects in third place is
   * left out here.
   */
  readonly searchChipBindingProperties = this.setNested(OxSearchChipPropertyStrings, {
    oxBinding: [editor.oxBinding, 'oxBindingProperty', 'oxBindingPropertyTooltip'],
    displayValue: [editor.boolean, 'displayValue', 'displayValueTooltip'],
  });
}

export class OxSearchChipSelectionProperties extends OxCoreBaseProperties {
  /**
   * The brackets around the nested descriptor make `multiFieldBindings` a list of objects; without
   * them it would be edited as a single object.
   */
  readonly searchChipSelectionProperties = this.add(OxSearchChipPropertyStrings, {
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    hidden: commonProperty('hidden'),
    oxBinding: commonProperty('oxBinding'),
    alignment: commonProperty('alignment'),
    autoFocus: commonProperty('autoFocus'),
    pluralLabelText: [
      editor.string,
      'pluralLabelText',
      'advancedCategory',
      'pluralLabelTextTooltip',
    ],
    singularLabelText: [
      editor.string,
      'singularLabelText',
      'advancedCategory',
      'singularLabelTextTooltip',
    ],
    emptyLabelText: [editor.string, 'emptyLabelText', 'advancedCategory', 'emptyLabelTextTooltip'],
    errorMessage: [editor.string, 'errorMessage', 'advancedCategory', 'errorMessageTooltip'],
    multiFieldBindings: [
      [new OxSearchChipBindingProperties()],
      'multiFieldBindings',
      'advancedCategory',
    ],
  });
}
