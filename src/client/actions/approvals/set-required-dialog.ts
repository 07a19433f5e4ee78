/*
 * Lets the user change the number of approvals that the open document or package needs. The field
 * starts with the number of the entity in the viewer's data model; on OK the input is validated,
 * the dialog closes, and `ApprovalRequestService` is called if the number is a new one. For a
 * package, the label turns italic when its number differs from that of its type.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import type { OxNumericValue } from '@platform/inputs/numeric-box/numeric-box';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { Utilities } from '@client/data/conversions/utilities';
import { Notices } from '@client/data/notices';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import { ApprovalRequestService } from './approval-request-service';

/** Sets how many approvals the open document or package, the model's data, needs. */
@Component({
  selector: 'app-set-required',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxNumericBox],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <ox-numeric-box
            id="approval-settequired"
            modelUpdateOn="change"
            [autoFocus]="focusesField"
            [class.differs]="differs"
            [labelText]="strings.setRequiredText"
            [min]="0"
            [decimals]="0"
            [value]="approvalsRequired"
            (valueChange)="approvalsRequired = $event"
          />
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: '../../shell/dialogs/action-dialog.scss',
  styles: `
    .differs {
      font-style: italic;
    }
  `,
})
export class SetRequiredDialog extends ActionDialog implements OnInit {
  protected override readonly commands = { ok: () => this.save() };
  protected readonly strings = appStrings;
  protected approvalsRequired: OxNumericValue = 0;
  /** Whether a package asks for another number than its type does. */
  protected differs = false;
  private readonly approvalRequests = inject(ApprovalRequestService);
  private readonly notices = inject(Notices);

  /**
   * A required view query throws when read before the view exists, so it is read in `save` and not
   * in `ngOnInit`.
   */
  private readonly numericBox = viewChild.required(OxNumericBox);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'SetRequiredDialog',
      configKey: 'app-set-required',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // An entity without a number is shown as 0, and `save` compares against the same default.
    this.approvalsRequired = this.data.getEntity().ApprovalsRequired ?? 0;
    // The second question is asked of packages only; for a document `differs` stays false.
    this.differs = this.data.isPackageGetPackage() && this.data.doesApprovalsRequiredDiffer();
  }

  protected override get keepsMenu(): boolean {
    return true;
  }

  private get data(): ViewerDataModel {
    return this.model.data as ViewerDataModel;
  }

  private save(): void {
    // A truthy result of `validate` means that the input is not valid: the user is told so and the
    // dialog stays open.
    if (this.numericBox().validate()) {
      const { invalidValue, setRequiredText } = this.strings;
      this.notices.refuse(Utilities.FormatString(invalidValue, setRequiredText));
      return;
    }
    this.close();
    const count = Number(this.approvalsRequired);
    // Pressing OK on an unchanged number only closes the dialog. With 2 stored, 2 sends nothing
    // and 3 calls the service; with nothing stored, 0 sends nothing either.
    if (count !== (this.data.getEntity().ApprovalsRequired ?? 0)) {
      this.approvalRequests.changeRequired(this.data, count);
    }
  }
}
