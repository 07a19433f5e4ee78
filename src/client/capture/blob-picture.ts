import { Directive, Input } from '@angular/core';
import type { OnDestroy } from '@angular/core';

/**
 * Shows a picture that is held in memory. Browsers don't draw all kinds, such as those of scanners: what
 * stands in its place then belongs to the template, which asks `isUndrawable`.
 */
@Directive({
  selector: 'img[appBlobPicture]',
  exportAs: 'blobPicture',
  host: {
    '[src]': 'address',
    '[style.display]': "isUndrawable ? 'none' : null",
    '(error)': 'isUndrawable = true',
  },
})
export class BlobPicture implements OnDestroy {
  isUndrawable = false;
  protected address = '';

  @Input({ required: true })
  set appBlobPicture(picture: Blob) {
    URL.revokeObjectURL(this.address);
    this.address = URL.createObjectURL(picture);
    this.isUndrawable = false;
  }

  ngOnDestroy(): void {
    URL.revokeObjectURL(this.address);
  }
}
