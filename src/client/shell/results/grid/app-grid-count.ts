import { Component, computed, input } from '@angular/core';
import { appStrings } from '@client/strings/app-strings';

/** Tells how many rows a list has, and of how many. */
@Component({
  selector: 'app-grid-count',
  template: `<span role="status">{{ count() }} {{ strings.itemsFound.trim() }}</span>`,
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
  /** How many the server has, if that may be more. */
  readonly total = input(0);

  protected readonly strings = appStrings;
  protected readonly count = computed(() => {
    const [count, total] = [this.totalCount(), this.total()];
    return total > count ? `${count} ${appStrings.of} ${total}` : count;
  });
}
