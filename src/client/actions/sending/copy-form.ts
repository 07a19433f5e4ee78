import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { ExportType } from '@client/data/enums/document-enums';
import type { RememberedSendOptions } from '@client/data/records/send-records';
import { appStrings } from '@client/strings/app-strings';
import { chooseExportType, drawsPages } from './copy-options';

/** Asks in which form documents leave the server. It changes the options in place. */
@Component({
  selector: 'app-copy-form',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCheckBox, OxRadioButton, OxTextBox],
  templateUrl: './copy-form.html',
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class CopyForm implements OnInit {
  readonly options = input.required<RememberedSendOptions>();
  /** What the ids of the fields begin with. */
  readonly name = input.required<string>();
  /** Names the forms to choose from. */
  readonly label = input.required<string>();
  readonly hasSignedCopy = input(true);
  /** Whether single pages can be chosen. */
  readonly hasPages = input(true);

  protected readonly strings = appStrings;
  protected exportTypes: { value: ExportType; label: string; disabled?: boolean }[] = [];

  ngOnInit(): void {
    const { docFormatNative, docFormatPDF, docFormatSignature, docFormatTIFF } = appStrings;
    this.exportTypes = [
      { value: ExportType.Native, label: docFormatNative },
      { value: ExportType.PDF, label: docFormatPDF },
      { value: ExportType.Signature, label: docFormatSignature, disabled: !this.hasSignedCopy() },
      { value: ExportType.TIFF, label: docFormatTIFF },
    ];
  }

  /** Whether nothing can be said about the pages. */
  protected get isAsItIs(): boolean {
    return !drawsPages(this.options());
  }

  protected choose(type: ExportType): void {
    chooseExportType(this.options(), type);
  }
}
