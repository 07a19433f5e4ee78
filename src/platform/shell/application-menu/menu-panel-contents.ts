import type { OxMenuBarService } from '../menu-bar/menu-bar-service';
import type { OxBasePanelModel } from '../side-bar/base-panel';
import { mergePanelModel } from '../side-bar/panel-models';
import type { OxPanelExtensionModel } from '../side-bar/shell-panel-content';
import type { OxShellMenuPanelModel } from './menu-panel-model';

type Models = Pick<OxShellMenuPanelModel, 'menuModel' | 'recentModel' | 'favoritesModel'>;
type Tabs = Pick<OxShellMenuPanelModel, 'disableFavorites' | 'disableRecent'>;

/**
 * Hands menu, recent entries and favourites to the menu panel. Each comes from a caller of its own,
 * so all of them are kept together until the panel is opened first.
 */
export class OxMenuPanelContents {
  readonly kept: Models & Tabs = { menuModel: { items: [] }, recentModel: {}, favoritesModel: {} };

  constructor(private readonly menuBarService: OxMenuBarService) {}

  fill(models: Partial<Models>, extensionModel?: OxPanelExtensionModel): void {
    const { menu } = this.menuBarService;
    Object.assign(this.kept, models);
    if (menu.panel) {
      mergePanelModel(menu.panel.model, models, extensionModel);
      return;
    }
    menu.onLoad = (model) => {
      mergePanelModel(model, this.keptModels, extensionModel);
      // Favourites that come last leave the tabs as the panel has them.
      if (!models.favoritesModel) {
        Object.assign(model, this.keptTabs);
      }
    };
  }

  setTabs(tabs: Tabs): void {
    const { menu } = this.menuBarService;
    if (menu.panel) {
      Object.assign(menu.panel.model, tabs);
    } else {
      Object.assign(this.kept, tabs);
      menu.onLoad = (model) => this.copyTo(model);
    }
  }

  copyTo(model: OxBasePanelModel): void {
    mergePanelModel(model, this.keptModels);
    Object.assign(model, this.keptTabs);
  }

  private get keptModels(): Models {
    const { menuModel, recentModel, favoritesModel } = this.kept;
    return { menuModel, recentModel, favoritesModel };
  }

  private get keptTabs(): Tabs {
    const { disableFavorites, disableRecent } = this.kept;
    return { disableFavorites, disableRecent };
  }
}
