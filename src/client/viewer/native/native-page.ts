import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { FileView } from './file-view';

/** A file of a document as it was captured. */
@Component({
  selector: 'app-native-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [FileView],
  template: `<app-file-view
    [getAddress]="getNativeUrl"
    [fileName]="fileName"
    [mimeType]="mimeType"
  />`,
})
export class NativePage {
  @Input({ required: true }) documentId!: string;
  @Input({ required: true }) versionId!: string;
  @Input({ required: true }) contentItemId!: string;
  @Input() mimeType?: string;
  /** The name under which the file is saved. */
  @Input() fileName = '';

  private readonly files = inject(FileEndpoint);

  protected readonly getNativeUrl = () =>
    this.files.nativeContent(this.documentId, this.versionId, this.contentItemId);
}
