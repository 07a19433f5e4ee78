import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxAddressFormat } from '@platform/components/address-format/address-format';
import { OxButton } from '@platform/components/button/button';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxView } from '@platform/views/view/view';
import { TestSearchChips } from './search-chips';

/** Controls for longer values, all bound to the columns of two records. */
@Component({
  selector: 'app-test-editors-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxAddressFormat, OxButton, OxView, TestSearchChips],
  template: `
    <ox-view [model]="{ title: 'Editors' }">
      <p><ox-button labelText="Other record" (oxOnClick)="records.row = 1 - records.row" /></p>
      <app-test-search-chips />
      <section>
        <ox-address-format
          aria-label="Address"
          oxbinding="record.address"
          [availableActions]="addressParts"
        />
      </section>
      <output id="records">{{ stored }}</output>
    </ox-view>
  `,
  styles: `
    section {
      margin-block: 24px;
    }

    output {
      font-family: monospace;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
  `,
})
export class TestEditorsPage {
  protected readonly records = inject(OxDataViewModelService).add('record', [
    {
      numbers: '101~102',
      customers: '2~7',
      ids: '10~11',
      names: 'Smith~Jones',
      address: 'street~zip`city',
    },
    { numbers: '', customers: '1', ids: '', names: '', address: '' },
  ]);

  protected readonly addressParts = ['Street', 'Zip', 'City', 'Country'].map((text) => ({
    id: text.toLowerCase(),
    text,
  }));

  protected get stored(): string {
    return JSON.stringify(this.records.data, undefined, 1);
  }
}
