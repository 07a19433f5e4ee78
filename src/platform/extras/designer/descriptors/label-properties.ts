/*
 * Adds a single text property, for, to the entries that a label inherits, placed in the advanced
 * category with its own tooltip.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { OxLabelPropertyStrings } from '../strings/label-strings';

export class OxLabelProperties extends OxExtendedComponentProperties {
  readonly labelProperties = this.add(OxLabelPropertyStrings, {
    for: [editor.string, 'for', 'advancedCategory', 'forTooltip'],
  });
}
