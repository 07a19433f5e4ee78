/*
 * Picks a viewer by the query of the address: a non-empty "signed" gives the signature view,
 * anything else the native page. Both take the same type and name from the query, next to fixed
 * ids.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { OxView } from '@platform/views/view/view';
import { ESignatureView } from '@client/viewer/native/e-signature-view';
import { NativePage } from '@client/viewer/native/native-page';

/** A file, signed or not, whose type and name the address tells. */
@Component({
  selector: 'app-test-native-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ESignatureView, NativePage, OxView],
  template: `
    <ox-view [model]="{ title: 'File' }">
      <div style="height: 80vh">
        @if (query.signed) {
          <app-e-signature-view envelopeId="e" [mimeType]="query.type" [fileName]="query.name" />
        } @else {
          <app-native-page
            documentId="d"
            versionId="v"
            contentItemId="c"
            [mimeType]="query.type"
            [fileName]="query.name"
          />
        }
      </div>
    </ox-view>
  `,
})
export class TestNativePage {
  /**
   * The snapshot is read once, when the component is created, so a later change of the query
   * doesn't reach this instance. The cast checks nothing at run time: "signed=false" is a
   * non-empty text and counts as signed.
   */
  protected readonly query = inject(ActivatedRoute).snapshot.queryParams as {
    name: string;
    type?: string;
    signed?: string;
  };
}
