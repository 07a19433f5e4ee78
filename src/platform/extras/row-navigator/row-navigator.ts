import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxDropdownColumn } from '@platform/components/choice/choice-model';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { oxFormat, oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { findPage } from './page-steps';
import { rowNavigatorStrings } from './row-navigator-strings';

export interface OxRowNavigatorModel extends OxValueModel<OxDataRow | number | ''> {
  /** The columns by which rows are listed. Without any the list has their numbers. */
  columns?: string[];
  comboBoxLabel?: string;
  showCountText?: boolean;
}

/**
 * Steps through the rows of a data view. Its value is the view's current row: the record when the model
 * names columns, else the number, from 1.
 */
@Component({
  selector: 'ox-row-navigator',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxComboBox],
  providers: [provideValueAccessor(() => OxRowNavigator)],
  templateUrl: './row-navigator.html',
  styleUrl: './row-navigator.scss',
})
export class OxRowNavigator extends OxValueComponent<OxRowNavigatorModel> {
  @Input() @ModelField() showCountText?: boolean;
  @Input() @ModelField() comboBoxLabel?: string;

  // The value moves the view's current row; no column is read or written.
  override writeValueToBinding = false;
  protected override disableEventQueueOnSetValue = true;
  protected readonly strings = rowNavigatorStrings;
  protected readonly comboBoxModel: OxComboBoxModel = { allowCustom: false, data: [] };
  /** The number of the current row, from 1; 0 without one. */
  private rowId = 0;
  private count = 0;
  private readonly activities = inject(OxGenericActivityService);

  @ViewChild(OxComboBox) private comboBox?: OxComboBox;

  override getDefaultModel(): Partial<OxRowNavigatorModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxRowNavigator',
      configKey: 'ox-row-navigator',
      showCountText: true,
    };
  }

  /** Lets a form that has no value yet take that of the view. */
  protected override get initialBindingValueSet(): boolean {
    return this.rowId > 0;
  }

  /** Whether the screen locks the navigator. A rule that locks a record lets users leave it. */
  private get isLocked(): boolean {
    const { disabled, readonly } = this.model;
    return !!disabled || !!readonly;
  }

  protected get disablePrev(): boolean {
    return this.isLocked || this.rowId <= 1;
  }

  protected get disableNext(): boolean {
    return this.isLocked || this.rowId >= this.count;
  }

  protected get countText(): string {
    return oxFormat(rowNavigatorStrings.countText, rowNavigatorStrings.row, this.rowId, this.count);
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    const { comboBoxLabel, labelText } = this;
    this.comboBoxModel.labelText = comboBoxLabel || labelText;
    this.comboBoxModel.ariaLabel = rowNavigatorStrings.row;
  }

  /** Moves to the row before or after the current one. */
  protected step(distance: 1 | -1): void {
    if (!(distance < 0 ? this.disablePrev : this.disableNext)) {
      this.moveTo(this.rowId - 1 + distance);
    }
  }

  // From the view

  protected override vOnRegisterBinding(): void {
    this.listColumns();
    this.takeRow();
  }

  override bindingEventsHandler(event: OxBindingEvent): void {
    const former = this.rowId;
    super.bindingEventsHandler(event);
    this.takeRow();
    // Whoever chose the page, it may be one to pass over.
    if (event.event === OxBindingEventType.RowChanged && former && this.rowId) {
      this.moveTo(this.rowId - 1, former - 1);
    }
  }

  /** Shows the view's current row, and its rows in the list. */
  private takeRow(): void {
    const view = this.column?.view;
    this.count = view?.count ?? 0;
    this.rowId = (view?.row ?? -1) + 1;
    if (this.isByColumns) {
      this.comboBoxModel.data = view?.data ?? [];
    } else if (this.comboBoxModel.data?.length !== this.count) {
      this.comboBoxModel.data = Array.from({ length: this.count }, (_, index) => index + 1);
    }
    const row = this.isByColumns ? view?.dataRow() : this.rowId;
    this.setValue(view ? row : '');
    // The combo box may still show a row that was refused.
    this.showValue();
  }

  protected override showValue(): void {
    this.comboBox?.setValue(this.value, true);
  }

  private get isByColumns(): boolean {
    return !!this.model.columns?.[0];
  }

  private listColumns(): void {
    const { columns } = this.model;
    if (!this.isByColumns) {
      return;
    }
    const list = columns!.map((field): OxDropdownColumn => ({ field, caption: field }));
    const settings = { valuePrimitive: false, header: true, textField: columns![0], columns: list };
    Object.assign(this.comboBoxModel, settings);
    for (const column of list) {
      this.activities
        .ask<{ caption?: string }[]>(
          'GetExtendedProperty',
          `${this.getParsedBinding()?.view}.${column.field}`,
        )
        .subscribe((records) => (column.caption = records?.[0]?.caption || column.field));
    }
  }

  // To the view

  /** Lets the view move to the row that the user or a form chose. */
  protected override setValueToBinding(): void {
    const { value, count } = this;
    const index = this.isByColumns
      ? (this.column?.view?.data.indexOf(value as OxDataRow) ?? -1)
      : Math.min(Math.trunc(Number(value)), count) - 1;
    this.moveTo(index);
  }

  /** Proposes a row. Whatever comes of it, the current row is shown in the end. */
  private moveTo(index: number, former = this.rowId - 1): void {
    const view = this.column?.view;
    const target = view && index >= 0 ? this.passOver(view, index, former) : -1;
    if (!view || target < 0 || target === view.row) {
      this.takeRow();
    } else {
      view.trySetRow(target).subscribe(() => this.takeRow());
    }
  }

  /** Goes on from pages that need no input. */
  private passOver(view: OxDataView, index: number, former: number): number {
    const isOverPages = !this.isByColumns && oxStrEqCi(view.id, 'PcPage');
    const inputs = isOverPages ? this.dataModel?.view('PcInputs')?.data : undefined;
    return isOverPages ? findPage(view.data, inputs ?? [], index, former) : index;
  }
}
