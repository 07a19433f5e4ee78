/*
 * Hands the file view the name and type of a captured file and a function that makes its address;
 * fetching and showing are left to that view.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { FileView } from './file-view';

/** A file of a document as it was captured. */
@Component({
  selector: 'app-native-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [FileView],
  template: `<app-file-view
    [getAddress]="getNativeUrl"
    [fileName]="fileName()"
    [mimeType]="mimeType()"
  />`,
})
export class NativePage {
  readonly documentId = input.required<string>();
  readonly versionId = input.required<string>();
  readonly contentItemId = input.required<string>();
  readonly mimeType = input<string>();
  /** The name under which the file is saved. */
  readonly fileName = input('');

  private readonly files = inject(FileEndpoint);

  /**
   * An arrow function, since the file view calls it without this object. It reads the ids at each
   * call, so a new try uses the current ones.
   */
  protected readonly getNativeUrl = () =>
    this.files.nativeContent(this.documentId(), this.versionId(), this.contentItemId());
}
