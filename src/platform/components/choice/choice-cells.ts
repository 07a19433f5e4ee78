import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import { OxComboBoxDisplayValuePipe } from './display-value-pipe';
import type { OxEntryRecord } from './choice-entries';
import type { OxChoiceControl, OxDropdownColumn } from './choice-model';

/** The cells of one entry, or of the header row, of a list with columns. */
@Component({
  selector: 'ox-choice-cells',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxComboBoxDisplayValuePipe],
  templateUrl: './choice-cells.html',
  host: { '[class.ox-choice-stacked]': 'isStacked' },
})
export class OxChoiceCells {
  @Input({ required: true }) control!: OxChoiceControl;
  @Input({ required: true }) entry!: OxEntryRecord;

  protected get isStacked(): boolean {
    return !!this.control.model.verticalColumns && !this.isTitle;
  }

  protected cellText(column: OxDropdownColumn, isFirst: boolean): unknown {
    if (!this.isTitle) {
      return this.entry[column.field];
    }
    return isFirst ? this.control.getString(this.control.model.headerTitle) : '';
  }

  /** Whether this is a header row with one title in place of the captions. */
  private get isTitle(): boolean {
    return !!this.entry['_isHeader'] && !!this.control.model.headerTitle;
  }
}
