import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxMultiLevelMenu } from '@platform/panels/multi-level-menu/multi-level-menu';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import type { ContextMenuViewModelBase } from '@client/data/context-menu-view-model';

/** What the panel of an action menu is opened with; each kind of menu reads more of its own. */
export interface ActionMenuData {
  viewModel: ContextMenuViewModelBase;
}

/** The slide-out with the actions of a screen. */
@Component({
  selector: 'app-context-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxMultiLevelMenu],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <ox-multi-level-menu id="contextMenu-multiLevel" [model]="viewModel.menuModel" />
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    ox-multi-level-menu {
      display: block;
      padding: var(--ox-space-1) var(--ox-space-2);
    }
  `,
})
export class AppContextMenu extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected viewModel!: ContextMenuViewModelBase;

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'AppContextMenu',
      configKey: 'app-context-menu',
    };
  }

  override ngOnInit(): void {
    const data = this.model.data as ActionMenuData;
    this.viewModel = data.viewModel;
    this.viewModel.initialize(data);
    super.ngOnInit();
  }
}
