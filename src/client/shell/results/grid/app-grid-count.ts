import { Component, input } from '@angular/core';
import { appStrings } from '@client/strings/app-strings';

/** Tells how many rows a list has. */
@Component({
  selector: 'app-grid-count',
  template: `<span role="status">{{ totalCount() }} {{ strings.itemsFound.trim() }}</span>`,
  styles: `
    :host {
      display: block;
      padding: 8px 0;
      color: var(--ox-color-text-muted);
    }
  `,
})
export class AppGridCount {
  readonly totalCount = input(0);
  protected readonly strings = appStrings;
}
