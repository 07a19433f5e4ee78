/*
 * Asks the server which freezes hold the documents in the model's data, lets the user pick one of
 * them, and releases the documents from it. Until the answer comes, the list is undefined, which
 * differs from an empty list: the first means not known yet, the second that nothing holds the
 * documents. Message, dropdown and buttons all follow from that state, but the buttons are set by
 * hand and so have to be updated again after the answer.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { emptyGuid } from '@platform/core/utils/guid';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { Utilities } from '@client/data/conversions/utilities';
import { SlimInbox } from '@client/data/records/shared-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import { RecordsDialog } from './records-dialog';

/** Releases documents from one of their freezes, or from all. */
@Component({
  selector: 'app-unfreeze',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxDropdown],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <p id="unFreezeLabelId" aria-live="polite">{{ message }}</p>
          @if (freezes?.length) {
            <ox-dropdown
              id="selectedFreeze"
              textField="Name"
              valueField="Id"
              [labelText]="strings.name"
              [data]="freezes"
              [value]="freezeId"
              (oxOnValueChange)="freezeId = $event.model.value"
            />
          }
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class UnfreezeDialog extends RecordsDialog implements OnInit {
  /**
   * The id is asserted to be there because the Save button is disabled while it is missing.
   */
  protected override readonly commands = {
    Save: () => this.closeAndRun(this.records.unfreeze(this.documents, this.freezeId!)),
  };
  /** Missing until the server has told them. */
  protected freezes?: SlimInbox[];
  protected freezeId?: string;
  private readonly question = new ServerQuestion();

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'UnfreezeDialog', configKey: 'app-unfreeze' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Sets the buttons for the time before the answer: Close is hidden, and Save is visible but
    // disabled, as no freeze is selected yet.
    this.showButtons();
    this.question.ask(this.records.findFreezes(this.documents)).subscribe((found) => {
      const all = new SlimInbox({ Id: emptyGuid, Name: this.strings.FullUnFreeze });
      // The entry for all freezes is added only where there is a choice. Two freezes give a list
      // of three with that entry first, one freeze gives a list of one, and none leaves it empty.
      const freezes = found.length > 1 ? [all, ...found] : found;
      this.freezes = freezes;
      // Selects the first entry, which is the one for all freezes if there are several. An empty
      // list leaves the id undefined, and Save stays disabled.
      this.freezeId = freezes[0]?.Id;
      this.showButtons();
    });
  }

  protected get message(): string {
    const { notFrozen, unFreezeDocs } = this.strings;
    // While the freezes are unknown, the length is undefined and not 0, so the question with the
    // number of documents is shown rather than the statement that nothing is frozen.
    return this.freezes?.length === 0
      ? notFrozen
      : Utilities.FormatString(unFreezeDocs, this.documents.length);
  }

  /** Documents that nothing holds back leave only the way out. */
  private showButtons(): void {
    const isFree = this.freezes?.length === 0;
    for (const button of this.model.buttons ?? []) {
      // Shows either Close alone or all buttons but Close. With no freeze found, Save gives false
      // !== true and is hidden, while Close gives true !== true and is shown; in the other states
      // it is the reverse.
      button.hidden = (button.id === 'Close') !== isFree;
      button.disabled = button.id === 'Save' && !this.freezeId;
    }
  }
}
