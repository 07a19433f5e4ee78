import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The upper end of a panel. */
@Component({
  selector: 'ox-shell-panel-header',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `<ng-content />`,
  styles: `
    :host {
      display: block;
      flex: none;
    }
  `,
})
export class OxShellPanelHeader {}
