import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { appStrings } from '@client/strings/app-strings';
import { ESignatureViewModel } from './e-signature-view-model';
import { FileView } from './file-view';

/** The signed copy in an e-signature envelope, with a toolbar for page, zoom and rotation. */
@Component({
  selector: 'app-e-signature-view',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [FileView],
  templateUrl: './e-signature-view.html',
  styleUrls: ['../../shell/controls/step-button.scss', './e-signature-view.scss'],
})
export class ESignatureView {
  readonly envelopeId = input.required<string>();
  /** The type of the unsigned file, for an answer without one. */
  readonly mimeType = input<string>();
  /** The name under which the file is saved. */
  readonly fileName = input('');

  protected readonly strings = appStrings;
  protected readonly model = new ESignatureViewModel();
  private readonly files = inject(FileEndpoint);

  protected readonly getESignatureUrl = () => this.files.signedContent(this.envelopeId());
}
