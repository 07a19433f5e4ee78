/*
 * Draws one captured picture as a button and reports its index when pressed. It keeps no selection
 * itself: the parent passes in the selected index, and the button counts as pressed while the two
 * are equal. That state also sets the frame, whose border and padding add up to 3px either way (1
 * + 2 or 3 + 0), so selecting doesn't shift the picture.
 */
import { Component, input, output } from '@angular/core';
import type { CapturedFile } from '../capture-records';
import { BlobPicture } from '../blob-picture';

/** A small picture that is put on display by a press. */
@Component({
  selector: 'app-capture-thumbnail-image',
  imports: [BlobPicture],
  styles: `
    button {
      display: block;
      width: 140px;
      border: 1px solid var(--ox-color-border-strong);
      border-radius: var(--ox-radius-small);
      padding: 2px;
      background: var(--ox-color-surface);
      cursor: pointer;
    }

    button[aria-pressed='true'] {
      border: 3px solid var(--ox-color-accent);
      padding: 0;
    }

    button:focus-visible {
      outline: 2px solid var(--ox-color-focus);
      outline-offset: 2px;
    }

    img {
      display: block;
      width: 100%;
    }
  `,
  template: `
    <button
      type="button"
      [attr.aria-pressed]="index() === selectedIdx()"
      (click)="selectedImageClick.emit(index())"
    >
      <img [alt]="capturedFile().fileName" [appBlobPicture]="capturedFile().file" />
    </button>
  `,
})
export class CaptureThumbnailImage {
  readonly capturedFile = input.required<CapturedFile>();
  /** Its place among the pictures. */
  readonly index = input.required<number>();
  /** The place of the picture on display. */
  readonly selectedIdx = input.required<number>();

  /**
   * Emits also for the picture already on display.
   */
  readonly selectedImageClick = output<number>();
}
