import {
  ContentChild,
  Directive,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxOptionList } from '@platform/kit/list/option-list';
import type { OxComponentEventArgs } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { isSameValue } from '../base/same-value';
import { OxFieldComponent } from '../field-frame/field-component';
import { ChoiceEntries } from './choice-entries';
import type { OxEntryRecord } from './choice-entries';
import type {
  OxChoiceControl,
  OxChoiceModel,
  OxDropdownColumn,
  OxEntryTemplate,
  OxPopupSettings,
} from './choice-model';
import { ChoicePopup } from './choice-popup';
import { choiceStrings } from './choice-strings';
import { ChoiceTextColumn } from './choice-text-column';

/** The fields of the model that the list is made from. */
const listFields = new Set([
  'data',
  'columns',
  'textField',
  'valueField',
  'translate',
  'defaultItem',
]);

/** What drop-down and combo box share: the list in a popup, the chosen entry and its text's column. */
@Directive()
export abstract class OxChoiceComponent<TModel extends OxChoiceModel = OxChoiceModel>
  extends OxFieldComponent<TModel>
  implements OxChoiceControl
{
  @Input() @ModelField() data?: readonly unknown[];
  @Input() @ModelField() textField?: string;
  @Input() @ModelField() valueField?: string;
  @Input() @ModelField() valuePrimitive?: boolean;
  @Input() @ModelField() filterable?: boolean;
  @Input() @ModelField() loading?: boolean;
  @Input() @ModelField() translate?: boolean;
  @Input() @ModelField() onItemDisable?: OxChoiceModel['onItemDisable'];
  @Input() @ModelField() oxBindingTextColumn?: string;
  @Input() @ModelField() itemTemplateRef?: OxEntryTemplate;
  @Input() @ModelField() headerTemplateRef?: OxEntryTemplate;
  @Input() @ModelField() footerTemplateRef?: OxEntryTemplate;

  @Output() readonly oxOnOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnFilterChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSelectionChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly open = new EventEmitter<unknown>();
  @Output() readonly close = new EventEmitter<unknown>();
  @Output() readonly filterChange = new EventEmitter<unknown>();
  @Output() readonly selectionChange = new EventEmitter<unknown>();
  @Output() readonly valueChange = new EventEmitter<unknown>();

  @ContentChild('itemTemplate') private projectedItemTemplate?: OxEntryTemplate;
  @ContentChild('headerTemplate') private projectedHeaderTemplate?: OxEntryTemplate;
  @ContentChild('footerTemplate') private projectedFooterTemplate?: OxEntryTemplate;
  @ViewChild('popupContent') private popupContent?: TemplateRef<unknown>;

  /** The class that marks the control's popup. */
  protected abstract readonly popupClass: string;
  /** The entry shown as chosen; while a choice waits for its turn, already the new one. */
  protected shownEntry?: unknown;
  options?: OxOptionList;
  /** The id of the option that the keyboard stands on. */
  protected activeOptionId: string | null = null;
  protected readonly strings = choiceStrings;
  readonly entries = new ChoiceEntries(this);
  protected readonly popup = new ChoicePopup(this.elementReference.nativeElement);
  protected readonly textColumn = new ChoiceTextColumn(this);
  private isValueMissed = false;
  private filterText = '';

  @Input()
  get popupSettings(): OxPopupSettings {
    const settings = this.objectModel.popupSettings;
    return { ...settings, popupClass: settings?.popupClass || this.popupClass };
  }

  set popupSettings(settings: OxPopupSettings | undefined) {
    this.objectModel.popupSettings = settings;
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxLocaleLoaded)
      .subscribe(() => this.refresh());
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    // Read here, since the popup is drawn after the control.
    this.activeOptionId = this.options?.activeOptionId ?? null;
  }

  override ngAfterContentInit(): void {
    super.ngAfterContentInit();
    this.setPopupSettings();
  }

  override ngOnDestroy(): void {
    this.closePopup();
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (listFields.has(key)) {
      this.refresh();
    }
    if (key === 'header') {
      this.setPopupSettings();
    }
  }

  protected override vOnRegisterBinding(): void {
    if (this.getOxBinding()) {
      this.valuePrimitive = true;
    }
  }

  // The list

  /** The captions above a list with columns. */
  get headerEntry(): OxEntryRecord | undefined {
    return this.headerTemplate ? undefined : this.entries.header;
  }

  /** The header record, when there is one, and the entries. */
  get displayData(): readonly unknown[] {
    return this.headerEntry ? this.entries.withHeader : this.entries.all;
  }

  /** Builds the list anew. */
  refresh(): void {
    this.entries.forget();
    this.showValue();
    if (this.isValueMissed && this.objectModel.data?.length) {
      this.isValueMissed = false;
      // The list arrives while the page is being drawn, which is no time to change other controls.
      void Promise.resolve().then(() => this.takeMissedValue());
    }
  }

  get listId(): string {
    return `${this.objectId}-list`;
  }

  get chosenIndex(): number {
    return this.entries.indexOf(this.shownEntry);
  }

  readonly findStart = (): number => this.startIndex();

  protected startIndex(): number {
    return this.chosenIndex;
  }

  readonly isChosen = (entry: unknown): boolean =>
    this.shownEntry !== undefined && this.entries.isSame(entry, this.shownEntry);

  columnWidth({ width }: OxDropdownColumn): string {
    if (width) {
      return `${width}px`;
    }
    return this.objectModel.columns!.length > 1 ? '80px' : 'auto';
  }

  get itemTemplate(): OxEntryTemplate | undefined {
    return this.itemTemplateRef ?? this.projectedItemTemplate;
  }

  get headerTemplate(): OxEntryTemplate | undefined {
    return this.headerTemplateRef ?? this.projectedHeaderTemplate;
  }

  get footerTemplate(): OxEntryTemplate | undefined {
    return this.footerTemplateRef ?? this.projectedFooterTemplate;
  }

  // The popup

  get isOpen(): boolean {
    return this.popup.isOpen;
  }

  /** Sets the classes of the popup by the form of the list. */
  setPopupSettings(): void {
    const { columns, divider, header } = this.objectModel;
    const classes = [
      this.popupClass,
      columns && 'ox-dropdown-columns',
      columns && divider && 'ox-dropdown-divider',
      columns && header === false && 'ox-hide-columns',
    ];
    this.objectModel.popupSettings = {
      ...this.objectModel.popupSettings,
      popupClass: classes.filter(Boolean).join(' '),
      width: 'auto',
    };
  }

  protected get canOpen(): boolean {
    return !this.isOpen && !!this.popupContent && !this.inactive();
  }

  protected openPopup(event?: unknown): void {
    if (this.canOpen) {
      this.showPopup(event);
      this.oxEventHandler('oxOnOpen', event, 'open');
    }
  }

  /** Opens the list unless somebody prevents the default of the event that tells it. */
  protected askToOpen(): void {
    if (!this.canOpen) {
      return;
    }
    const opening = new Event('open', { cancelable: true });
    this.oxEventHandler('oxOnOpen', opening, 'open');
    if (!opening.defaultPrevented) {
      this.showPopup(opening);
    }
  }

  protected showPopup(event?: unknown): void {
    this.setPopupSettings();
    this.popup.open(this.popupContent!, {
      classes: this.popupSettings.popupClass,
      onDismiss: () => this.onPopupDismissed(),
      onClose: () => {
        this.onPopupClosed();
        this.oxEventHandler('oxOnClose', event, 'close');
      },
    });
  }

  protected override closePopup(): void {
    this.popup.close();
  }

  /** Runs before Escape closes the list. */
  protected onPopupDismissed(): void {}

  protected onPopupClosed(): void {}

  /** Reports a typed text, for the screen to shorten its list. */
  protected setFilter(text: string): void {
    this.filterText = text;
    this.oxEventHandler('oxOnFilterChange', text, 'filterChange');
  }

  /** Lets the screen show its whole list again. */
  protected endFilter(): void {
    if (this.filterText) {
      this.setFilter('');
    }
  }

  override onLeaveFocus(): void {
    this.closePopup();
  }

  protected enterField(event: FocusEvent): void {
    if (!this.popup.keepsFocus(event.relatedTarget)) {
      this.oxEventHandler('oxOnFocus', event, 'focusOutput');
    }
  }

  protected leaveField(event: FocusEvent): void {
    if (!this.popup.keepsFocus(event.relatedTarget)) {
      this.onFieldLeft();
      this.onBlur();
      this.oxEventHandler('oxOnBlur', event, 'blurOutput');
    }
  }

  /** Runs before the blur is reported. */
  protected onFieldLeft(): void {}

  /** A key that the control itself has used concerns nobody else. */
  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    const isUsed = eventId === 'oxOnKeyDown' && (event as Event | undefined)?.defaultPrevented;
    if (!isUsed) {
      super.oxEventHandler(eventId, event, outputName);
    }
  }

  // Choosing

  chooseAt(index: number): void {
    this.choose(this.entries.all[index]);
  }

  /** Takes an entry, or nothing, as the user's choice. */
  protected choose(entry: unknown): void {
    this.closePopup();
    const value = this.valuePrimitive ? this.entries.keyOf(entry) : entry;
    this.takeChoice(entry, value);
  }

  protected takeChoice(entry: unknown, value: unknown): void {
    const shown = entry ?? value;
    // What is shown may still wait for its turn, and then differs from the value.
    if (this.entries.isSame(shown, this.shownEntry) && isSameValue(value, this.value)) {
      this.value = value;
      return;
    }
    this.shownEntry = shown;
    this.entries.chosen = entry;
    this.value = value;
    this.oxEventHandler('oxOnSelectionChange', entry, 'selectionChange');
    this.oxEventHandler('oxOnValueChange', value, 'valueChange');
  }

  protected override showValue(): void {
    const { newestValue: value, entries } = this;
    const index = entries.indexOf(value);
    if (index >= 0) {
      this.shownEntry = entries.all[index];
      return;
    }
    const storedEntry = this.textColumn.storedEntry(value);
    // A shortened list may lack the chosen entry, whose text is still known.
    if (storedEntry) {
      this.shownEntry = storedEntry;
    } else if (value === undefined || !entries.isSame(this.shownEntry, value)) {
      // An id alone is nothing to show before its entry has arrived.
      const isShowable = !this.valueField || !this.valuePrimitive || this.objectModel.allowCustom;
      this.shownEntry = isShowable ? (value ?? undefined) : undefined;
    }
  }

  // The binding

  protected override vValidateSetValue(): boolean {
    // A search that finds nothing empties the list, too.
    if (this.objectModel.data?.length || this.filterText) {
      return true;
    }
    // Without a list a value can't be shown; it is read again when the list arrives.
    this.isValueMissed = true;
    if (this.objectModel.value !== undefined) {
      this.objectModel.value = undefined;
      this.onChange(undefined);
      this.showValue();
    }
    return false;
  }

  private takeMissedValue(): void {
    if (this.ngDestroyCompleted || this.newestValue !== undefined) {
      return;
    }
    const value = this.getOxBindingValue();
    if (this.entries.indexOf(value) >= 0 && !this.inactive()) {
      // As if it were chosen, since the text column may say something else than the entry.
      this.value = value;
    } else {
      // The record may know the name of an entry that isn't offered any more.
      this.setValue(value, true);
    }
  }

  protected override vSetValueToBinding(value: unknown, dataRow?: OxDataRow): (() => void) | void {
    return this.textColumn.write(value, dataRow);
  }
}
