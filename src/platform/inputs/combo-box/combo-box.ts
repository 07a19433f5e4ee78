import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { getLayoutValue } from '@platform/components/base/layout-value';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxChoiceComponent } from '@platform/components/choice/choice-component';
import { OxChoiceList } from '@platform/components/choice/choice-list';
import type { OxChoiceModel, OxDropdownColumn } from '@platform/components/choice/choice-model';
import { choiceStrings } from '@platform/components/choice/choice-strings';
import { completeText } from '@platform/components/choice/complete-text';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type { OxDataRow } from '@platform/data/tables/data-row';

export interface OxComboBoxModel extends OxChoiceModel {
  noDataText?: string;
  /** Whether the rest of the first matching entry is added to what is typed. */
  suggest?: boolean;
  clearButton?: boolean;
  /**
   * Whether entries are chosen only in the list, by a press or Enter. What is typed then stays a text of
   * its own, also when it is that of an entry.
   */
  choosesOnlyInList?: boolean;
  /** Whether a typed text that is no entry stays as the value, for the screen to refuse it. */
  keepsUnknownText?: boolean;
  spellcheck?: boolean;
  /** Whether clicks on the field are no news to anybody else. */
  keepComboBoxOpen?: boolean;
  /** Whether such a click also ends the read-only state. */
  isReadOnlyViewChange?: boolean;
}

/** The time after the popup's end in which Escape still belongs to the popup. */
const escapeDelay = 250;

/** A text input with a list of what it may hold. */
@Component({
  selector: 'ox-combo-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxChoiceList, OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxComboBox)],
  templateUrl: './combo-box.html',
  styleUrl: './combo-box.scss',
})
export class OxComboBox extends OxChoiceComponent<OxComboBoxModel> implements AfterViewInit {
  @Input() @ModelField() noDataText?: string;
  @Input() @ModelField() suggest?: boolean;
  @Input() @ModelField() clearButton?: boolean;
  @Input() @ModelField() allowCustom?: boolean;
  @Input() @ModelField() spellcheck?: boolean;

  @ViewChild('oxComponentFocusElement') private input?: ElementRef<HTMLInputElement>;

  protected readonly popupClass = 'ox-combobox-popup';
  /** Keeps a phone's keyboard away while only the list is wanted. */
  protected isKeyboardHidden = false;
  /** Whether there is something to clear. Not read from the input, which follows the drawn page. */
  protected hasText = false;

  override getDefaultModel(): Partial<OxComboBoxModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxComboBox',
      configKey: 'ox-combo-box',
      noDataText: `${choiceStrings.$id}~noDataText`,
      labelText: '',
      valuePrimitive: true,
      spellcheck: false,
      header: true,
      suggest: true,
      enableContextMenu: true,
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.showValue();
  }

  // Operations

  /** Empties the control. */
  comboBoxReset(): void {
    this.choose(undefined);
  }

  comboBoxToggle(open = !this.isOpen): void {
    if (open) {
      this.openPopup();
    } else {
      this.closePopup();
    }
  }

  comboBoxFocus(): void {
    this.oxEventHandler('oxOnFocus', window.event);
  }

  comboBoxBlur(): void {
    this.oxEventHandler('oxOnBlur', window.event);
  }

  onValueChange(value: unknown): void {
    this.oxEventHandler('oxOnValueChange', value);
  }

  /** The first entry with the value. */
  findValueInData(value: unknown): unknown {
    return this.entries.all[this.entries.indexOf(value)];
  }

  /** Whether the popup is open, or was a moment ago. */
  get comboBoxDropDownStatus(): boolean {
    return this.popup.wasOpen(escapeDelay);
  }

  override columnWidth(column: OxDropdownColumn): string {
    if (column.width) {
      return getLayoutValue(this.width || column.width);
    }
    return this.objectModel.columns!.length > 1 ? '125px' : 'auto';
  }

  // The text

  protected override showValue(): void {
    super.showValue();
    if (!this.isTyping) {
      this.showText(this.entries.textOf(this.shownEntry));
    }
  }

  private showText(text: string): void {
    this.hasText = !!text;
    const input = this.input?.nativeElement;
    if (input && input.value !== text) {
      input.value = text;
    }
  }

  /** Lets the next typing begin a new search. */
  private selectText(): void {
    const input = this.input?.nativeElement;
    if (input && input === document.activeElement) {
      input.select();
    }
  }

  protected takeTyping(event: Event): void {
    const { value: text } = this.input!.nativeElement;
    const { inputType, isComposing } = event as InputEvent;
    const entry = this.beginEntry();
    this.hasText = !!text;
    this.openPopup(event);
    if (this.filterable) {
      this.setFilter(text);
    }
    const index = this.entries.indexOfStart(text);
    this.options?.activateAtTop(index);
    const isSuggested = this.suggest && index >= 0 && inputType?.startsWith('insert');
    const suggested = isSuggested ? this.entries.all[index] : undefined;
    entry.suggested = isComposing ? suggested : undefined;
    if (isSuggested && !isComposing) {
      completeText(this.input!.nativeElement, this.entries.textOf(suggested));
    }
  }

  /** Whether the input holds the text of the entry that the arrows led to. */
  private get isAtReachedEntry(): boolean {
    const reached = this.entry?.reached;
    return reached !== undefined && this.entries.hasText(reached, this.input!.nativeElement.value);
  }

  private findByWholeText(text: string): unknown {
    const { entries, shownEntry } = this;
    if (this.isAtReachedEntry) {
      return this.entry?.reached;
    }
    if (!text) {
      return undefined;
    }
    if (entries.hasText(shownEntry, text)) {
      return shownEntry;
    }
    return this.objectModel.choosesOnlyInList ? undefined : entries.findByText(text);
  }

  /** A list that was shortened by what is typed begins with the entry that fits. */
  protected override startIndex(): number {
    return this.isTyping
      ? this.entries.indexOfStart(this.input!.nativeElement.value)
      : super.startIndex();
  }

  /** Takes the typed text: as the entry of that text, as a text of its own, or not at all. */
  private takeText(): void {
    if (!this.entry) {
      return;
    }
    const text = this.input!.nativeElement.value;
    const { reached, suggested = reached } = this.entry;
    const entry = this.findByWholeText(text);
    if (!text || entry !== undefined) {
      this.choose(entry);
    } else if (this.takesAsTyped(text)) {
      this.closePopup();
      this.takeChoice(undefined, text);
    } else if (suggested !== undefined) {
      this.choose(suggested);
    } else {
      this.showChoiceAgain();
      this.oxEventHandler('oxOnSelectionChange', this.shownEntry, 'selectionChange');
    }
    this.endFilter();
  }

  /** Whether a typed text may stay that is no entry. */
  private get takesOtherTexts(): boolean {
    return !!(this.allowCustom || this.objectModel.keepsUnknownText);
  }

  private takesAsTyped(text: string): boolean {
    const isOther = this.objectModel.choosesOnlyInList || this.entries.isUnknown(text);
    return this.takesOtherTexts && isOther;
  }

  /** Drops what was typed, and where the arrows led. */
  private showChoiceAgain(): void {
    this.entry = undefined;
    this.showValue();
    this.selectText();
  }

  override takeTyped(): void {
    this.onFieldLeft();
  }

  override dropTyped(): void {
    super.dropTyped();
    this.endFilter();
  }

  protected override choose(entry: unknown): void {
    super.choose(entry);
    this.selectText();
    this.endFilter();
  }

  protected override onFieldLeft(): void {
    if (this.isAtReachedEntry && this.objectModel.choosesOnlyInList) {
      this.showChoiceAgain();
      this.endFilter();
    } else {
      this.takeText();
    }
  }

  protected override onPopupDismissed(): void {
    // A text of the user's own needs no list: it stays when that is closed.
    if (this.isAtReachedEntry || !this.takesOtherTexts) {
      this.showChoiceAgain();
      this.endFilter();
    }
  }

  // Mouse and keys

  protected clear(): void {
    this.comboBoxReset();
    this.setFocus();
  }

  protected showKeyboard(): void {
    this.isKeyboardHidden = false;
  }

  protected clickArrow(event: Event): void {
    this.isKeyboardHidden = !this.isTyping;
    // The attribute has to be there before the focus.
    this.input!.nativeElement.inputMode = this.isKeyboardHidden ? 'none' : '';
    this.setFocus();
    if (this.isOpen) {
      this.closePopup();
    } else {
      this.openPopup(event);
    }
  }

  protected clickField(event: Event): void {
    if (!this.allowCustom && !this.errorText) {
      // Letters amid the text of an entry would find nothing, but may correct one that was refused.
      // Browsers may place the caret after this event.
      setTimeout(() => this.isTyping || this.selectText());
    }
    this.openPopup(event);
    if (!this.objectModel.keepComboBoxOpen) {
      this.oxEventHandler('oxOnClick', event);
      return;
    }
    event.stopPropagation();
    if (this.objectModel.isReadOnlyViewChange) {
      this.readonly = false;
    }
  }

  protected useKey(event: KeyboardEvent): void {
    const { key } = event;
    if (key === 'Escape') {
      if (this.comboBoxDropDownStatus) {
        // Nor may the panel around the field take it for itself.
        event.preventDefault();
      } else {
        this.oxEventHandler('oxOnKeyDown', event);
      }
    } else if (!event.isComposing && (this.isOpen ? this.useKeyInList(key) : this.opensList(key))) {
      event.preventDefault();
    }
  }

  private opensList(key: string): boolean {
    if (key === 'Enter') {
      // Whoever reacts to Enter reads the value, so the typed text must be there before.
      this.takeText();
    }
    const isOpening = key === 'ArrowDown' || key === 'ArrowUp' || key === 'F4';
    if (isOpening) {
      this.openPopup();
    }
    return isOpening;
  }

  private useKeyInList(key: string): boolean {
    const list = this.options;
    if (key === 'Enter') {
      const entry = this.entries.all[list?.activeIndex ?? -1];
      if (entry !== undefined && (!this.allowCustom || !this.isTyping)) {
        this.choose(entry);
      } else {
        this.takeText();
        this.closePopup();
      }
      return true;
    }
    // These two move within the text.
    if (!list || key === 'Home' || key === 'End' || !list.moveByKey(key)) {
      return false;
    }
    if (list.activeIndex >= 0) {
      const reached = this.entries.all[list.activeIndex];
      this.beginEntry().reached = reached;
      this.showText(this.entries.textOf(reached));
      this.selectText();
    }
    return true;
  }

  // The binding

  /**
   * A value that the control already holds is taken again when the text column says something else
   * than the entry.
   */
  override setValue(value: unknown, force = false, bindingEvent?: OxBindingEvent): void {
    super.setValue(value, force || this.textColumn.isOutdated(value), bindingEvent);
  }

  /** An emptied control holds, and writes, the empty value of its column's kind. */
  protected override vSetValueToBinding(value: unknown, dataRow?: OxDataRow): (() => void) | void {
    const written = this.vGetValueForBinding(value, dataRow);
    if (this.isRowShown(dataRow)) {
      this.objectModel.value = written;
    }
    return super.vSetValueToBinding(written, dataRow);
  }

  protected override vGetValueForBinding(value: unknown, dataRow?: OxDataRow): unknown {
    return value ?? emptyValueLike(this.column?.valueIn(dataRow));
  }
}

function emptyValueLike(value: unknown): '' | 0 | undefined {
  if (typeof value === 'string') {
    return '';
  }
  return typeof value === 'number' ? 0 : undefined;
}
