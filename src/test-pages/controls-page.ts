/*
 * Binds one control of nearly every input kind to the data view named order and prints the current
 * record as JSON, so that each edit can be seen in the data. The controls have no handlers for
 * their values; bindings carry them to the record and back. A row rule and a getter both look at
 * the state column to decide whether a reason can, and must, be given. A button makes the second
 * record current.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxDateTimePicker } from '@platform/inputs/date-time-picker/date-time-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import { OxTextArea } from '@platform/inputs/text-area/text-area';

/** A form whose controls are bound to the columns of two records. */
@Component({
  selector: 'app-test-controls-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    OxButton,
    OxCheckBox,
    OxComboBox,
    OxDatePicker,
    OxDateTimePicker,
    OxDropdown,
    OxNumericBox,
    OxRadioButton,
    OxSearchBox,
    OxSwitch,
    OxTextArea,
    OxTextBox,
  ],
  template: `
    <ox-text-box labelText="Number" oxbinding="order.number" [enableSearch]="true" />
    <ox-text-box labelText="Reason" oxbinding="order.reason" [errorText]="missingReason" />
    <ox-dropdown
      labelText="State"
      oxbinding="order.state"
      textField="name"
      valueField="id"
      [data]="states"
    />
    <ox-combo-box labelText="City" oxbinding="order.city" [clearButton]="true" [data]="cities" />
    <ox-numeric-box
      labelText="Price"
      oxbinding="order.price"
      [min]="0"
      [max]="2000"
      [step]="0.5"
      [spinners]="true"
    />
    <ox-text-area labelText="Notes" oxbinding="order.notes" [rows]="2" />
    <ox-date-picker labelText="Due" oxbinding="order.due" />
    <ox-date-time-picker labelText="Received" oxbinding="order.received" />
    <ox-check-box labelText="Paid" oxbinding="order.paid" />
    <ox-switch labelText="Urgent" oxbinding="order.urgent" />
    <ox-radio-button labelText="Kind" oxbinding="order.kind" [data]="kinds" />
    <ox-search-box />
    <ox-button labelText="Next order" (oxOnClick)="orders.row = 1" />
    <output id="order">{{ order }}</output>
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
      max-width: 480px;
      padding: 8px;
      /* The record must not widen the column under the pointer. */
      overflow-wrap: anywhere;
    }
  `,
})
export class TestControlsPage {
  /**
   * The position is the id that the record stores: Open is 0, Waiting 1 and Closed 2. Reordering
   * the names would change the meaning of stored states, of the rule and of missingReason.
   */
  protected readonly states = ['Open', 'Waiting', 'Closed'].map((name, id) => ({ id, name }));
  protected readonly cities =
    'Athens Bergen Cork Delft Essen Faro Ghent Hull Izmir Jena Kiel Lyon Malmo Nice Oslo Rome'.split(
      ' ',
    );
  /**
   * Label and value are the same text, so the record holds 'Goods' or 'Service' itself.
   */
  protected readonly kinds = ['Goods', 'Service'].map((label) => ({ label, value: label }));
  /**
   * The second record leaves out several columns that the first one has, so code that reads a row
   * must cope with values that were not given.
   */
  protected readonly orders = inject(OxDataViewModelService).add('order', [
    {
      number: 17,
      reason: null,
      state: 0,
      city: 'Oslo',
      due: '2026-05-01T00:00:00',
      received: '2026-04-01T10:20:30',
      paid: false,
      urgent: false,
      kind: 'Goods',
      price: 1234.5,
      notes: '',
    },
    { number: 18, state: 1, city: 'Rome', kind: 'Service' },
  ]);

  constructor() {
    const { rule, readOnlyAction } = OxRowRuleFactory;
    // Keeps reason read-only in every state but 2. With the first record, at state 0, it is
    // locked; choosing Closed opens it.
    this.orders.rules.set(rule('state <> 2', [readOnlyAction(['reason'])]));
  }

  protected get missingReason(): string {
    // With no current row the empty object leaves state undefined, and no error is shown.
    const { state, reason } = this.orders.curDataRow ?? {};
    // The same 2 as in the rule above, so the message is given only while the field can be filled
    // in. Null, undefined and empty text all count as missing.
    return state === 2 && !reason ? 'Say why the order is closed' : '';
  }

  /** The present record, as its columns hold it. */
  protected get order(): string {
    return JSON.stringify(this.orders.curDataRow);
  }
}
