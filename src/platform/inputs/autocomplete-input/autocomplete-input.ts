import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxChoiceComponent } from '@platform/components/choice/choice-component';
import { OxChoiceList } from '@platform/components/choice/choice-list';
import type { OxChoiceModel } from '@platform/components/choice/choice-model';
import { completeText } from '@platform/components/choice/complete-text';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';

export interface OxAutoCompleteInputModel extends OxChoiceModel {
  /** Whether the rest of the first matching suggestion is added to what is typed. */
  suggest?: boolean;
  /** Whether Enter takes the first suggestion when the arrows have led to none. */
  highlightFirst?: boolean;
}

/**
 * A text input with suggestions. Its owner hears what is typed, by `filterChange`, and gives the
 * suggestions in `data`. The text is told by `oxOnValueChange` once it is taken; `value` stays as the
 * owner has set it.
 */
@Component({
  selector: 'ox-autocomplete-input',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxChoiceList, OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxAutoCompleteInput)],
  templateUrl: './autocomplete-input.html',
  styles: `
    ox-autocomplete-input {
      display: block;
    }
  `,
})
export class OxAutoCompleteInput extends OxChoiceComponent<OxAutoCompleteInputModel> {
  @Input() @ModelField() suggest?: boolean;
  @Input() @ModelField() highlightFirst?: boolean;

  @ViewChild('oxComponentFocusElement') private input?: ElementRef<HTMLInputElement>;

  protected readonly popupClass = 'ox-combobox-popup';
  /** What the input holds. */
  protected text = '';
  /** The text that was told last, or set by the owner. */
  private takenText = '';
  private ownersValue: unknown;

  override getDefaultModel(): Partial<OxAutoCompleteInputModel> {
    return {
      objectName: 'OxAutoCompleteInput',
      configKey: 'ox-autocomplete-input',
      disabled: false,
      readonly: false,
      highlightFirst: true,
    };
  }

  /** The control that opens and closes the list. */
  get child(): Pick<OxAutoCompleteInput, 'isOpen' | 'toggle'> {
    return this;
  }

  toggle(open = !this.isOpen): void {
    if (open) {
      this.askToOpen();
    } else {
      this.closePopup();
    }
  }

  // The text

  /** New suggestions leave alone what is typed. */
  protected override showValue(): void {
    this.objectModel.textField = this.valueField;
    if (this.value !== this.ownersValue) {
      this.ownersValue = this.value;
      this.text = this.takenText = this.entries.textOf(this.value);
    }
  }

  protected takeTyping(event: Event): void {
    const input = event.target as HTMLInputElement;
    const { inputType, isComposing } = event as InputEvent;
    this.text = input.value;
    if (this.filterable) {
      this.oxEventHandler('filterChange', this.text);
    }
    this.askToOpen();
    const index = this.entries.indexOfStart(this.text);
    this.options?.activateAtTop(this.startIndex());
    if (this.suggest && index >= 0 && !isComposing && inputType?.startsWith('insert')) {
      completeText(input, this.entries.textOf(this.entries.all[index]));
      this.text = input.value;
    }
  }

  protected override choose(entry: unknown): void {
    this.text = this.entries.textOf(entry);
    this.takeText();
  }

  /** Tells the text, once. */
  private takeText(): void {
    this.closePopup();
    if (this.text !== this.takenText) {
      this.takenText = this.text;
      this.oxEventHandler('oxOnValueChange', this.text, 'valueChange');
    }
  }

  protected override onFieldLeft(): void {
    this.takeText();
  }

  // The list

  protected override startIndex(): number {
    const first = this.highlightFirst && this.entries.all.length ? 0 : -1;
    return this.highlightFirst ? Math.max(first, this.entries.indexOfStart(this.text)) : first;
  }

  protected useKey(event: KeyboardEvent): void {
    if (!event.isComposing && !this.inactive() && this.useKeyInList(event.key)) {
      event.preventDefault();
    }
    this.onKeyDown(event);
  }

  private useKeyInList(key: string): boolean {
    const list = this.options;
    if (key === 'Enter') {
      const entry = this.entries.all[list?.activeIndex ?? -1];
      if (entry === undefined) {
        this.takeText();
      } else {
        this.choose(entry);
      }
      return entry !== undefined;
    }
    if (!list && key === 'ArrowDown') {
      this.askToOpen();
      return true;
    }
    // These two move within the text.
    return !!list && key !== 'Home' && key !== 'End' && list.moveByKey(key);
  }
}
