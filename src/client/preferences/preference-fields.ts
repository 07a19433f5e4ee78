/*
 * Receives the groups to draw and the form that holds their values, and keeps no values of its
 * own. The imports offer one component for each kind of control that a PreferenceRow can name, so
 * a new kind needs an import here as well as its place in the template.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { OxTimePicker } from '@platform/inputs/time-picker/time-picker';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { AppDropdown } from '@client/shell/controls/dropdown';
import { InfoButton } from './info-button';
import type { PreferenceForm } from './preference-form';
import type { PreferenceGroup } from './preference-table';

/** Draws the rows of a tab, and takes what the user enters into the form. */
@Component({
  selector: 'app-preference-fields',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    AppComboBox,
    AppDropdown,
    InfoButton,
    OxCheckBox,
    OxDatePicker,
    OxNumericBox,
    OxRadioButton,
    OxSwitch,
    OxTextBox,
    OxTimePicker,
  ],
  templateUrl: './preference-fields.html',
  styleUrl: './preference-fields.scss',
})
export class PreferenceFields {
  readonly groups = input.required<PreferenceGroup[]>();
  /**
   * The form is changed in place and its values are no signals, so this input notifies only when
   * another form is passed in.
   */
  readonly form = input.required<PreferenceForm>();

  /**
   * Steps of one, so that no hour, minute or second is skipped.
   */
  protected readonly timeSteps = { hour: 1, minute: 1, second: 1 };
}
