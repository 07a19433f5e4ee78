/*
 * Places projected content at a panel's lower end, in a block that keeps its height while the
 * middle scrolls, and takes its width and extended class from the model.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import { getLayoutValue } from '@platform/components/base/layout-value';
import type { OxPanelPartModel } from './shell-panel-content';

/** The lower end of a panel. */
@Component({
  selector: 'ox-shell-panel-footer',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `<ng-content />`,
  styles: `
    :host {
      display: block;
      flex: none;
      max-width: 100%;
    }
  `,
  host: {
    '[class.ox-shell-panel-extended]': 'model.extensionModel?.extended',
    '[style.width]': 'layoutValue(model.activeWidth)',
  },
})
export class OxShellPanelFooter extends OxBaseComponent<OxPanelPartModel> {
  /**
   * Host bindings see only members of the class, so the imported function needs a field.
   */
  protected readonly layoutValue = getLayoutValue;

  override getDefaultModel(): OxPanelPartModel {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellPanelFooter',
      configKey: 'ox-shell-panel-footer',
    };
  }
}
