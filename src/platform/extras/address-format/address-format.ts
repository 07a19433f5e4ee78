import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxMultiValueDelimiter, OxOrientation } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxDropListGroup } from '@platform/kit/list/drop-list';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import { joinValues, splitValues } from '@platform/components/multi-select/multi-value-text';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import type { OxNavLinkModel } from '@platform/components/nav-link/nav-link';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';
import { selectionListStrings } from '@platform/components/selection-list/selection-list-strings';
import { addressFormatStrings } from './address-format-strings';

export interface OxAddressLine {
  /** The parts in their order. */
  items: OxSelectionListItem[];
}

export interface OxAddressFormatModel extends OxValueModel<string | string[]> {
  /** The parts that stand in no line. */
  availableActions?: OxSelectionListItem[];
  horizontalList?: OxAddressLine[];
  /** Parts the lines in the value. */
  delimiter?: string;
  /** Parts the ids within a line. */
  fieldDelimiter?: string;
  fieldDisplayDelimiter?: string;
  /** Whether a value of the column becomes a list with the texts of the lines. */
  isDelimited?: boolean;
  /** The most parts that a line holds. */
  maxItemsHorizontal?: number;
  valuePrimitive?: boolean;
}

/**
 * The layout of an address: the user drags its parts into lines. The value names them line by line. It
 * changes the caller's own lists.
 */
@Component({
  selector: 'ox-address-format',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxDropListGroup, OxNavLink, OxSelectionList],
  providers: [provideValueAccessor(() => OxAddressFormat)],
  templateUrl: './address-format.html',
  styleUrl: './address-format.scss',
})
export class OxAddressFormat extends OxValueComponent<OxAddressFormatModel> implements OnInit {
  @Input() @ModelField() availableActions?: OxSelectionListItem[];
  @Input() @ModelField() horizontalList?: OxAddressLine[];
  @Input() @ModelField() delimiter?: string;
  @Input() @ModelField() fieldDelimiter?: string;
  @Input() @ModelField() fieldDisplayDelimiter?: string;
  @Input() @ModelField() isDelimited?: boolean;
  @Input() @ModelField() maxItemsHorizontal?: number;
  @Input() @ModelField() valuePrimitive?: boolean;

  @ViewChild(OxDropListGroup) private dropLists?: OxDropListGroup;

  protected readonly orientation = OxOrientation.Horizontal;
  protected readonly strings = addressFormatStrings;
  protected readonly deleteText = selectionListStrings.delete;
  protected readonly newLineLink: OxNavLinkModel = {
    text: addressFormatStrings.newLine,
    iconClass: '',
    oxOnClick: ({ event }: OxComponentEventArgs) => {
      event.preventDefault();
      this.newLine();
    },
  };
  /** The record whose address is shown. */
  private shownRow?: OxDataRow;

  override getDefaultModel(): Partial<OxAddressFormatModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxAddressFormat',
      configKey: 'ox-address-address',
      horizontalList: [],
      delimiter: OxMultiValueDelimiter.Tilde,
      fieldDelimiter: OxMultiValueDelimiter.Quote,
      fieldDisplayDelimiter: OxMultiValueDelimiter.Space,
      isDelimited: false,
      maxItemsHorizontal: 4,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.configureItems();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'availableActions' || key === 'horizontalList') {
      this.configureItems();
      this.showValue();
    }
  }

  /** Makes all parts such that they can be dragged, but not selected. */
  configureItems(): void {
    const parts = [...this.lines.flatMap(({ items }) => items), ...this.parts];
    const state = { selected: true, checkMarkHidden: true, toggleDisabled: true };
    parts.forEach((part) => Object.assign(part, state));
  }

  private get parts(): OxSelectionListItem[] {
    return (this.availableActions ??= []);
  }

  private get lines(): OxAddressLine[] {
    return (this.horizontalList ??= []);
  }

  // What the user does

  /** Takes the new order over after a drag. Its record may have left the screen or been locked. */
  drop(): void {
    const dataRow = this.shownRow ?? this.column?.row;
    const isLocked = this.isLockedByRule && this.isRowShown(dataRow);
    if (!isLocked) {
      this.entry = this.createEntry(dataRow);
      this.value = this.textOfLines();
    }
    this.column?.giveValue(undefined, isLocked);
  }

  private textOfLines(): string {
    return joinValues(
      this.lines.map(({ items }) =>
        joinValues(
          items.map(({ id }) => id),
          this.fieldDelimiter!,
        ),
      ),
      this.delimiter!,
    );
  }

  newLine(): void {
    if (this.inactive()) {
      return;
    }
    const { segments } = this;
    this.lines.push({ items: [] });
    if (segments.length) {
      const missing = Array<string>(this.lines.length - segments.length).fill('');
      this.value = joinValues([...segments, ...missing], this.delimiter!);
    }
  }

  /** Deletes a line; its parts can be used again. */
  deleteLine(line: OxAddressLine): void {
    const index = this.lines.indexOf(line);
    this.lines.splice(index, 1);
    this.deleteLineValue(index);
    this.addItemstoAvailableActions(line);
  }

  private deleteLineValue(index: number): void {
    const { segments } = this;
    if (index < segments.length) {
      this.value = joinValues(segments.toSpliced(index, 1), this.delimiter!);
    }
  }

  private addItemstoAvailableActions({ items }: OxAddressLine): void {
    this.parts.push(...items.splice(0));
  }

  // The value

  /** The texts of the lines. */
  private get segments(): readonly string[] {
    const value = this.newestValue;
    return Array.isArray(value) ? value : splitValues(value, this.delimiter!);
  }

  /** Places the parts that the value names and that stand in no line yet. */
  protected override showValue(): void {
    const { lines, parts } = this;
    this.segments.forEach((segment, index) => {
      const { items } = (lines[index] ??= { items: [] });
      for (const id of splitValues(segment, this.fieldDelimiter!)) {
        const place = parts.findIndex((part) => String(part.id) === id);
        if (place >= 0) {
          items.push(...parts.splice(place, 1));
        }
      }
    });
  }

  protected override vOnRegisterBinding(): void {
    if (this.getOxBinding()) {
      this.valuePrimitive = true;
    }
  }

  override setValue(value: unknown, force?: boolean, bindingEvent?: OxBindingEvent): void {
    // The lists stay as they are during a drag. The drop shows what has come meanwhile.
    if (this.dropLists?.isDragging) {
      return;
    }
    const row = this.column?.row;
    const isOtherRow = row !== this.shownRow;
    this.shownRow = row;
    super.setValue(value, force || isOtherRow, bindingEvent);
  }

  protected override vSetValueFromBinding(value: unknown): void {
    // At the start, an empty column leaves the lines as the owner has filled them.
    if (value || this.initialBindingValueSet) {
      this.lines.forEach((line) => this.addItemstoAvailableActions(line));
    }
    super.vSetValueFromBinding(value);
  }

  protected override valueFromColumn(value: unknown): string | string[] | undefined {
    if (!this.isDelimited) {
      return value as string | undefined;
    }
    const segments = splitValues(value, this.delimiter!);
    return segments.length ? segments : undefined;
  }

  protected override vGetValueForBinding(value: unknown): unknown {
    return Array.isArray(value) ? joinValues(value, this.delimiter!) : value;
  }
}
