/*
 * Sets up three chip inputs whose validation functions each answer in another form: the accepted
 * texts, chip objects, or pairs of values. The functions get the entered texts and return a
 * promise, so the component has to wait for the answer. All of them write to columns of "record",
 * which isn't created here.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import type {
  OxSearchChip,
  OxSearchChipSelectionModel,
} from '@platform/extras/search-chips/search-chip-model';
import { OxSearchChipSelection } from '@platform/extras/search-chips/search-chip-selection';

/**
 * Two customers share a name and differ by their chipId, "1" and "2".
 */
const customers = ['Smith', 'Smith', 'Jones'].map((chipDisplayText, index) => ({
  chipId: `${index + 1}`,
  chipDisplayText,
}));

/** Orders by number, of which a slow server knows those of three digits, and customers. */
@Component({
  selector: 'app-test-search-chips',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxSearchChipSelection],
  template: `
    <ox-search-chip-selection [model]="numbers" />
    <ox-search-chip-selection [model]="customers" />
    <ox-search-chip-selection [model]="suppliers" />
  `,
  styles: `
    :host {
      display: grid;
      gap: 16px;
    }
  `,
})
export class TestSearchChips {
  protected readonly numbers: OxSearchChipSelectionModel = {
    oxBinding: 'record.numbers',
    emptyLabelText: 'No orders',
    singularLabelText: 'order',
    pluralLabelText: 'orders',
    errorMessage: 'There is no such order.',
    // After half a second "123" is returned, while "12" and "1234" are left out of the answer.
    onChipValidation: async (entries) => {
      await new Promise((resolve) => setTimeout(resolve, 500));
      return entries.filter((entry) => /^\d{3}$/.test(entry));
    },
  };
  protected readonly customers: OxSearchChipSelectionModel = {
    oxBinding: 'record.customers',
    mode: OxChipSelectionMode.Dual,
    data: customers,
    emptyLabelText: 'No customers',
    singularLabelText: 'customer',
    pluralLabelText: 'customers',
    // One text may lead to several chips: "Smith" gives two, "Jones" one and an unknown name none.
    // The comparison is exact, so "smith" finds nothing.
    onChipValidation: async (entries) =>
      entries.flatMap((entry): OxSearchChip[] =>
        customers.filter(({ chipDisplayText }) => chipDisplayText === entry),
      ),
  };
  protected readonly suppliers: OxSearchChipSelectionModel = {
    multiFieldBindings: [
      { oxBinding: 'record.ids', displayValue: true },
      { oxBinding: 'record.names', displayValue: true },
    ],
    maxChipsDisplayCount: 2,
    emptyLabelText: 'No suppliers',
    singularLabelText: 'supplier',
    pluralLabelText: 'suppliers',
    // Each entry gives two values, as there are two bindings: "Acme" becomes "4" and "Acme". No
    // entry is turned down.
    onChipValidation: async (entries) => entries.map((entry) => [String(entry.length), entry]),
  };
}
