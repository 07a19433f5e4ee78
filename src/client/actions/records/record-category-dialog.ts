/*
 * Shows a sliding panel with one combo box of record categories and sends the chosen id for the
 * documents in the model's data. The categories are fetched on init, the combo box reports each
 * choice to the dialog, and the Save command either shows an error at the box or closes the panel
 * and runs the change. The chosen id has three states that must stay apart: undefined blocks
 * saving, an empty text takes documents out of their categories, and any other text is the
 * category to set.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { Utilities } from '@client/data/conversions/utilities';
import { AdminService } from '@client/data/lookups/lookup-services';
import type { SlimInbox } from '@client/data/records/shared-records';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { RecordsDialog } from './records-dialog';

/** Puts documents into a record category, or takes them out of theirs. */
@Component({
  selector: 'app-record-category',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxBaseSlidingPanelComponent],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <app-combo-box
            id="cmbRecordCategory"
            textField="Name"
            valueField="Id"
            [model]="box"
            [labelText]="strings.recordCategory"
            [data]="categories"
            [selectedItem]="categoryId"
            [errorText]="error"
            (valueChanged)="choose($any($event))"
          />
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class RecordCategoryDialog extends RecordsDialog implements OnInit {
  protected override readonly commands = { Save: () => this.save() };
  protected readonly box = { autoFocus: this.focusesField };
  protected categories: SlimInbox[] = [];
  /** Missing until the user has chosen one; empty once they have cleared it. */
  protected categoryId?: string;
  protected error = '';
  private readonly adminService = inject(AdminService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'RecordCategoryDialog',
      configKey: 'app-record-category',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // A null answer becomes an empty list, so the combo box gets an array in any case.
    this.subs.sink = this.adminService
      .getRecordCategories()
      .subscribe((categories) => (this.categories = categories ?? []));
  }

  /**
   * Turns undefined into an empty text, so that a box the user has cleared differs from one never
   * touched. An error from an earlier attempt to save goes away with any choice.
   */
  protected choose(id: string | undefined): void {
    this.categoryId = id ?? '';
    this.error = '';
  }

  private save(): void {
    // The test is for undefined and not for a falsy value, because the empty text is a valid
    // choice. After choose(undefined) the id is '', which passes here and reaches setCategory; a
    // plain truth test would make it impossible to take documents out of a category.
    if (this.categoryId === undefined) {
      const { recordCategory, selectEntity } = this.strings;
      this.error = Utilities.FormatString(selectEntity, recordCategory);
    } else {
      this.closeAndRun(this.records.setCategory(this.documents, this.categoryId));
    }
  }
}
