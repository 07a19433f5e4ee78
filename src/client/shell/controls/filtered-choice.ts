import { Directive, EventEmitter, Input, Output } from '@angular/core';
import type { OnChanges, OnInit, SimpleChanges } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxChoiceModel } from '@platform/components/choice/choice-model';
import { filterByText } from '@platform/kit/list/list-navigation';

/** What the client's combo box and drop-down share: they find entries by any part of their text. */
@Directive()
export abstract class FilteredChoice implements OnChanges, OnInit {
  /** The chosen value. */
  @Input() selectedItem?: unknown;
  @Input() data?: readonly unknown[];
  /** The platform control's own model; a list and field names in it take the place of the inputs. */
  @Input() model?: OxChoiceModel;
  /** The field of an item that is shown. */
  @Input() textField?: string;
  /** The field of an item that is the value. */
  @Input() valueField?: string;
  @Input() filterable = true;
  @Input() labelText = '';
  /** Whether the value is the item's value field; otherwise it is the whole item. */
  @Input() valuePrimitive = true;
  @Input() disabled = false;

  /** The control's notice of a chosen item; it holds none when the box was cleared. */
  @Output() readonly selectionChanged = new EventEmitter<OxComponentEventArgs>();
  /** The new value; nothing when the box was cleared. */
  @Output() readonly valueChanged = new EventEmitter<unknown>();
  /** Every new value that is one. */
  @Output() readonly modelChanged = new EventEmitter<unknown>();

  protected shownData?: readonly unknown[];
  private unfilteredData?: readonly unknown[];

  ngOnChanges({ data }: SimpleChanges): void {
    if (data) {
      this.onDataUpdated(this.data);
    }
  }

  ngOnInit(): void {
    if (this.model) {
      this.textField = this.model.textField ?? this.textField;
      this.valueField = this.model.valueField ?? this.valueField;
      this.onDataUpdated(this.model.data ?? this.data);
    }
  }

  /** Takes a new list; a list that comes through the input is taken by itself. */
  onDataUpdated(data: readonly unknown[] | undefined): void {
    this.unfilteredData = data;
    this.shownData = data;
  }

  protected filter(text: string): void {
    if (this.filterable && this.unfilteredData) {
      this.shownData = filterByText(this.unfilteredData, text, (item) => this.textOf(item));
    }
  }

  protected announceSelection(args: OxComponentEventArgs): void {
    this.selectedItem = args.model['value'];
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
