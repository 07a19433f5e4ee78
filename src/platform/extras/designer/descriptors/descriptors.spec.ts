/*
 * Checks which properties three descriptors offer, in what order and with which texts, by reading
 * the propertyModel that exists as soon as a descriptor is constructed.
 */
import type { OxComponentDescriptor } from '../property-descriptor';
import { OxAddressFormatProperties } from './address-format-properties';
import { OxRadioButtonProperties } from './radio-button-properties';
import { OxTimePickerProperties } from './time-picker-properties';

/**
 * Object.keys keeps insertion order for these names, so one string comparison covers both the
 * names and their sequence.
 */
function namesOf(descriptor: OxComponentDescriptor): string {
  return Object.keys(descriptor.propertyModel).join(' ');
}

it('descriptors repeat and leave out what their level has', () => {
  const radioButton = new OxRadioButtonProperties();
  // The pattern stops at hi, so the names after that point are not fixed here.
  expect(namesOf(radioButton)).toMatch(/^id personalizable customizable isKeyField comments hi/);
  expect(radioButton.propertyModel['width'].tooltip).toBe('Set the control width');
  expect(namesOf(new OxAddressFormatProperties())).toBe(
    'labelText hidden oxBinding alignment disabled readonly ' +
      'highlightSelected availableActions maxItemsHorizontal isDelimited',
  );
  const { propertyModel } = new OxTimePickerProperties();
  expect(propertyModel['autoFocus']).toBeUndefined();
  expect(propertyModel['width'].tooltip).toBe('Set a specific width for the control');
  // The editor of steps is itself a descriptor, so its names can be read in the same way.
  expect(namesOf(propertyModel['steps'].editorType as OxComponentDescriptor)).toBe(
    'hour minute second',
  );
});
