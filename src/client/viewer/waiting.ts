import { Component, input } from '@angular/core';

/** Says in the middle of an empty place that its content is on the way. */
@Component({
  selector: 'app-waiting',
  template: `<progress [attr.aria-label]="label()"></progress>`,
  styles: `
    :host {
      display: grid;
      place-content: center;
      height: 100%;
    }

    /* A quick answer needs no sign of waiting. */
    progress {
      accent-color: var(--ox-color-accent);
      animation: appear 150ms 300ms backwards;
    }

    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export class Waiting {
  /** What is on the way. */
  readonly label = input.required<string>();
}
