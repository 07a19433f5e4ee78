/*
 * Lays a thin track over the page while the view service's flag is truthy, and takes it out of the
 * DOM otherwise. The line is 40% of the track wide and its shifts count in its own width, so -100%
 * starts it just beyond the left edge and 250% (2.5 × 40%) ends it just past the right.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxViewService } from './view/view-service';

/** A moving line at the top of the page while the server is asked. */
@Component({
  selector: 'ox-shell-progress-bar',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AsyncPipe],
  template: `
    @if (isShown | async) {
      <div class="ox-progress-track"><div class="ox-progress-line"></div></div>
    }
  `,
  styles: `
    .ox-progress-track {
      position: fixed;
      inset: env(safe-area-inset-top) 0 auto;
      z-index: var(--ox-layer-progress);
      height: 3px;
      overflow: hidden;
      background: var(--ox-color-accent-soft);
      pointer-events: none;
    }

    .ox-progress-line {
      width: 40%;
      height: 100%;
      background: var(--ox-color-accent);
      animation: ox-progress 1.2s ease-in-out infinite;
    }

    @keyframes ox-progress {
      from {
        transform: translateX(-100%);
      }

      to {
        transform: translateX(250%);
      }
    }

    @media (prefers-reduced-motion: reduce) {
      .ox-progress-line {
        width: 100%;
        animation: none;
      }
    }
  `,
})
export class OxShellProgressBar {
  /**
   * The template must unwrap this with the async pipe: the bare object is truthy and would leave
   * the bar on.
   */
  protected readonly isShown = inject(OxViewService).showProgressBarFlag;
}
