/*
 * Gathers editors for longer values on one screen and binds them to a data view named record with
 * two rows, one filled and one mostly empty. The nested code editors use the same view by name,
 * for its columns rule and settings, so the name and those columns are shared ground. A button
 * swaps the rows, and the whole data is printed below, which shows what each editor writes back.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxAddressFormat } from '@platform/extras/address-format/address-format';
import { OxButton } from '@platform/components/button/button';
import { OxMultiViewCalendar } from '@platform/extras/multi-view-calendar/multi-view-calendar';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRichText } from '@platform/extras/rich-text/rich-text';
import { OxView } from '@platform/views/view/view';
import { TestCodeEditors } from './code-editors';
import { TestSearchChips } from './search-chips';

/**
 * Sample content for the rich text editor that mixes inline styles, a table and a link with a
 * script element and an inline click handler.
 */
const letter = `<p style="color: green">Dear <b>Anna</b>,</p>
<table class="prices" border="1"><tr><td>Paper</td><td style="text-align: right">12.50</td></tr></table>
<script>document.title = 'Gone'</script><p onclick="alert()">See <a href="/terms">our terms</a>.</p>`;

/** Controls for longer values, all bound to the columns of two records. */
@Component({
  selector: 'app-test-editors-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    OxAddressFormat,
    OxButton,
    OxMultiViewCalendar,
    OxRichText,
    OxView,
    TestCodeEditors,
    TestSearchChips,
  ],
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
      <section>
        <ox-rich-text labelText="Letter" oxbinding="record.letter" [height]="240" />
      </section>
      <section>
        <ox-rich-text labelText="Note" oxbinding="record.note" [showAllToolbarItems]="false" />
      </section>
      <app-test-code-editors />
      <section>
        <ox-multi-view-calendar
          labelText="Trip"
          oxbinding="record.day"
          oxBindingRangeStart="record.from"
          oxBindingRangeEnd="record.to"
          [enableRangeSelection]="true"
          [weekNumber]="true"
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
  /**
   * Added in a field initialiser, before the template and its nested components are created, so
   * their bindings find the view. The button swaps rows with 1 - row, which gives 1 for 0 and 0
   * for 1 and therefore needs exactly two rows.
   */
  protected readonly records = inject(OxDataViewModelService).add('record', [
    {
      numbers: '101~102',
      customers: '2~7',
      ids: '10~11',
      names: 'Smith~Jones',
      address: 'street~zip`city',
      letter,
      note: '',
      rule: 'order.Total > 100',
      settings: { copies: 2 },
      day: '2026-05-04',
      from: '2026-05-04',
      to: '2026-05-08',
    },
    {
      numbers: '',
      customers: '1',
      ids: '',
      names: '',
      address: '',
      letter: '',
      note: '<b>Paid</b>',
      rule: '',
      settings: null,
      day: null,
      from: '',
      to: '',
    },
  ]);
  /**
   * Ids are the texts in lower case, the form in which the first record's address names its parts;
   * changing them would leave the stored address without matches.
   */
  protected readonly addressParts = ['Street', 'Zip', 'City', 'Country'].map((text) => ({
    id: text.toLowerCase(),
    text,
  }));

  protected get stored(): string {
    // Prints both rows, not just the current one, so a change stays visible after a swap. The
    // indent of one is kept on screen by the pre-wrap style.
    return JSON.stringify(this.records.data, undefined, 1);
  }
}
