import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';

/** Lies over an element while files are held over it, and says what a drop would do. */
@Component({
  selector: 'ox-attachment-overlay',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: '<span>{{ text }}</span>',
  styleUrl: './attachment-overlay.scss',
  host: { class: 'overlay-zone' },
})
export class OxAttachmentOverlay {
  @Input({ required: true }) text = '';
}
