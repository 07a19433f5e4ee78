import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { ExportType } from '@client/data/enums/document-enums';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '../action-dialog';
import type { ChosenContent } from './chosen-content';
import { chooseExportType, drawsPages } from './copy-options';
import { SaveCopyService } from './save-copy-service';

/** Lets the user choose in which form the content in the model's data is saved. */
@Component({
  selector: 'app-save-copy',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxCheckBox, OxRadioButton, OxTextBox],
  templateUrl: './save-copy-dialog.html',
  styleUrl: '../action-dialog.scss',
})
export class SaveCopyDialog extends ActionDialog implements OnInit {
  protected override readonly commands = { Save: () => this.save(), Cancel: () => this.close() };
  protected readonly strings = appStrings;
  protected readonly signature = {
    value: ExportType.Signature,
    label: appStrings.docFormatSignature,
    disabled: false,
  };
  protected readonly exportTypes = [
    { value: ExportType.Native, label: appStrings.docFormatNative },
    { value: ExportType.PDF, label: appStrings.docFormatPDF },
    this.signature,
    { value: ExportType.TIFF, label: appStrings.docFormatTIFF },
  ];
  private readonly copies = inject(SaveCopyService);
  protected readonly options = this.copies.readOptions();

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'SaveCopyDialog', configKey: 'app-save-copy' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { hasSignedCopy, isSingle } = this.chosen;
    this.signature.disabled = !hasSignedCopy;
    if (!hasSignedCopy && this.options.ExportType === ExportType.Signature) {
      this.choose(ExportType.Native);
    }
    if (!isSingle) {
      this.options.PageSelection = '';
    }
  }

  protected get chosen(): ChosenContent {
    return this.model.data as ChosenContent;
  }

  /** Whether nothing can be said about the pages. */
  protected get isAsItIs(): boolean {
    return !drawsPages(this.options);
  }

  protected choose(type: ExportType): void {
    chooseExportType(this.options, type);
  }

  private save(): void {
    this.run(this.copies.save(this.chosen, this.options));
    this.copies.keepOptions(this.options);
  }
}
