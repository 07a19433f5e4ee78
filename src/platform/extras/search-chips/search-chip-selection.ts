/*
 * Turns text that is typed, pasted or handed to an automatic search into chips, and lets users
 * remove, copy and list them. Text goes from the box through validateAndAddChips to the owner's
 * check, whose answer leads to takeAccepted or refuse. As answers come later, the text and the row
 * are noted before asking, and chips go to that row even if another is shown by then. Chips of
 * several fields are kept by the chip select, with a copy here for the label and the slide-out;
 * other chips are handled through the base class.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { NEVER, catchError, defer, take, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxChipSelect } from '@platform/extras/chip-select/chip-select';
import { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import type {
  OxChipFields,
  OxMultiFieldChip,
} from '@platform/extras/chip-select/multi-field-columns';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import type { OxRemoveChipEvent } from '@platform/components/multi-select/multi-select';
import { joinValues } from '@platform/components/multi-select/multi-value-text';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxChipsComponent } from './chips-component';
import { entriesOf, textOfFields, textOfRecords, textOfTexts } from './chips-text';
import { EntryText } from './entry-text';
import type { OxSearchChip, OxSearchChipSelectionModel, OxSelectedChip } from './search-chip-model';
import { searchChipStrings } from './search-chip-strings';
import { SelectedChipsPanel } from './selected-chips-panel';

/**
 * Values that the user types, pastes or looks up. Those that the owner's check accepts become chips beside
 * the box. What doesn't fit there is listed in a slide-out.
 */
@Component({
  selector: 'ox-search-chip-selection',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxChipSelect, OxTextBox],
  providers: [provideValueAccessor(() => OxSearchChipSelection)],
  templateUrl: './search-chip-selection.html',
  styleUrl: './search-chip-selection.scss',
})
export class OxSearchChipSelection extends OxChipsComponent implements AfterViewInit, OnDestroy {
  @Input() @ModelField() showViewMoreOnResize?: boolean;
  @Input() @ModelField() singularLabelText?: string;
  @Input() @ModelField() pluralLabelText?: string;
  @Input() @ModelField() emptyLabelText?: string;
  @Input() @ModelField() errorMessage?: string;
  @Input() @ModelField() chipId?: string;
  @Input() @ModelField() chipDisplayText?: string;

  @Output() readonly oxOnSearchBarClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnRemoveChip = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnChipClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnPopupOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnViewMorePanelChipClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnViewMorePanelRemoveChip = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnViewMorePanelClearAllButtonClick =
    new EventEmitter<OxComponentEventArgs>();

  @ViewChild('textBoxComponent') protected override nativeControl?: OxTextBox;
  @ViewChild('chipSelectComponent') chipSelectComponent?: OxChipSelect;

  protected readonly strings = searchChipStrings;
  /**
   * Pasting must stay the first item, since openContextMenu disables it by its index.
   */
  readonly contextMenu: OxContextMenuItem[] = [
    {
      id: 'PasteNew',
      text: searchChipStrings.pasteNew,
      icon: 'mdi mdi-content-paste',
      // Nothing is read before the subscription, as pasteNew only describes the work.
      onAction: () => this.pasteNew().subscribe(),
    },
    {
      id: 'copyAll',
      text: searchChipStrings.copyAll,
      icon: 'mdi mdi-content-copy',
      onAction: () => this.copyChips().subscribe(),
    },
  ];
  protected readonly text = new EntryText();
  /** Whether the text in the box was refused. */
  invalidChipData = false;
  /** Whether the chips take more than one line. */
  private isOverflowing = false;
  /** The owner's message, while another one stands in its place. */
  private ownMessage?: { text?: string };
  /**
   * Has to be created while the control is constructed, because it injects services itself.
   */
  private readonly panel = new SelectedChipsPanel();
  private readonly toasts = inject(OX_TOAST_PORT);

  override getDefaultModel(): Partial<OxSearchChipSelectionModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSearchChipSelection',
      configKey: 'ox-search-chip-selection',
      showViewMoreOnResize: true,
      singularLabelText: 'Selected',
      pluralLabelText: 'Selected',
      emptyLabelText: 'None Selected',
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.text.box.oxOnHelpClick = this.objectModel.oxOnHelpClick;
  }

  override ngOnDestroy(): void {
    // Closes the slide-out and takes its handler back, which would otherwise outlive the control.
    this.panel.destroy();
    super.ngOnDestroy();
  }

  /**
   * Clearing the text also voids removals that were prepared before, so a check that ends later
   * can't cut what is typed for the next record.
   */
  protected override leaveRecord(): void {
    this.panel.close();
    this.text.clear();
    this.invalidChipData = false;
  }

  // What the template shows

  protected get idField(): string | undefined {
    // A field name given by the owner wins. Without one, records use the name from OxSearchChip,
    // and plain texts have no field.
    return this.chipId || (this.isDual ? 'chipId' : undefined);
  }

  protected get textField(): string | undefined {
    return this.chipDisplayText || (this.isDual ? 'chipDisplayText' : undefined);
  }

  /** Tells how many chips there are. */
  protected get chipsLabel(): string {
    const { length } = this.chips!;
    const { emptyLabelText, pluralLabelText, singularLabelText } = this;
    // No chips give the empty label alone, one chip the singular label after its number, more the
    // plural one.
    return length
      ? `${length} ${this.getString(length === 1 ? singularLabelText : pluralLabelText)}`
      : this.getString(emptyLabelText);
  }

  /** Whether there are chips that can't be seen. */
  get viewMoreButton(): boolean {
    const { length } = this.chips!;
    const isOverflowing = !!this.showViewMoreOnResize && this.isOverflowing;
    // A maximum that is missing or 0 is replaced by the length itself, so the comparison is false.
    // With 5 chips and a maximum of 3, 5 > 3 shows the button.
    return length > 0 && (isOverflowing || length > (this.maxChipsDisplayCount || length));
  }

  protected override showChips(): void {
    super.showChips();
    this.onChipResize();
  }

  /** Measures the chips once they are drawn. */
  private onChipResize(): void {
    // The timeout lets the new chips get into the page first; measured at once, the old ones would
    // count.
    setTimeout(() => this.chipSelectComponent?.winsizeChanged());
  }

  protected onWindowResize({ event }: OxComponentEventArgs): void {
    // The event itself is the answer whether the chips overflow.
    this.isOverflowing = event;
  }

  // Typed and pasted entries

  /** The text in the box. */
  get searchString(): string {
    // Gives pasted lines with their line ends as long as the box still shows them unchanged,
    // otherwise what the box holds.
    return this.text.value;
  }

  set searchString(text: string) {
    this.text.value = text;
  }

  protected onKeyDownEnterHandler(event: Event): void {
    // During composition, as with Japanese input, Enter only confirms the characters and must not
    // send the text off.
    if (!(event as KeyboardEvent).isComposing) {
      this.checkText();
    }
  }

  /**
   * Text that is still in the box, even one refused before, is checked when the user leaves it.
   */
  protected onBlurHandler(args: OxComponentEventArgs): void {
    this.checkText();
    this.onBlur();
    this.raiseAgain(args);
  }

  private checkText(): void {
    if (this.searchString && !this.inactive()) {
      this.validateAndAddChips();
    }
  }

  protected clearMarkOfEmptyText(): void {
    // Can only take the mark away: a refused text keeps it until the box is empty, and an unmarked
    // box stays unmarked.
    this.invalidChipData &&= !!this.searchString;
  }

  /** A box of one line would lose the ends of pasted lines. */
  protected takePaste(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text/plain') ?? '';
    // A single entry is left to the browser, which inserts it at the caret. Two or more replace
    // the whole content of the box and are checked at once.
    if (entriesOf(text).length > 1 && !this.inactive()) {
      event.preventDefault();
      this.searchString = text;
      this.validateAndAddChips();
    }
  }

  /** Has the entries in the box checked, and adds those that are accepted. */
  validateAndAddChips(): void {
    // Must come first: refuse shows errorMessage, which may still hold a notice about the
    // clipboard.
    this.restoreMessage();
    const { onAutoSearch, onChipValidation } = this.objectModel;
    const { searchString } = this;
    const entries = entriesOf(searchString);
    // Notes the present text now. When called later, it removes just that beginning, and nothing
    // if text was taken away in between.
    const removeText = this.text.prepareRemoval();
    const dataRow = this.column?.row;
    // Text of nothing but blanks and line ends has no entries and isn't sent to the check.
    if (entries.length && onChipValidation) {
      // The second callback answers a failed check only; an error thrown while chips are added
      // doesn't reach it and so isn't reported as invalid entries.
      onChipValidation(entries).then(
        (accepted) => {
          if (accepted?.length) {
            removeText();
            this.takeAccepted(entries, accepted, dataRow);
          } else {
            this.refuse(entries, dataRow);
          }
        },
        () => {
          removeText();
          this.reportInvalid(entries);
        },
      );
    }
    if (onAutoSearch) {
      const answer = onAutoSearch(searchString.trim(), this.objectModel);
      // The box is emptied without waiting for the answer. If a check runs for the same text too,
      // its own removal then finds nothing to do.
      removeText();
      this.subs.sink = answer.pipe(take(1)).subscribe((isTaken) => {
        // The mark belongs to the box, which may serve another record by now.
        if (this.isRowShown(dataRow)) {
          this.invalidChipData = !isTaken;
          this.onChipResize();
        }
      });
    }
  }

  private takeAccepted(
    entries: readonly string[],
    accepted: readonly unknown[],
    dataRow: OxDataRow | undefined,
  ): void {
    // Both ways get the row that was noted before the check, not the one shown now.
    if (this.hasSeveralFields) {
      this.chipSelectComponent?.addChips(accepted as OxChipFields[], dataRow);
      this.onChipResize();
    } else {
      this.addChips(accepted as OxSelectedChip[], dataRow);
    }
    if (this.isRowShown(dataRow)) {
      this.invalidChipData = false;
    }
    // The check may have put entries into another form.
    const hasRefused = entries.length !== accepted.length;
    // Compared by number: B, D and x with B and D accepted leave x to be named, while b accepted
    // as B is no refusal. Records can't be compared with typed texts, hence the limit to single
    // mode.
    if (hasRefused && this.mode === OxChipSelectionMode.Single && !this.hasSeveralFields) {
      this.reportInvalid(entries.filter((entry) => !accepted.includes(entry)));
    }
  }

  /**
   * Reached when the answer is missing or empty. The text stays in the box to be corrected, and
   * the notice appears even if the user has moved on, but without a mark on the other record.
   */
  private refuse(entries: readonly string[], dataRow: OxDataRow | undefined): void {
    if (this.isRowShown(dataRow)) {
      this.invalidChipData = true;
    }
    if (this.errorMessage) {
      this.showToastMessage(this.getString(this.errorMessage));
    } else {
      this.reportInvalid(entries);
    }
  }

  private reportInvalid(entries: readonly string[]): void {
    // Entries may be fewer than expected: B typed twice and accepted once counts as a difference,
    // yet leaves nothing to name.
    if (entries.length) {
      this.showToastMessage(`${this.strings.invalidValuesError}[${entries.join(',')}]`);
    }
  }

  /** Shows a notice that stays until the user taps it. */
  showToastMessage(message: string): void {
    const toastConfig = {
      autoDismiss: false,
      generalTemplate: false,
      disableTimeOut: true,
      tapToDismiss: true,
    };
    this.toasts.show({ message, toastType: OxToastType.Info, toastConfig });
  }

  // Chips of several fields, which the chip select keeps

  addChip(fields: OxChipFields): void {
    this.chipSelectComponent?.addChip(fields);
    this.onChipResize();
  }

  removeChip({ chipId }: OxSearchChip): void {
    // For chips of several fields the id is the joined text of the fields, as
    // onValueSetFromBindingChipSelect builds it.
    this.chipSelectComponent?.removeChip(chipId);
  }

  /**
   * Makes records of the chip select's chips, so that the label, the button and the slide-out can
   * treat them like others. With a slash as delimiter, the fields 13, Kim and z become the id
   * 13/Kim/z; the text is joined by the display delimiter.
   */
  protected onValueSetFromBindingChipSelect({ event }: OxComponentEventArgs): void {
    const { fieldDelimiter, fieldDisplayDelimiter } = this;
    const chips = ((event ?? []) as OxMultiFieldChip[]).map(({ value }) => ({
      chipId: joinValues(value, fieldDelimiter!),
      chipDisplayText: joinValues(value, fieldDisplayDelimiter!),
    }));
    // The page may be being drawn, which is no time to change it.
    void Promise.resolve().then(() => {
      this.chips = chips;
      this.onChipResize();
    });
  }

  // What users do to the chips

  protected raiseAgain(args: OxComponentEventArgs): void {
    this.oxEventHandler(args.eventId, args);
  }

  /**
   * Chips of several fields aren't taken out here, as the chip select keeps them. The owner hears
   * of the removal first and gets the later callback after the current event is done. Nothing here
   * reads an answer of the earlier callback, so it can't hold the removal back.
   */
  protected onRemoveChip({ event: { event } }: OxComponentEventArgs): void {
    const { dataItem } = event as OxRemoveChipEvent;
    this.callBack('oxOnBeforeRemoveChip');
    if (!this.hasSeveralFields) {
      this.resetModelChips(dataItem as OxSelectedChip);
    }
    this.onChipResize();
    this.oxEventHandler('oxOnRemoveChip', dataItem);
    setTimeout(() => this.callBack('oxOnAfterRemoveChip'));
  }

  private callBack(eventId: 'oxOnBeforeRemoveChip' | 'oxOnAfterRemoveChip'): void {
    // These two callbacks get the whole model, not the chip.
    if (this.objectModel[eventId]) {
      this.oxEventHandler(eventId, this.objectModel);
    }
  }

  clearChips(): void {
    // Empties the array in place and doesn't call updateChips; clearInPanel does that afterwards
    // for chips of one field.
    this.chips!.length = 0;
    if (this.hasSeveralFields) {
      this.chipSelectComponent?.clearChips();
    }
  }

  /** Opens the slide-out with all chips. */
  toggleSlidingPanel(): void {
    if (this.hasSeveralFields) {
      // The copies of these chips are records with just these two fields, so the panel needs this
      // mode and these names to read them. The control keeps the settings afterwards.
      this.mode = OxChipSelectionMode.Dual;
      this.chipId = 'chipId';
      this.chipDisplayText = 'chipDisplayText';
    }
    // The panel gets a list of its own; changes come back through the handlers below.
    this.panel.open({
      title: this.strings.selectedChips,
      chips: [...this.chips!],
      mode: this.mode,
      chipId: this.idField,
      chipDisplayText: this.textField,
      isFixed: this.disabled,
      oxOnRemoveChip: ({ event }) => this.removeInPanel(event),
      oxOnChipClick: ({ event }) => this.oxEventHandler('oxOnViewMorePanelChipClick', event),
      oxOnClearAll: ({ event }) => this.clearInPanel(event),
    });
  }

  /**
   * Unlike in onRemoveChip, the later callback comes at once, before the event of the panel.
   */
  private removeInPanel(chip: OxSelectedChip): void {
    this.callBack('oxOnBeforeRemoveChip');
    if (this.hasSeveralFields) {
      this.removeChip(chip as OxSearchChip);
    } else {
      this.resetModelChips(chip);
    }
    this.callBack('oxOnAfterRemoveChip');
    this.oxEventHandler('oxOnViewMorePanelRemoveChip', chip);
  }

  private clearInPanel(event: unknown): void {
    this.clearChips();
    if (!this.hasSeveralFields) {
      this.updateChips();
    }
    this.oxEventHandler('oxOnViewMorePanelClearAllButtonClick', event);
  }

  /** Lets the owner open a search of its own. */
  protected oxSearchIconClick({ event }: OxComponentEventArgs): void {
    this.setAsCurrentOnModelService();
    this.oxEventHandler('oxOnSearchBarClick', event);
  }

  // The clipboard

  protected openContextMenu(args: OxComponentEventArgs): void {
    this.contextMenu[0].disabled = this.inactive();
    this.raiseAgain(args);
  }

  /** The chips as lines for a spreadsheet. */
  getDataForCopying(): string {
    if (this.hasSeveralFields) {
      // Taken from the chip select, since the copies in chips hold the fields joined and could not
      // fill separate columns.
      const chips = (this.chipSelectComponent?.value ?? []) as OxMultiFieldChip[];
      return textOfFields(chips, this.multiFieldBindings!);
    }
    // Without a binding there is no column name, and the lines go without a heading.
    const column = this.getParsedBinding()?.column;
    return this.isDual
      ? textOfRecords(this.chips as OxSearchChip[], column)
      : textOfTexts(this.chips as string[], column);
  }

  copyChips(): Observable<void> {
    // Deferred, so that each subscription copies the chips of that moment and even an error thrown
    // on access to the clipboard ends in catchError.
    return defer(() => navigator.clipboard.writeText(this.getDataForCopying())).pipe(
      catchError((error: Error) => this.refuseClipboard(error.message)),
    );
  }

  /** Takes each line of the clipboard as an entry. */
  pasteNew(): Observable<string> {
    // Replaces the text in the box and has it checked at once. Subscribers get the content, or
    // nothing at all if reading fails.
    return defer(() => navigator.clipboard.readText()).pipe(
      tap((content) => {
        this.searchString = content;
        this.validateAndAddChips();
      }),
      catchError(() => this.refuseClipboard(this.strings.clipboardAccessError)),
    );
  }

  private refuseClipboard(reason: string): Observable<never> {
    // A second refusal in a row must not take the first notice for the owner's message. The
    // wrapping object marks a message as set aside even when it is undefined.
    this.ownMessage ??= { text: this.errorMessage };
    this.errorMessage = reason;
    this.showToastMessage(reason);
    // Neither a value nor an error nor an end reaches the caller, as the user has been told
    // already.
    return NEVER;
  }

  private restoreMessage(): void {
    if (this.ownMessage) {
      this.errorMessage = this.ownMessage.text;
      this.ownMessage = undefined;
    }
  }
}
