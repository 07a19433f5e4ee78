/*
 * Builds two header actions that differ only in title and in whether the menu is limited to
 * favourites. Both go through one local function, which asks for the menu's data and opens
 * AppContextMenu in a slide panel with it.
 */
import { oxStrKey } from '@platform/core/utils/text';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import type { OxShellService } from '@platform/shell/shell-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { AppContextMenu } from './app-context-menu';
import type { ActionMenuData } from './app-context-menu';

/**
 * The actions of a header that open the screen's action menu, one of them with only the user's
 * favourites. Nothing opens while there is no data for the menu.
 */
export function createMenuOpeners(
  shell: OxShellService,
  menuId: string,
  createData: () => ActionMenuData | undefined,
): OxActionItem[] {
  const open = (title: AppStringKey, showFavoritesOnly: boolean) => {
    // Called on each press rather than once, so the menu works on the data of that moment, such as
    // the current selection.
    const data = createData();
    if (data) {
      // Confirming and cancelling both just collapse the panel; the menu has nothing to submit.
      const close = () => shell.collapseSlidingPanel();
      shell.oxMenuBarService.collapseSidebar();
      shell.showSlidePanel(
        AppContextMenu,
        new SlidePanelModel({
          title: oxStrKey(appStrings.$id, title),
          data: { ...data, showFavoritesOnly },
          onOkHandler: close,
          onCancelHandler: close,
        }),
      );
    }
  };
  return [
    {
      id: 'favorites',
      caption: appStrings.favorites,
      icon: 'mdi mdi-star',
      showInToolBar: true,
      onAction: () => open('favorites', true),
    },
    {
      id: menuId,
      caption: appStrings.actions,
      icon: 'mdi mdi-menu',
      showInToolBar: true,
      onAction: () => open('actions', false),
    },
  ];
}
