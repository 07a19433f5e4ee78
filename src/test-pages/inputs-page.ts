/*
 * Lays out input controls in sections, with starting values and small outputs that reveal what the
 * controls report. Some controls write through two-way bindings into fields of the class, others
 * through event handlers in the template. Suggestions are worked out from the typed text, and a
 * column chooser opens as a sliding panel through the shell service. The sections for chips,
 * buttons and pictures are components of their own and share no state with this class.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { OxSplitter } from '@platform/components/splitter/splitter';
import { OxSplitterPane } from '@platform/components/splitter/splitter-pane';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxAutoCompleteInput } from '@platform/inputs/autocomplete-input/autocomplete-input';
import { OxColorPicker } from '@platform/extras/color-picker/color-picker';
import { OxDateInput } from '@platform/extras/date-input/date-input';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxView } from '@platform/views/view/view';
import { TestBoundChips } from './bound-chips';
import { TestButtons } from './buttons';
import { TestChips } from './chips';
import { TestColumnsPanel } from './columns-panel';
import { TestPictures } from './pictures';

/** What users fill in and arrange. Each group is a section of its own. */
@Component({
  selector: 'app-test-inputs-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    FormsModule,
    OxAutoCompleteInput,
    OxButton,
    OxCheckBox,
    OxColorPicker,
    OxDateInput,
    OxDatePicker,
    OxDropdown,
    OxMultiSelect,
    OxNumericBox,
    OxSplitter,
    OxSplitterPane,
    OxTextArea,
    OxTextBox,
    OxView,
    TestBoundChips,
    TestButtons,
    TestChips,
    TestPictures,
  ],
  template: `
    <ox-view [model]="{ title: 'Inputs' }">
      <section class="fields">
        <ox-text-box labelText="Name" value="Northern Paper" />
        <ox-dropdown labelText="State" [data]="states" [value]="states[0]" />
        <ox-date-picker labelText="Due" />
        <ox-date-input labelText="Received" [spinners]="true" />
        <ox-numeric-box
          labelText="Copies"
          [decimals]="0"
          [min]="1"
          [max]="99"
          [(ngModel)]="copies"
        />
        <ox-color-picker labelText="Colour" value="#1f6f9c" />
        <ox-text-area labelText="Message" noFloatingLabel="on" [rows]="2" />
      </section>

      <section>
        <ox-multi-select
          labelText="Recipients"
          placeholder="Name or address"
          [data]="people"
          [allowCustom]="true"
          [autoClose]="true"
          [listHeight]="250"
          [(ngModel)]="recipients"
        />
        <output id="recipients">{{ recipients.join(';') }}</output>
      </section>

      <section>
        <ox-autocomplete-input
          placeholder="Search help"
          [data]="topics"
          [filterable]="true"
          (filterChange)="findTopics($any($event).event)"
          (oxOnOpen)="topics.length || $event.event.preventDefault()"
          (oxOnValueChange)="topic = $event.event"
        />
        <output id="topic">{{ topic }}</output>
      </section>

      <app-test-chips />
      <app-test-bound-chips />

      <section>
        <ox-check-box labelText="Preview" [(ngModel)]="hasPreview" />
        <div class="panes">
          <ox-splitter orientation="horizontal">
            <ox-splitter-pane min="25%">
              <div class="details">
                <ox-text-box labelText="Title" value="Invoice 2026-00317" />
                <ox-text-box labelText="Supplier" value="Northern Paper" />
              </div>
            </ox-splitter-pane>
            <ox-splitter-pane
              size="55%"
              min="25%"
              [collapsible]="true"
              [hidden]="!hasPreview"
              (oxOnSizeChange)="sizes.push($event.event)"
            >
              <iframe title="Preview" srcdoc="<h1>Invoice</h1><p>Paper, 500 sheets</p>"></iframe>
            </ox-splitter-pane>
          </ox-splitter>
        </div>
        <output id="sizes">{{ sizes.join(' ') }}</output>
      </section>

      <section>
        <ox-button labelText="Choose columns" (oxOnClick)="chooseColumns()" />
      </section>

      <app-test-buttons />
      <app-test-pictures />
    </ox-view>
  `,
  styles: `
    section {
      margin-bottom: 24px;
    }

    .fields {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(160px, 1fr));
      gap: 8px;
    }

    output {
      overflow-wrap: anywhere;
    }

    .panes {
      height: 240px;
      margin-top: 8px;
      border: 1px solid var(--ox-color-border);
      background: var(--ox-color-surface);
    }

    .details {
      padding: 8px;
    }

    iframe {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
})
export class TestInputsPage {
  /**
   * The template picks its starting value by position, so whatever stands first is selected at the
   * start.
   */
  protected readonly states = ['Open', 'Waiting', 'Closed'];
  /**
   * The template negates this for the hidden input of the pane. The pane is not taken out of the
   * splitter by a condition, so it remains one of its children while the preview is off.
   */
  protected hasPreview = true;
  /**
   * Starts at the lower bound of the numeric box, which accepts 1 to 99 without decimals.
   */
  protected copies = 1;
  /**
   * Two of the names begin with "Anna", so typing that much does not settle on one person.
   */
  protected readonly people = ['Anna Keller', 'Annabel Lee', 'Bruno Costa', 'Chloé Martin'];
  /**
   * Replaced or filled by the two-way binding of the multi-select. The output joins the entries
   * with semicolons, so two recipients read as "Anna Keller;Bruno Costa".
   */
  protected recipients: string[] = [];
  /**
   * Doubles as the switch for the suggestion list: while it is empty, the template's open handler
   * calls preventDefault on the event. That is the case at first, before anything has been typed.
   */
  protected topics: string[] = [];
  /**
   * Holds the value last reported by the autocomplete input, apart from the text that is being
   * typed, which goes to findTopics.
   */
  protected topic = '';
  /** The sizes of the preview that were told. */
  protected readonly sizes: string[] = [];
  /**
   * Kept in a field because inject would fail in chooseColumns, which runs on a click and outside
   * the injection context.
   */
  private readonly shellService = inject(OxShellService);

  /**
   * Runs on each filter event of the autocomplete input and assigns a new array rather than
   * changing the old one. Empty text gives no topics at all, where a filter for nothing could
   * offer the full list, and so the list is kept from opening. String serves as the text function,
   * since the entries are strings already and come back unchanged.
   */
  protected findTopics(text: string): void {
    const topics = ['Scan a page', 'Search for documents', 'Send a document'];
    this.topics = text ? filterByText(topics, text, String) : [];
  }

  /**
   * Builds a new model for each opening, so no state carries over from an earlier panel through
   * it.
   */
  protected chooseColumns(): void {
    const model: OxSlidingPanelModel = {
      title: 'Columns',
      width: 360,
      // Refers to the constant that is still being assigned, which works because the handler runs
      // later. The panel is taken away by the same object with which it was shown, so both calls
      // must keep using this one model.
      onCancelHandler: () => this.shellService.popSlidePanel(model),
    };
    // The panel is passed as a class and does not appear in the template, which is why the
    // component's imports do not list it.
    this.shellService.showSlidePanel(TestColumnsPanel, model);
  }
}
