import {
  ContentChild,
  Directive,
  EventEmitter,
  Injector,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  inject,
} from '@angular/core';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxOptionList } from '@platform/kit/list/option-list';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxComponentEventArgs } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { isSameValue } from '../base/same-value';
import { OxValueComponent } from '../base/value-component';
import {
  createHeaderEntry,
  indexOfValue,
  keyOfEntry,
  textOfEntry,
  translateEntries,
} from './choice-entries';
import type { OxEntryRecord } from './choice-entries';
import type {
  OxChoiceControl,
  OxChoiceModel,
  OxDropdownColumn,
  OxEntryTemplate,
  OxPopupSettings,
} from './choice-model';
import { choiceStrings } from './choice-strings';
import { ChoiceTextColumn } from './choice-text-column';

const noEntries: readonly unknown[] = [];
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
  extends OxValueComponent<TModel>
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
  @Output() readonly oxOnPopupOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnPopupClose = new EventEmitter<OxComponentEventArgs>();
  @Output('focus') readonly focusOutput = new EventEmitter<FocusEvent>();
  @Output('blur') readonly blurOutput = new EventEmitter<FocusEvent>();
  @Output() readonly open = new EventEmitter<unknown>();
  @Output() readonly close = new EventEmitter<unknown>();
  @Output() readonly filterChange = new EventEmitter<string>();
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
  protected readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private popup?: OxPopupRef;
  protected closingTime = -Infinity;
  private headerRecord?: OxEntryRecord;
  private displayList?: readonly unknown[];
  private translatedList?: readonly unknown[];
  private isValueMissed = false;
  private readonly textColumn = new ChoiceTextColumn(this);

  @Input()
  set contextMenuItem(items: object[] | undefined) {
    this.objectModel.contextMenuItems = items;
  }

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

  /** The entries to choose from, translated where asked for. */
  get entries(): readonly unknown[] {
    const { data, translate, textField } = this.objectModel;
    if (!translate || !data) {
      return data ?? noEntries;
    }
    return (this.translatedList ??= translateEntries(data, textField, (id) => this.getString(id)));
  }

  /** The captions above a list with columns. */
  get headerEntry(): OxEntryRecord | undefined {
    const { columns } = this.objectModel;
    return columns && !this.headerTemplate
      ? (this.headerRecord ??= createHeaderEntry(columns))
      : undefined;
  }

  /** The header record, when there is one, and the entries. */
  get displayData(): readonly unknown[] {
    const { headerEntry, entries } = this;
    return headerEntry ? (this.displayList ??= [headerEntry, ...entries]) : entries;
  }

  /** Builds the list anew. */
  refresh(): void {
    this.headerRecord = undefined;
    this.displayList = undefined;
    this.translatedList = undefined;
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
    return indexOfValue(this.entries, this.shownEntry, this.valueField);
  }

  readonly findStart = (): number => this.startIndex();

  protected startIndex(): number {
    return this.chosenIndex;
  }

  readonly textOf = (entry: unknown): string => textOfEntry(entry, this.textField);

  readonly isChosen = (entry: unknown): boolean =>
    this.shownEntry !== undefined &&
    isSameValue(keyOfEntry(entry, this.valueField), keyOfEntry(this.shownEntry, this.valueField));

  readonly isEntryDisabled = (entry: unknown, index: number): boolean =>
    this.isItemDisabled(entry, index);

  protected isItemDisabled(entry: unknown, index: number): boolean {
    return this.onItemDisable ? !!this.onItemDisable(entry, index) : this.isDesignMode === true;
  }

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
    return !!this.popup;
  }

  protected get popupElement(): HTMLElement | undefined {
    return this.popup?.element;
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

  protected openPopup(event?: unknown): void {
    const anchor = this.fieldBox;
    if (this.popup || !this.popupContent || !anchor || this.inactive()) {
      return;
    }
    this.setPopupSettings();
    this.popup = this.popups.open(this.popupContent, {
      anchor,
      injector: this.injector,
      matchesAnchorWidth: true,
      classes: this.popupSettings.popupClass,
    });
    this.popup.closed.subscribe(() => {
      this.popup = undefined;
      this.closingTime = Date.now();
      this.onPopupClosed();
      this.oxEventHandler('oxOnClose', event, 'close');
    });
    this.oxEventHandler('oxOnOpen', event, 'open');
  }

  protected closePopup(): void {
    this.popup?.close();
  }

  protected onPopupClosed(): void {}

  override onLeaveFocus(): void {
    this.closePopup();
  }

  private get fieldBox(): HTMLElement | null {
    return this.elementReference.nativeElement.querySelector('.ox-field-box');
  }

  /** Whether the focus stays in the control, of which the popup is a part. */
  private staysFocused(target: EventTarget | null): boolean {
    return !!this.fieldBox && this.popups.isWithin(this.fieldBox, target);
  }

  protected enterField(event: FocusEvent): void {
    if (!this.staysFocused(event.relatedTarget)) {
      this.oxEventHandler('oxOnFocus', event, 'focusOutput');
    }
  }

  protected leaveField(event: FocusEvent): void {
    if (!this.staysFocused(event.relatedTarget)) {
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
    this.choose(this.entries[index]);
  }

  /** Takes an entry, or nothing, as the user's choice. */
  protected choose(entry: unknown): void {
    this.closePopup();
    const value = this.valuePrimitive ? keyOfEntry(entry, this.valueField) : entry;
    this.takeChoice(entry, value);
  }

  protected takeChoice(entry: unknown, value: unknown): void {
    const shown = entry ?? value;
    // What is shown may still wait for its turn, and then differs from the value.
    const isShown = isSameValue(
      keyOfEntry(shown, this.valueField),
      keyOfEntry(this.shownEntry, this.valueField),
    );
    if (isShown && isSameValue(value, this.value)) {
      return;
    }
    this.shownEntry = shown;
    this.value = value;
    this.oxEventHandler('oxOnSelectionChange', entry, 'selectionChange');
    this.oxEventHandler('oxOnValueChange', value, 'valueChange');
  }

  protected override showValue(): void {
    const { value, entries, valueField } = this;
    const index = indexOfValue(entries, value, valueField);
    // A shortened list may lack the chosen entry, whose text is still known.
    const isStillShown = isSameValue(
      keyOfEntry(this.shownEntry, valueField),
      keyOfEntry(value, valueField),
    );
    if (index >= 0) {
      this.shownEntry = entries[index];
    } else if (!isStillShown || value === undefined) {
      // An id alone is nothing to show before its entry has arrived.
      const isShowable = !valueField || !this.valuePrimitive || this.objectModel.allowCustom;
      this.shownEntry = isShowable ? (value ?? undefined) : undefined;
    }
  }

  // The binding

  protected override vValidateSetValue(): boolean {
    if (this.objectModel.data?.length) {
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
    if (!this.ngDestroyCompleted && this.objectModel.value === undefined) {
      this.value = this.getOxBindingValue();
    }
  }

  /** The column that receives the text of the chosen entry, when there is one. */
  protected get textBinding(): OxParsedBinding | undefined {
    const { oxBindingTextColumn, textField, valueField } = this.objectModel;
    const binding = this.getParsedBinding();
    if (!oxBindingTextColumn || !textField || !valueField || !binding) {
      return undefined;
    }
    const textBinding = OxBindingService.getColumnBinding(oxBindingTextColumn, binding.view);
    return OxBindingService.isBindingEqual(textBinding, binding) ? undefined : textBinding;
  }

  /** The text that belongs to a value; of several entries with that value the last one counts. */
  protected textOfValue(value: unknown): string | undefined {
    const entry = this.entries.findLast((candidate) =>
      isSameValue(keyOfEntry(candidate, this.valueField), value),
    );
    return entry === undefined ? undefined : this.textOf(entry);
  }

  protected override vSetValueToBinding(value: unknown, dataRow?: OxDataRow): void {
    const binding = this.textBinding;
    const text = this.textOfValue(value);
    if (!binding || (text === undefined && this.objectModel.allowCustom && value)) {
      this.textColumn.forget();
      return;
    }
    // A column of another view takes the text in that view's own row.
    const isSameView = OxBindingService.isViewEqual(binding.view, this.getParsedBinding()!.view);
    const row = isSameView ? dataRow : this.dataModel?.view(binding)?.dataRow();
    this.textColumn.write(binding, text, row);
  }

  protected override vOnValueRefused(): void {
    this.textColumn.takeBack();
  }
}
