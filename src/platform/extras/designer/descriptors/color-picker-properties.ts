/*
 * Describes a color picker with two common properties, disabled and readonly, added to those of
 * its base.
 */
import { OxComponentProperties, commonProperty } from '../component-properties';
import { OxPropertyStrings } from '../strings/property-strings';

export class OxColorPickerProperties extends OxComponentProperties {
  readonly colorPickerProperties = this.add(OxPropertyStrings, {
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
  });
}
