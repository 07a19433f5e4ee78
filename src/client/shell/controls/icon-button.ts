import { Component } from '@angular/core';

/** A button that shows nothing but an icon. Its classes name the icon, and its title what it does. */
@Component({
  selector: 'button[appIconButton]',
  template: '',
  styles: `
    :host {
      flex: none;
      width: var(--ox-touch-target);
      height: var(--ox-touch-target);
      border: 0;
      border-radius: var(--ox-radius);
      background: none;
      color: var(--ox-color-text-muted);
      font-size: 1.375rem;
      line-height: 1;
      cursor: pointer;
    }

    :host(:hover:enabled) {
      background: var(--ox-color-surface-hover);
    }

    :host(:disabled) {
      color: var(--ox-color-text-disabled);
      cursor: default;
    }
  `,
  host: { type: 'button' },
})
export class IconButton {}
