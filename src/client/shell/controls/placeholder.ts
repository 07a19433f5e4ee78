import { Component, input } from '@angular/core';

/** Says in the middle of an empty place why nothing stands there. Its content is what can be done about it. */
@Component({
  selector: 'app-placeholder',
  template: `
    <i [class]="'mdi ' + icon()" aria-hidden="true"></i>
    <p>{{ text() }}</p>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--ox-space-1);
      align-items: center;
      justify-content: center;
      padding: var(--ox-space-2);
      color: var(--ox-color-text-muted);
      text-align: center;
    }

    .mdi {
      font-size: 3.5rem;
      line-height: 1;
    }

    p {
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
  host: { role: 'status' },
})
export class Placeholder {
  /** The CSS class of the icon. */
  readonly icon = input.required<string>();
  readonly text = input.required<string>();
}
