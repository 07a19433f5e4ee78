import { Directive, Input, input, output } from '@angular/core';
import type { OnChanges, OnInit, SimpleChanges } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxChoiceModel } from '@platform/components/choice/choice-model';
import { filterByText } from '@platform/kit/list/list-navigation';

/** What the client's combo box and drop-down share: they find entries by any part of their text. */
@Directive()
export abstract class FilteredChoice implements OnChanges, OnInit {
  /** The chosen value. */
  @Input() selectedItem?: unknown;
  readonly data = input<readonly unknown[]>();
  /**
   * The platform control's own model. Field names in it take the place of the inputs, and so does a list
   * where the input has none: a control that is gone may have left its own there.
   */
  readonly model = input<OxChoiceModel>();
  /** The field of an item that is shown. */
  @Input() textField?: string;
  /** The field of an item that is the value. */
  @Input() valueField?: string;
  readonly filterable = input(true);
  readonly labelText = input('');
  /** Whether the value is the item's value field; otherwise it is the whole item. */
  readonly valuePrimitive = input(true);
  readonly disabled = input(false);
  /** Why the value is refused. */
  readonly errorText = input<string>();

  /** The control's notice of a chosen item; it holds none when the box was cleared. */
  readonly selectionChanged = output<OxComponentEventArgs>();
  /** The new value; nothing when the box was cleared. */
  readonly valueChanged = output<unknown>();
  /** Every new value that is one. */
  readonly modelChanged = output<unknown>();

  protected shownData?: readonly unknown[];
  private unfilteredData?: readonly unknown[];
  private filterText = '';

  ngOnChanges({ data }: SimpleChanges): void {
    if (data) {
      this.onDataUpdated(this.data());
    }
  }

  ngOnInit(): void {
    const model = this.model();
    if (model) {
      this.textField = model.textField ?? this.textField;
      this.valueField = model.valueField ?? this.valueField;
      this.onDataUpdated(this.data() ?? model.data);
    }
  }

  /** Takes a new list; a list that comes through the input is taken by itself. */
  onDataUpdated(data: readonly unknown[] | undefined): void {
    this.unfilteredData = data;
    this.shownData = data;
    if (this.filterText) {
      // A list may come late, when its user is typing already.
      this.filter(this.filterText);
    }
  }

  protected filter(text: string): void {
    this.filterText = text;
    if (this.filterable() && this.unfilteredData) {
      this.shownData = filterByText(this.unfilteredData, text, (item) => this.textOf(item));
    }
  }

  protected announceSelection(args: OxComponentEventArgs<OxChoiceModel>): void {
    this.selectedItem = args.model.value;
    this.shownData = this.unfilteredData;
    if (isItemOrAbsent(args.event)) {
      this.selectionChanged.emit(args);
    }
  }

  protected announceValue({ event: value }: OxComponentEventArgs): void {
    this.shownData = this.unfilteredData;
    if (isItemOrAbsent(value)) {
      this.valueChanged.emit(value);
    }
  }

  protected takeValue(value: unknown): void {
    this.selectedItem = value;
    if (value) {
      this.modelChanged.emit(value);
    }
  }

  private textOf(item: unknown): string {
    const text = this.textField ? (item as Record<string, unknown>)?.[this.textField] : item;
    return String(text ?? '');
  }
}

function isItemOrAbsent(value: unknown): boolean {
  return Boolean(value) || value === undefined;
}
