import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxMultiLevelMenu } from '@platform/panels/multi-level-menu/multi-level-menu';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import type { ContextMenuViewModelBase } from '@client/data/context-menu-view-model';
import { ActionFavourites } from './action-favourites';
import { AppMenuFavorite } from './app-menu-favorite';

/** What the panel of an action menu is opened with; each kind of menu reads more of its own. */
export interface ActionMenuData {
  viewModel: ContextMenuViewModelBase;
  /** Whether only the user's favourites are listed. */
  showFavoritesOnly?: boolean;
}

/**
 * The slide-out with the actions of a screen, or with the user's favourites among them. It looks after
 * the favourites of every menu that names a preference for them.
 */
@Component({
  selector: 'app-context-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppMenuFavorite, OxBaseSlidingPanelComponent, OxMultiLevelMenu],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        @if (viewModel.showFavoritesOnly) {
          <app-menu-favorite
            id="contextMenuFav"
            class="menu"
            [favsInputModel]="viewModel.favsInputModel"
            (choose)="run($event)"
          />
        } @else {
          <ox-multi-level-menu
            id="contextMenu-multiLevel"
            class="menu"
            [model]="viewModel.menuModel"
          />
        }
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    .menu {
      display: block;
      padding: var(--ox-space-1) var(--ox-space-2);
    }
  `,
})
export class AppContextMenu extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected viewModel!: ContextMenuViewModelBase;
  private readonly favourites = inject(ActionFavourites);
  private readonly shell = inject(OxShellService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'AppContextMenu',
      configKey: 'app-context-menu',
    };
  }

  override ngOnInit(): void {
    const data = this.model.data as ActionMenuData;
    const { viewModel, showFavoritesOnly = false } = data;
    this.viewModel = viewModel;
    viewModel.showFavoritesOnly = showFavoritesOnly;
    viewModel.initialize(data);
    this.prepareFavourites();
    super.ngOnInit();
  }

  protected run(item: OxMenuItem): void {
    const { menuModel } = this.viewModel;
    menuModel.onAction?.(item, menuModel);
  }

  private prepareFavourites(): void {
    const { favourites, viewModel } = this;
    const { favsInputModel, menuModel } = viewModel;
    const key = favsInputModel.userPrefKey;
    viewModel.fillMenuItems(favourites.read(key));
    menuModel.onFavoriteAction = (item) => {
      item.favorite = !item.favorite;
      favourites.keep(key, menuModel.items);
    };
    // The user may leave the panel by an action, which closes it or opens another one above it.
    const save = () => favourites.saveActionsFavorites(key);
    const { onAction } = menuModel;
    menuModel.onAction = (item, model) => {
      // While a panel slides over the menu, a second press must not open another one.
      if (this.shell.passingPanels.at(-1) === this.model) {
        save();
        onAction?.(item, model);
      }
    };
    this.subs.sink = this.panelHost!.expansionChanges.subscribe(save);
    this.subs.sink = save;
  }
}
