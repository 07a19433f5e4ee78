import { ChangeDetectionStrategy, Component, ElementRef, inject, input } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { keepWholeSelection } from '@platform/components/text-box/whole-selection';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxLabel } from '@platform/inputs/label/label';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { isNumberType, isOfNumberSigns } from '@client/data/conversions/typed-values';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { AppDateTime } from '@client/shell/controls/date-time';
import { AppDropdown } from '@client/shell/controls/dropdown';
import { ContentFieldTags as Tags } from './content-field-view';
import type { ContentFieldView } from './content-field-view';
import type { ContentFieldViewModel } from './content-field-view-model';
import { DataLinkField } from './data-link-field';
import { getFieldTags, isOfSeveralLines } from './field-values';
import { FolderField } from './folder-field';

/** The editor of one row of the fields panel, with its label. */
@Component({
  selector: 'app-field-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    AppComboBox,
    AppDateTime,
    AppDropdown,
    DataLinkField,
    FolderField,
    OxCheckBox,
    OxDatePicker,
    OxLabel,
    OxTextArea,
    OxTextBox,
  ],
  templateUrl: './field-editor.html',
  styleUrl: './field-editor.scss',
})
export class FieldEditor implements OnChanges {
  readonly row = input.required<ContentFieldView>();
  readonly model = input.required<ContentFieldViewModel>();

  protected readonly Tags = Tags;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The box for several lines stays when all but one are deleted, and so does who is in it. */
  private hasLines = false;

  /** The box stays when the rows are built anew, as after each save, and so does who is in it. */
  ngOnChanges(): void {
    this.hasLines ||= isOfSeveralLines(this.row().value);
    const { activeElement: box } = document;
    if (box?.closest('ox-text-box') && this.element.contains(box)) {
      this.showTypedNumber(box as HTMLInputElement);
    }
  }

  protected get editor(): Tags | 'list' | undefined {
    const { listName, tag, type } = this.row();
    if (listName) {
      return 'list';
    }
    const editor = this.isExtraField ? getFieldTags(type) : tag;
    return editor ?? (this.hasLines ? Tags.Textarea : undefined);
  }

  /** Whether the document has the field beyond those of its content type. */
  protected get isExtraField(): boolean {
    const { tag } = this.row();
    return tag === Tags.CustomField || tag === Tags.CustomFieldNew;
  }

  /** How the day of a moment is written; its time has a box of its own. */
  protected get dayFormat(): string | undefined {
    return this.row().format?.replace(/\s*[hH].*$/, '');
  }

  /** Which keys a phone offers for a number in an extra field. */
  protected get inputMode(): 'decimal' | 'numeric' | undefined {
    switch (this.isExtraField ? this.editor : undefined) {
      case Tags.IntegerField:
        return 'numeric';
      case Tags.DecimalField:
        return 'decimal';
      default:
        return undefined;
    }
  }

  /**
   * Keeps letters out of the numbers in extra fields. It looks at what comes in, since the keys of a phone
   * have no codes. Signs and separators stay, also wrong ones: without them "-5" or "1,25" would become
   * another number, which nobody marks.
   */
  protected filterNumber(event: Event): void {
    const { data, inputType } = event as InputEvent;
    if (this.inputMode && inputType === 'insertText' && !isOfNumberSigns(data ?? '')) {
      event.preventDefault();
    }
  }

  /** A list that could not be had is asked for again. */
  protected findEntries(): void {
    const { entities, listName } = this.row();
    if (!entities) {
      this.model().fillCustomList(listName);
    }
  }

  protected showTypedNumber(box: HTMLInputElement): void {
    const row = this.row();
    // In the fields of the content type a refused text stays, to be corrected.
    if (isNumberType(row.type) && (this.isExtraField || !row.validationErrorMsg)) {
      this.model().showTypedNumber(row);
      // Now, since the browser selects the text only once.
      keepWholeSelection(box, () => (box.value = String(row.value ?? '')));
    }
  }

  protected take(value: unknown): void {
    this.model().setContentFieldValue(value, this.row());
  }
}
