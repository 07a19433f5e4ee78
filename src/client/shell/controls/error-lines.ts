import { Component, input } from '@angular/core';

/** What is wrong with something that the user has entered, each text on its own line. */
@Component({
  selector: 'app-error-lines',
  template: `
    @for (text of texts(); track $index) {
      <p>{{ text }}</p>
    }
  `,
  styles: `
    /* Scrolled to, it leaves room for its field above it and for buttons that stay below. */
    :host {
      scroll-margin-block: 5rem;
    }

    :host:empty {
      display: none;
    }

    p {
      margin: var(--ox-space-half) 0 0;
      color: var(--ox-color-error);
      font-size: var(--ox-font-size-small);
    }
  `,
  host: { role: 'alert' },
})
export class ErrorLines {
  readonly texts = input.required<readonly string[]>();
}
