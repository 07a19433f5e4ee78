/*
 * A panel that freezes documents under an existing freeze or under one that it creates first. The
 * list of freezes is loaded at the start and decides which of the two is preselected. Creating and
 * freezing are two requests in a row, and the state set between them turns a repeated Save into a
 * plain freeze with the one just made.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { Utilities } from '@client/data/conversions/utilities';
import { AdminService } from '@client/data/lookups/lookup-services';
import type { SlimInbox } from '@client/data/records/shared-records';
import { RecordsDialog } from './records-dialog';

/** Places a freeze on documents: one that there is, or a new one. */
@Component({
  selector: 'app-freeze',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxDropdown, OxRadioButton, OxTextBox],
  templateUrl: './freeze-dialog.html',
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class FreezeDialog extends RecordsDialog implements OnInit {
  protected override readonly commands = { Save: () => this.save() };
  protected readonly kinds = [
    { value: 'existing', label: this.strings.existingFreeze },
    { value: 'new', label: this.strings.createNewFreeze },
  ];
  protected freezes: SlimInbox[] = [];
  protected freezeId?: string;
  /**
   * True until the list has arrived, so the panel never starts on an existing freeze without an
   * id.
   */
  protected isNew = true;
  protected name = '';
  protected reason = '';
  protected nameError = '';
  protected reasonError = '';
  private readonly adminService = inject(AdminService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'FreezeDialog', configKey: 'app-freeze' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.adminService.getSlimFreezes().subscribe((freezes = []) => {
      const nameOf = ({ Name }: SlimInbox) => Name ?? '';
      // The sorting makes a copy, so the loaded array stays as it was. A freeze without a name
      // counts as an empty text and comes first.
      this.freezes = freezes.toSorted((one, other) => nameOf(one).localeCompare(nameOf(other)));
      this.freezeId = this.freezes[0]?.Id;
      // With no freeze to choose from, only a new one makes sense; otherwise the first by name is
      // preselected.
      this.isNew = !this.freezeId;
    });
  }

  protected get message(): string {
    return Utilities.FormatString(this.strings.setFreezeForDocs, this.documents.length);
  }

  private save(): void {
    if (!this.isNew) {
      this.closeAndRun(this.records.freeze(this.documents, this.freezeId!));
      return;
    }
    const name = this.name.trim();
    const reason = this.reason.trim();
    // Both messages are set before the test below, so two empty fields show two messages at once,
    // and a corrected field loses its old one. Blanks alone count as empty.
    this.nameError = name ? '' : this.strings.nameEmptyWarning;
    this.reasonError = reason ? '' : this.strings.reasonEmptyWarning;
    if (name && reason) {
      this.run(this.freezeAnew(name, reason));
    }
  }

  /** What is typed stays until the documents are frozen; another try makes no second freeze. */
  private freezeAnew(name: string, reason: string): Observable<unknown> {
    return this.records.createFreeze(name, reason).pipe(
      switchMap((freeze) => {
        // A new array instead of a push, with the new freeze at the end, outside the sorted order.
        this.freezes = [...this.freezes, freeze];
        this.freezeId = freeze.Id;
        // This is set before the freezing starts. If that fails, the next Save takes the branch
        // for existing freezes and uses the id stored above.
        this.isNew = false;
        return this.records.freeze(this.documents, freeze.Id!);
      }),
    );
  }
}
