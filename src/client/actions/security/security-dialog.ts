/*
 * Shows the name of one item, read-only, with a combo box for its security class, and saves the
 * choice through the security service. Two requests start on init, one for the list of classes and
 * one for the item's present security; neither waits for the other. The loaded information is kept
 * whole, because saving sends it back with the class replaced. Until it is there, the combo box is
 * disabled and saving only closes the panel.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { SecurityClassService } from '@client/data/lookups/lookup-services';
import { DocumentService } from '@client/data/proxies/document-service';
import type { SecurityInformation } from '@client/data/proxies/document-service';
import type { SlimInbox } from '@client/data/records/shared-records';
import { resultOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import { SecurityService } from './security-service';

/** Lets the user choose the security class of what has the id in the model's data. */
@Component({
  selector: 'app-modify-security',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxBaseSlidingPanelComponent, OxTextBox],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <ox-text-box
            id="securityVmName"
            [readonly]="true"
            [labelText]="strings.name"
            [value]="information?.Title"
          />
          <app-combo-box
            id="securityClassId"
            textField="Name"
            valueField="Id"
            [labelText]="strings.securityClass"
            [disabled]="!information"
            [data]="classes"
            [selectedItem]="selectedClassId"
            (valueChanged)="selectedClassId = $any($event)"
          />
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class SecurityDialog extends ActionDialog implements OnInit {
  /**
   * Keyed by the id of the save button that the opener of this dialog puts into the model.
   */
  protected override readonly commands = { save: () => this.save() };
  protected readonly strings = appStrings;
  protected classes: SlimInbox[] = [];
  /**
   * Missing until the server has answered, and still missing if the answer holds no result. The
   * template disables the choice of a class in both cases.
   */
  protected information?: SecurityInformation;
  /**
   * Starts as the item's present class and follows the combo box from then on. Undefined here
   * means that saving takes the class off.
   */
  protected selectedClassId?: string;
  private readonly documentService = inject(DocumentService);
  private readonly loading = new ServerQuestion();
  private readonly securityClasses = inject(SecurityClassService);
  private readonly securityService = inject(SecurityService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'SecurityDialog',
      configKey: 'app-modify-security',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // The classes may come before or after the item's information. Each answer fills its own
    // fields, so the order makes no difference.
    this.subs.sink = this.securityClasses
      .getSlimSecurityClasses()
      .subscribe((classes) => (this.classes = classes ?? []));
    // The model's data has to be the bare id of the item as a text; the cast doesn't check that at
    // run time.
    this.loading
      .ask(this.documentService.getSecurityInformation(this.model.data as string))
      .subscribe((answer) => {
        this.information = resultOf(answer);
        // Preselects the present class. Without this, a user who saves without touching the box
        // would send undefined and so remove the class.
        this.selectedClassId = this.information?.SecurityClassId;
      });
  }

  protected override get keepsMenu(): boolean {
    return true;
  }

  /**
   * Sends the class even if it is the one that was loaded; there is no comparison with the old
   * value.
   */
  private save(): void {
    // The service builds its request from the loaded information, so without it there is nothing
    // to send, and the panel just closes.
    if (this.information) {
      this.closeAndRun(this.securityService.change(this.information, this.selectedClassId));
    } else {
      this.close();
    }
  }
}
