/*
 * Draws a small floating box from an optional icon and an optional text, leaving out whichever is
 * empty. It is fixed 200 pixels above the top of the viewport, so it can be part of the page and
 * rendered without being seen there. Ignoring pointer events keeps it from becoming the element
 * under the pointer.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';

/** What the pointer or the finger carries while an item is dragged. */
@Component({
  selector: 'ox-drag-image',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    <div>
      @if (icon) {
        <i [class]="'mdi ' + icon"></i>
      }
      @if (text) {
        <span class="ox-drag-text">{{ text }}</span>
      }
    </div>
  `,
  styles: `
    .ox-drag-image {
      position: fixed;
      top: -200px;
      left: 0;
      z-index: var(--ox-layer-popup);
      max-width: 260px;
      overflow: hidden;
      padding: var(--ox-space-1) var(--ox-space-2);
      border: 1px solid var(--ox-color-border);
      border-radius: var(--ox-radius);
      background: var(--ox-color-surface);
      box-shadow: var(--ox-shadow-raised);
      pointer-events: none;
      text-overflow: ellipsis;
      white-space: nowrap;
    }

    /* Shown once the finger moves. */
    .ox-touch-drag-image {
      visibility: hidden;
    }

    .ox-drag-text:not(:first-child) {
      margin-inline-start: var(--ox-space-half);
    }
  `,
  host: { class: 'ox-drag-image', 'aria-hidden': 'true' },
})
export class OxDragImage {
  @Input() text?: string;
  /**
   * Joined to the class "mdi": "mdi-star" gives "mdi mdi-star".
   */
  @Input() icon?: string;
}
