import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { InfoButton } from './info-button';
import type { PreferenceForm } from './preference-form';
import type { PreferenceGroup, PreferenceRow } from './preference-table';

/** Draws the rows of a tab, and takes what the user enters into the form. */
@Component({
  selector: 'app-preference-fields',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [InfoButton, OxCheckBox, OxRadioButton, OxSwitch],
  templateUrl: './preference-fields.html',
  styleUrl: './preference-fields.scss',
})
export class PreferenceFields {
  @Input({ required: true }) groups!: PreferenceGroup[];
  @Input({ required: true }) form!: PreferenceForm;

  protected shownRows({ rows }: PreferenceGroup): PreferenceRow[] {
    return rows.filter((row) => row.isShown?.(this.form) ?? true);
  }
}
