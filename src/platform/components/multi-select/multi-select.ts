import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { OxMultiValueDelimiter } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxFormat } from '@platform/core/utils/text';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { provideValueAccessor } from '../base/value-accessor';
import { OxChoiceComponent } from '../choice/choice-component';
import { OxChoiceList } from '../choice/choice-list';
import type { OxChoiceModel, OxEntryTemplate } from '../choice/choice-model';
import { OxFieldFrame } from '../field-frame/field-frame';
import { OxFieldInput } from '../field-frame/field-input';
import { multiSelectStrings } from './multi-select-strings';
import { joinValues, splitValues } from './multi-value-text';
import { OxMultiSelectTagTemplate } from './tag-template';
import type { OxTagTemplate } from './tag-template';

export interface OxMultiSelectModel extends OxChoiceModel {
  /** Whether the list closes after each choice. */
  autoClose?: boolean;
  /** Whether a bound column holds the values as one text, parted by the delimiter. */
  isDelimited?: boolean;
  delimiter?: string;
  /** The height of the list, in pixels. */
  listHeight?: number;
  /** How many chips are shown; without it, or with 0, all are. The list then only adds. */
  maxChipsDisplayCount?: number;
  /** Whether a button removes all chips. */
  clearButton?: boolean;
  /** Templates inside the control's element come before these. */
  itemTemplate?: OxEntryTemplate;
  headerTemplate?: OxEntryTemplate;
  footerTemplate?: OxEntryTemplate;
  noDataTemplate?: OxEntryTemplate;
  tagTemplate?: OxTagTemplate;
  oxOnRemoveChip?: OxComponentEventHandler;
  oxOnChipClick?: OxComponentEventHandler;
  oxOnMaxChips?: OxComponentEventHandler;
}

/** A value as it is shown. */
interface Chip {
  /** The entry of the value, or the value itself where the list has none. */
  item: unknown;
  text: string;
}

/** Tells that a chip is about to go; who prevents the default keeps it. */
export class OxRemoveChipEvent extends Event {
  constructor(readonly dataItem: unknown) {
    super('removeTag', { cancelable: true });
  }
}

/** A field for several values: each is a chip, added from a list or, where allowed, by typing it. */
@Component({
  selector: 'ox-multi-select',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxChoiceList, OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxMultiSelect)],
  templateUrl: './multi-select.html',
  styleUrl: './multi-select.scss',
  host: { '(click)': "oxEventHandlerConditional('oxOnClick', $event, clickField)" },
})
export class OxMultiSelect extends OxChoiceComponent<OxMultiSelectModel> implements OnDestroy {
  @Input() @ModelField() autoClose?: boolean;
  @Input() @ModelField() allowCustom?: boolean;
  @Input() @ModelField() isDelimited?: boolean;
  @Input() @ModelField() delimiter?: string;
  @Input() @ModelField() listHeight?: number;
  @Input() @ModelField() maxChipsDisplayCount?: number;
  @Input() @ModelField() clearButton?: boolean;
  /** Whether chips can only be looked at and removed: there is no input, and no list. */
  @Input() isChipsOnly = false;

  @Output() readonly oxOnRemoveChip = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnChipClick = new EventEmitter<OxComponentEventArgs>();
  /** Tells, with each new value, whether there are more chips than may be shown. */
  @Output() readonly oxOnMaxChips = new EventEmitter<OxComponentEventArgs>();

  @ContentChild('noDataTemplate') private projectedNoDataTemplate?: OxEntryTemplate;
  @ContentChild(OxMultiSelectTagTemplate) private projectedTagTemplate?: OxMultiSelectTagTemplate;
  @ViewChild('nothing') private nothing?: OxEntryTemplate;
  @ViewChild('oxComponentFocusElement') private input?: ElementRef<HTMLInputElement>;

  protected readonly popupClass = 'ox-multi-select-popup';
  protected readonly texts = multiSelectStrings;
  protected readonly format = oxFormat;
  /** The chips that are shown. */
  protected chips: readonly Chip[] = [];
  /** What stands in the input and is no chip yet. */
  typedText = '';
  /** The typed text, when it may become a chip and is no entry of the list. */
  protected ownText = '';
  private readonly features = inject(OxFeatureDetectionService);

  override getDefaultModel(): Partial<OxMultiSelectModel> {
    return {
      objectName: 'OxMultiSelect',
      configKey: 'ox-multi-select',
      filterable: false,
      autoClose: false,
      allowCustom: false,
      isDelimited: true,
      delimiter: OxMultiValueDelimiter.Tilde,
      listHeight: 150,
    };
  }

  override ngOnDestroy(): void {
    this.onFieldLeft();
    // Closing the list must not add what is still left in the input.
    this.typedText = '';
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'maxChipsDisplayCount') {
      this.showValue();
    }
    if (key === 'value' || key === 'maxChipsDisplayCount') {
      // The page is being drawn, which is no time to change it.
      void Promise.resolve().then(() => this.reportMaxChips());
    }
  }

  private reportMaxChips(): void {
    const { maxChipsDisplayCount: count } = this.objectModel;
    if (count && !this.ngDestroyCompleted) {
      this.oxEventHandler('oxOnMaxChips', this.values.length > count);
    }
  }

  // The values

  /** The values by now, also those that still wait for their turn. */
  private get values(): readonly unknown[] {
    const value = this.newestValue;
    return Array.isArray(value) ? value : [];
  }

  protected override showValue(): void {
    if (this.typedText) {
      // Chips come and go beside a text that is still being typed.
      this.beginEntry();
    }
    const { entries, maxChipsDisplayCount, values } = this;
    this.chips = values.slice(0, maxChipsDisplayCount || undefined).map((value) => {
      const item = entries.all[entries.indexOf(value)] ?? value;
      return { item, text: entries.textOf(item) };
    });
    this.findOwnText();
  }

  override readonly isChosen = (entry: unknown): boolean => this.indexOfValue(entry) >= 0;

  private indexOfValue(entry: unknown): number {
    return this.values.findIndex((value) => this.entries.isSame(value, entry));
  }

  private takeValues(values: unknown[]): void {
    this.value = values;
    this.oxEventHandler('oxOnValueChange', values, 'valueChange');
  }

  private add(entry: unknown): void {
    this.clearText();
    if (!this.isChosen(entry)) {
      const value = this.valuePrimitive ? this.entries.keyOf(entry) : entry;
      this.takeValues([...this.values, value]);
    } else {
      this.entry = undefined;
    }
    if (this.autoClose) {
      this.closePopup();
    }
  }

  /** Adds the entry, or takes a chosen one back. */
  protected override choose(entry: unknown): void {
    const index = this.indexOfValue(entry);
    if (index >= 0 && !this.maxChipsDisplayCount) {
      this.remove(index);
    } else {
      this.add(entry);
    }
  }

  /** Removes a value, unless somebody wants to keep it. */
  protected remove(index: number): void {
    const value = this.values[index];
    const item = this.entries.all[this.entries.indexOf(value)] ?? value;
    const removing = new OxRemoveChipEvent(item);
    this.oxEventHandler('oxOnRemoveChip', removing);
    // Whoever was told may have changed the values.
    const place = this.values.indexOf(value);
    if (!removing.defaultPrevented && place >= 0) {
      this.takeValues(this.values.filter((_value, other) => other !== place));
    }
  }

  protected clear(): void {
    this.clearText();
    this.takeValues([]);
    this.setFocus();
  }

  // The text

  protected takeTyping(event: Event): void {
    this.beginEntry();
    this.typedText = (event.target as HTMLInputElement).value;
    this.findOwnText();
    this.openPopup();
    // What the arrows reached before doesn't belong to the new text.
    this.options?.activate(-1);
    if (this.filterable) {
      this.setFilter(this.typedText);
      this.options?.scrollTo(0);
    } else {
      this.options?.scrollTo(Math.max(0, this.entries.indexOfStart(this.typedText)));
    }
  }

  private findOwnText(): void {
    const text = this.allowCustom ? this.typedText.trim() : '';
    this.ownText = text && this.entries.isUnknown(text) ? text : '';
  }

  /** Adds the entry of exactly the typed text, else, where that is allowed, the text itself. */
  protected takeText(): void {
    const text = this.typedText.trim();
    const entry = text ? this.entries.findByText(text) : undefined;
    const added = entry ?? this.ownText;
    if (added) {
      this.add(added);
    }
  }

  override takeTyped(): void {
    if (this.entry) {
      this.takeText();
    }
  }

  protected override onFieldLeft(): void {
    // Without a column the text is left to the owner.
    if (this.column) {
      this.takeTyped();
    }
  }

  override dropTyped(): void {
    this.clearText();
    super.dropTyped();
  }

  private clearText(): void {
    this.typedText = '';
    this.ownText = '';
    this.endFilter();
  }

  // The list

  protected override openPopup(): void {
    if (!this.isChipsOnly) {
      this.askToOpen();
    }
  }

  /** Keeps the classes that the owner gave. */
  override setPopupSettings(): void {
    const { popupSettings } = this.objectModel;
    const classes = new Set([...(popupSettings?.popupClass?.split(' ') ?? []), this.popupClass]);
    this.objectModel.popupSettings = { ...popupSettings, popupClass: [...classes].join(' ') };
  }

  /** The keyboard stands on no entry before the arrows have led to one. */
  protected override startIndex(): number {
    return -1;
  }

  protected override onPopupClosed(): void {
    // The keyboard there has no Enter that would add the text.
    if (this.allowCustom && this.features.isHybridAppIos) {
      this.takeText();
    }
  }

  // The templates

  @Input()
  override get itemTemplate(): OxEntryTemplate | undefined {
    return super.itemTemplate ?? this.objectModel.itemTemplate;
  }

  override set itemTemplate(template: OxEntryTemplate | undefined) {
    this.objectModel.itemTemplate = template;
  }

  @Input()
  override get headerTemplate(): OxEntryTemplate | undefined {
    return super.headerTemplate ?? this.objectModel.headerTemplate;
  }

  override set headerTemplate(template: OxEntryTemplate | undefined) {
    this.objectModel.headerTemplate = template;
  }

  @Input()
  override get footerTemplate(): OxEntryTemplate | undefined {
    return super.footerTemplate ?? this.objectModel.footerTemplate;
  }

  override set footerTemplate(template: OxEntryTemplate | undefined) {
    this.objectModel.footerTemplate = template;
  }

  @Input()
  get noDataTemplate(): OxEntryTemplate | undefined {
    // An own text is offered in place of entries.
    return this.ownText
      ? this.nothing
      : (this.projectedNoDataTemplate ?? this.objectModel.noDataTemplate);
  }

  set noDataTemplate(template: OxEntryTemplate | undefined) {
    this.objectModel.noDataTemplate = template;
  }

  @Input()
  get tagTemplate(): OxTagTemplate | undefined {
    return this.projectedTagTemplate?.template ?? this.objectModel.tagTemplate;
  }

  set tagTemplate(template: OxTagTemplate | undefined) {
    this.objectModel.tagTemplate = template;
  }

  // Mouse and keys

  protected clickField(event: Event): void {
    const target = event.target as Element;
    if (!target.closest('.ox-multi-select-field') || target.closest('.ox-chip-remove')) {
      return;
    }
    if (target.tagName === 'SPAN' && !target.childElementCount) {
      this.oxEventHandler('oxOnChipClick', event);
      return;
    }
    this.input?.nativeElement.focus();
    this.openPopup();
    this.oxEventHandler('oxOnClick', event);
  }

  protected useKey(event: KeyboardEvent): void {
    if (event.isComposing || this.inactive()) {
      return;
    }
    if (this.useKeyInText(event) || this.useKeyInList(event)) {
      event.preventDefault();
    }
    this.onKeyDown(event);
  }

  private useKeyInText({ key, repeat }: KeyboardEvent): boolean {
    const { selectionEnd } = this.input!.nativeElement;
    const leadsToChips = key === 'ArrowLeft' || (key === 'Backspace' && !repeat);
    return leadsToChips && selectionEnd === 0 && this.focusChip(this.chips.length - 1);
  }

  private useKeyInList({ key, repeat }: KeyboardEvent): boolean {
    const list = this.options;
    if (key === 'Enter') {
      const entry = this.entries.all[list?.activeIndex ?? -1];
      if (entry === undefined) {
        const hasText = !!this.typedText;
        this.takeText();
        return hasText;
      }
      if (!repeat) {
        this.choose(entry);
      }
      return true;
    }
    // These two move within the text.
    if (key === 'Home' || key === 'End') {
      return false;
    }
    if (!list) {
      const isOpening = key === 'ArrowDown' || key === 'ArrowUp' || key === 'F4';
      if (isOpening) {
        this.openPopup();
      }
      return isOpening;
    }
    const match = this.filterable ? -1 : this.entries.indexOfStart(this.typedText);
    if (key === 'ArrowDown' && list.activeIndex < 0 && match >= 0) {
      list.activate(match);
      return true;
    }
    return list.moveByKey(key);
  }

  protected useKeyOnChip(event: KeyboardEvent, index: number): void {
    switch (event.key) {
      case 'ArrowLeft':
        this.focusChip(index - 1);
        break;
      case 'ArrowRight':
        this.focusChipOrInput(index + 1);
        break;
      case 'Backspace':
      case 'Delete':
      case 'Enter':
      case ' ':
        if (!event.repeat) {
          this.removeByKey(index);
        }
        break;
      default:
        return;
    }
    event.preventDefault();
  }

  /** The focus goes on to the next chip, which takes the place of the removed one. */
  private removeByKey(index: number): void {
    if (index === this.chips.length - 1) {
      this.focusChipOrInput(this.isChipsOnly ? index - 1 : index + 1);
    }
    this.remove(index);
  }

  private focusChipOrInput(index: number): void {
    if (!this.focusChip(index)) {
      this.input?.nativeElement.focus();
    }
  }

  private focusChip(index: number): boolean {
    const buttons =
      this.elementReference.nativeElement.querySelectorAll<HTMLElement>('.ox-chip-remove');
    buttons[index]?.focus();
    return index in buttons;
  }

  // The binding

  /** Chips need no list to be shown. */
  protected override vValidateSetValue(): boolean {
    return true;
  }

  protected override valueFromColumn(value: unknown): unknown {
    if (!this.isDelimited) {
      return value;
    }
    const values = splitValues(value, this.delimiter!);
    return values.length ? values : undefined;
  }

  protected override vGetValueForBinding(value: unknown): unknown {
    return this.isDelimited && Array.isArray(value) ? joinValues(value, this.delimiter!) : value;
  }
}
