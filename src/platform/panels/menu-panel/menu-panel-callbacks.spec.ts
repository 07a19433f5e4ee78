/*
 * Checks which callback of the application a chosen entry reaches, and with which options. The
 * model's callbacks log into one array, so a test can compare both the target and the absence of
 * further calls.
 */
import type {
  OxShellFavoritesFolder,
  OxShellMenuPanelModel,
} from '@platform/shell/application-menu/menu-panel-model';
import { OxMenuPanelCallbacks } from './menu-panel-callbacks';

/**
 * The callbacks hold the returned model itself, so a test can change it after the set-up.
 */
function setUp(currentFavFolderId?: string, flat = false) {
  const calls: unknown[] = [];
  const folder = (id: string): OxShellFavoritesFolder => ({
    id,
    oxOnListItemClick: ({ event }, options) => calls.push([id, event.text, options]),
  });
  const model: OxShellMenuPanelModel = {
    menuModel: { openLinkExternal: true, onAction: ({ id }) => calls.push(['menu', id]) },
    favoritesModel: {
      flat,
      lists: [folder('a'), folder('b')],
      oxOnFavoriteItemAction: (entry, owner) => calls.push(['star', entry.text, owner?.id]),
    },
    recentModel: {},
  };
  return { calls, model, callbacks: new OxMenuPanelCallbacks({ model, currentFavFolderId }) };
}

describe('OxMenuPanelCallbacks', () => {
  // The columns are the listed folder, whether the list is plain, the entry's extras and the
  // folder expected to be called. In the first row 'b' from the extras wins over the listed 'a';
  // in the last no folder is found and nothing is called.
  it.each([
    ['the folder that a result comes from', 'a', false, { folderId: 'b' }, 'b'],
    ['the folder that is listed', 'a', false, undefined, 'a'],
    ['the only folder of a plain list', undefined, true, undefined, 'a'],
    ['nothing else', undefined, false, undefined, undefined],
  ])('opens a favourite through %s', (_name, listed, flat, extras, expected) => {
    const { calls, callbacks } = setUp(listed, flat);
    callbacks.favoriteClickAction({ text: 'x', extras });
    expect(calls).toEqual(expected ? [[expected, 'x', undefined]] : []);
  });

  it('opens externally with Ctrl or Command, once the click is over', () => {
    vi.useFakeTimers();
    const { calls, model, callbacks } = setUp();
    const action = vi.fn();
    const item = { action };
    callbacks.itemClickAction(item, { metaKey: true });
    // The external opening sits in a timeout, so it hasn't run yet.
    expect(action).not.toHaveBeenCalled();
    vi.runAllTimers();
    expect(action).toHaveBeenLastCalledWith(item, { externalNavigation: true });

    // Without external links a held key changes nothing: the action runs at once with the options
    // given.
    model.menuModel.openLinkExternal = false;
    callbacks.itemClickAction(item, { ctrlKey: true }, { forceClassic: true });
    expect(action).toHaveBeenLastCalledWith(item, { forceClassic: true });
    // An item without an action of its own goes to the menu's onAction.
    callbacks.itemClickAction({ id: 'plain' }, { ctrlKey: true });
    expect(calls).toEqual([['menu', 'plain']]);
    vi.useRealTimers();
  });
});
