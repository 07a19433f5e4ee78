/*
 * Starts from the remembered options, fits them to the content that the opener put into the model,
 * and hands both to the service when the user saves. One options object serves throughout: what is
 * corrected on init is also what is sent and remembered.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { ExportType } from '@client/data/enums/document-enums';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import type { ChosenContent } from './chosen-content';
import { CopyForm } from './copy-form';
import { chooseExportType } from './copy-options';
import { SaveCopyService } from './save-copy-service';

/** Lets the user choose in which form the content in the model's data is saved. */
@Component({
  selector: 'app-save-copy',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [CopyForm, OxBaseSlidingPanelComponent, OxCheckBox],
  templateUrl: './save-copy-dialog.html',
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class SaveCopyDialog extends ActionDialog implements OnInit {
  protected override readonly commands = { Save: () => this.save() };
  protected readonly strings = appStrings;
  private readonly copies = inject(SaveCopyService);
  /**
   * Needs `copies`, which therefore has to stay declared above: field initializers run from top to
   * bottom.
   */
  protected readonly options = this.copies.readOptions();

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'SaveCopyDialog', configKey: 'app-save-copy' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { hasSignedCopy, isSingle } = this.chosen;
    // Remembered options may ask for the signed form, although nothing chosen this time has a
    // signed copy.
    if (!hasSignedCopy && this.options.ExportType === ExportType.Signature) {
      chooseExportType(this.options, ExportType.Native);
    }
    // A page range remembered from one document, say 2-3, would pick unrelated pages out of each
    // of several.
    if (!isSingle) {
      this.options.PageSelection = '';
    }
  }

  protected get chosen(): ChosenContent {
    return this.model.data as ChosenContent;
  }

  private save(): void {
    // The options are remembered without waiting for how the save ends, so a failed download
    // doesn't lose them.
    this.run(this.copies.save(this.chosen, this.options));
    this.copies.keepOptions(this.options);
  }
}
