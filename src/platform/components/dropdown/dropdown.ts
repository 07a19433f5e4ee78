import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  ElementRef,
  Input,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { OxEvents } from '@platform/core/events';
import { isTouchScreen } from '@platform/core/utils/window';
import { OxTypedWord, entryByKey, findEntryByStart } from '@platform/kit/list/list-navigation';
import type { OxListShape } from '@platform/kit/list/list-navigation';
import { ModelField } from '../base/model-field';
import { provideValueAccessor } from '../base/value-accessor';
import { OxChoiceComponent } from '../choice/choice-component';
import { OxChoiceList } from '../choice/choice-list';
import type { OxChoiceModel, OxEntryTemplate } from '../choice/choice-model';
import { OxFieldFrame } from '../field-frame/field-frame';
import { OxFieldInput } from '../field-frame/field-input';

export interface OxDropdownModel extends OxChoiceModel {
  /** The pause, in milliseconds, after which typing on the list begins a new word. */
  delay?: number;
  /** Whether typing on the list finds entries in any case. */
  ignoreCase?: boolean;
  valueTemplateRef?: OxEntryTemplate;
  /** Whether clicks on the field are no news to anybody else. */
  keepDropDownOpen?: boolean;
}

/** A field that opens a list to choose one entry from. */
@Component({
  selector: 'ox-dropdown',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxChoiceList, OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxDropdown)],
  templateUrl: './dropdown.html',
  styleUrl: './dropdown.scss',
})
export class OxDropdown
  extends OxChoiceComponent<OxDropdownModel>
  implements AfterViewInit, OnDestroy
{
  @Input() @ModelField() delay?: number;
  @Input() @ModelField() ignoreCase?: boolean;
  @Input() @ModelField() defaultItem?: unknown;
  @Input() @ModelField() valueTemplateRef?: OxEntryTemplate;

  @ContentChild('valueTemplate') private projectedValueTemplate?: OxEntryTemplate;
  @ViewChild('oxComponentFocusElement') private field?: ElementRef<HTMLElement>;

  protected readonly popupClass = 'ox-dropdown-popup';
  private readonly typedWord = new OxTypedWord();
  private isFiltering = false;
  /** Whether the field was left before the list had come that a typed word is to choose from. */
  private isListAwaited = false;
  private readonly moveInGrid = (event: KeyboardEvent) => this.handleKeydownEventsInGrid(event);

  override getDefaultModel(): Partial<OxDropdownModel> {
    return {
      objectName: 'OxDropdown',
      configKey: 'ox-dropdown',
      labelText: '',
      valuePrimitive: true,
      filterable: false,
      delay: 1000,
      ignoreCase: true,
      popupSettings: { popupClass: 'ox-dropdown-popup' },
      header: true,
      enableContextMenu: true,
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    if (this.objectModel.isEmbeddedOnGrid) {
      this.field?.nativeElement.addEventListener('keydown', this.moveInGrid, true);
    }
  }

  override ngOnDestroy(): void {
    this.field?.nativeElement.removeEventListener('keydown', this.moveInGrid, true);
    super.ngOnDestroy();
  }

  /** Opens the closed list and closes the open one, or does what it is told. */
  dropDownToggle(open = !this.isOpen): void {
    if (open) {
      this.openPopup();
    } else {
      this.closePopup();
    }
  }

  /** Takes the choice back. */
  dropDownReset(): void {
    this.choose(this.defaultItem);
  }

  protected get valueTemplate(): OxEntryTemplate | undefined {
    return this.valueTemplateRef ?? this.projectedValueTemplate;
  }

  protected get shownText(): string {
    return this.entries.textOf(this.shownEntry ?? this.defaultItem);
  }

  // Opening

  protected clickField(event: Event): void {
    // Not every browser gives a clicked button the focus.
    this.field?.nativeElement.focus();
    this.dropDownToggle();
    if (this.objectModel.keepDropDownOpen) {
      event.stopPropagation();
    } else {
      this.oxEventHandler('oxOnClick', event);
    }
  }

  protected override openPopup(event?: unknown): void {
    this.forgetAwaited();
    super.openPopup(event);
    // On a phone the keyboard would cover the list before anybody wants to filter it. Who presses a key
    // has another one.
    if (this.isOpen && this.filterable && (event instanceof KeyboardEvent || !isTouchScreen())) {
      this.popup.element?.querySelector('input')?.focus();
    }
  }

  protected override onPopupClosed(): void {
    if (!this.isListAwaited) {
      this.endFilter();
    }
  }

  /** Takes the first match also of a word that was typed before the list had come. */
  override refresh(): void {
    super.refresh();
    if (this.isListAwaited && this.objectModel.data) {
      // The list arrives while the page is being drawn, which is no time to change other controls.
      void Promise.resolve().then(() => this.takeAwaited());
    }
  }

  private takeAwaited(): void {
    const index = this.startIndex();
    if (this.isListAwaited && index >= 0 && !this.inactive() && !this.ngDestroyCompleted) {
      this.chooseAt(index);
    }
    this.forgetAwaited();
  }

  private forgetAwaited(): void {
    if (this.isListAwaited) {
      this.isListAwaited = false;
      this.endFilter();
    }
  }

  protected changeFilter(event: Event): void {
    this.setFilter((event.target as HTMLInputElement).value);
  }

  protected override setFilter(text: string): void {
    this.isFiltering = !!text;
    super.setFilter(text);
  }

  /** The first match of a filter, so that Enter takes it; no choice stands above it. */
  protected override startIndex(): number {
    const { all, isDisabled } = this.entries;
    return this.isFiltering
      ? all.findIndex((entry, index) => entry !== this.defaultItem && !isDisabled(entry, index))
      : super.startIndex();
  }

  // Keys

  protected useKey(event: KeyboardEvent): void {
    if (this.inactive() || event.ctrlKey || event.metaKey) {
      return;
    }
    if (this.filterable && isLetter(event)) {
      // It goes to the filter, which has the focus before the browser types it.
      this.openPopup(event);
      return;
    }
    if (this.isOpen ? this.useKeyInList(event) : this.useKeyOnField(event)) {
      event.preventDefault();
    }
  }

  private useKeyOnField(event: KeyboardEvent): boolean {
    const { key, altKey } = event;
    if (this.isPress(key) || key === 'F4' || (altKey && key === 'ArrowDown')) {
      this.openPopup(event);
      return true;
    }
    const index = entryByKey(key, this.chosenIndex, this.shape) ?? this.findTyped(key);
    if (index >= 0) {
      this.chooseAt(index);
    }
    return index >= 0;
  }

  private useKeyInList(event: KeyboardEvent): boolean {
    const { key, altKey } = event;
    const list = this.options;
    const isInFilter = event.target instanceof HTMLInputElement;
    if (key === 'Tab') {
      this.chooseActive();
      this.isListAwaited = this.isFiltering && !this.objectModel.data;
      // Also without a match: the focus moves on from the field.
      this.closePopup();
      return false;
    }
    if (this.isPress(key) && !(isInFilter && key === ' ')) {
      this.chooseActive();
      return true;
    }
    if (altKey && key === 'ArrowUp') {
      this.closePopup();
      return true;
    }
    if (isInFilter && (key === 'Home' || key === 'End')) {
      return false;
    }
    const index = isInFilter ? -1 : this.findTyped(key);
    if (index >= 0) {
      list?.activate(index);
    }
    return index >= 0 || !!list?.moveByKey(key);
  }

  /** Whether the key presses the field or entry; a space may belong to the word that is being typed. */
  private isPress(key: string): boolean {
    return key === 'Enter' || (key === ' ' && !this.typedWord.isUnfinished(this.wordDelay));
  }

  private get wordDelay(): number {
    return this.delay ?? 1000;
  }

  private chooseActive(): void {
    const index = this.options?.activeIndex ?? -1;
    if (index >= 0 && index < this.entries.all.length) {
      this.chooseAt(index);
    } else if (!this.isFiltering) {
      this.closePopup();
    }
  }

  private get shape(): OxListShape {
    const { all, isDisabled } = this.entries;
    return {
      count: all.length,
      pageSize: 10,
      isDisabled: (index) => isDisabled(all[index], index),
    };
  }

  /** The entry that begins with what was typed on the list lately; -1 when the key is no letter. */
  private findTyped(key: string): number {
    if (key.length !== 1 || this.filterable) {
      return -1;
    }
    const word = this.typedWord.add(key, this.wordDelay);
    const text = this.typedWord.isRepeatedLetter ? key : word;
    const current = this.isOpen ? this.options?.activeIndex : this.chosenIndex;
    // One letter leads to the next entry that begins with it, more of them may mean the same entry.
    const start = (current ?? -1) + (text.length === 1 ? 1 : 0);
    const { all, textOf } = this.entries;
    const textAt = (index: number) => textOf(all[index]);
    return findEntryByStart(text, start, this.shape, textAt, this.ignoreCase !== false);
  }

  /** In a grid's cell the arrow keys leave the closed list alone and move to another row. */
  handleKeydownEventsInGrid(event: KeyboardEvent): void {
    const isDown = event.key === 'ArrowDown';
    if (this.isOpen || (!isDown && event.key !== 'ArrowUp')) {
      return;
    }
    event.stopImmediatePropagation();
    event.preventDefault();
    const cell = this.elementReference.nativeElement.closest('td');
    const gridId = cell?.closest('ox-grid')?.getAttribute('ox-object-id');
    const grid = this.oxComponentShared.oxObjectManagerSvc.findComponentByObjectId(gridId);
    if (grid?.objectName === 'OxGrid') {
      this.oxComponentShared.oxEvents.broadcast(
        isDown ? OxEvents.OxGridMoveNextRow : OxEvents.OxGridMovePrevRow,
        { event, gridModelId: grid.objectId },
      );
    }
  }
}

/** Whether the key types something; a space alone presses what has the focus. */
function isLetter({ key, altKey }: KeyboardEvent): boolean {
  return key.length === 1 && key !== ' ' && !altKey;
}
