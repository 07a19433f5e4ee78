/*
 * Defines the shell's own shortcuts and toggles the slide-out panel that lists the hot keys. The
 * hot key objects are built together with the service, but they are bound only once initialize
 * receives a frame. From then on the callbacks lead to the panel or to an item of the menu bar,
 * except that of primaryButton, which does nothing. Both paths do nothing while the menu bar is
 * disabled. The panel's model is the one object held by the hot key service; it is changed here
 * and also serves to recognise the open panel.
 */
import { Injectable, inject } from '@angular/core';
import { OxHotKeyElementType } from '@platform/core/enums/shell-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import { OxNewVersion } from '@platform/core/new-version';
import { OxMenuBarItemId, shownMenuBarItems } from '../menu-bar/menu-bar-item';
import type { OxMenuBarGroup } from '../menu-bar/menu-bar-item';
import { OxMenuBarService } from '../menu-bar/menu-bar-service';
import { OxShellService } from '../shell-service';
import { OxDefaultHotKeys } from './hot-key';
import type { OxHotKeyItem } from './hot-key';
import { OxHotKeyRelay } from './hot-key-relay';
import { OxHotKeyService } from './hot-key-service';
import { hotKeyStringId } from './hot-key-strings';
import { splitShortcut } from './shortcut';

/** What the hot keys of the menu bar ask of the shell's frame. */
export interface OxMenuFrame {
  isMenuOpen(id: string): boolean;
  closeMenu(): void;
}

/**
 * Derived from the function's parameter, because the strings module doesn't export its key type.
 */
type TitleKey = Parameters<typeof hotKeyStringId>[0];

/** The shell's own keyboard shortcuts, and the panel that lists all of them. */
@Injectable({ providedIn: 'root' })
export class OxShellHotKeys {
  private readonly events = inject(OxEventService);
  private readonly hotKeyService = inject(OxHotKeyService);
  private readonly log = inject(OxLogService);
  private readonly newVersion = inject(OxNewVersion);
  private readonly menuBarService = inject(OxMenuBarService);
  private readonly relay = inject(OxHotKeyRelay);
  private readonly shellService = inject(OxShellService);
  /**
   * Unset until initialize runs. Callbacks read it at the moment of the key press, so a later
   * frame takes over without new bindings.
   */
  private frame?: OxMenuFrame;

  /**
   * The panel's callback looks up toggleKeyboardShortcutPanel at each press. Passing the function
   * itself would keep the one present at construction, which initialize replaces.
   */
  readonly designatedHotKeysDict = {
    keyboardShortcutsPanel: shellHotKey(
      'ctrl+alt+h',
      'openKeyboardShortcutspanel',
      'showthishelpmenu',
      () => this.shellService.toggleKeyboardShortcutPanel(),
    ),
    home: this.itemHotKey('home', 'home', 'goHome', 'primary', OxMenuBarItemId.Home),
    enterpriseSearch: this.itemHotKey(
      'enterpriseSearch',
      'enterpriseSearch',
      'openEnterprisesearch',
      'primary',
      OxMenuBarItemId.Search,
    ),
    menu: this.itemHotKey(
      'menu',
      'applicationMenu',
      'openApplicationMenu',
      'primary',
      OxMenuBarItemId.Menu,
    ),
    notifications: this.itemHotKey(
      'notifications',
      'notifications',
      'openNotifications',
      'secondary',
      OxMenuBarItemId.Notifications,
    ),
    collaborate: this.itemHotKey(
      'collaborate',
      'collaborate',
      'collaborate',
      'secondary',
      OxMenuBarItemId.Collaborate,
    ),
    help: this.itemHotKey(
      'help',
      'helpSupport',
      'openhelpSupport',
      'secondary',
      OxMenuBarItemId.Help,
    ),
    userSettings: this.itemHotKey(
      'userSettings',
      'userSettings',
      'openSettings',
      'secondary',
      OxMenuBarItemId.Account,
    ),
    primaryButton: {
      ...shellHotKey('ctrl+alt+g', 'primaryButton', 'primaryButton', () => undefined),
      elementType: OxHotKeyElementType.View,
    },
  } satisfies Record<string, OxHotKeyItem>;

  /** Binds the shortcuts, with the keys that the user has given them, to the frame. */
  initialize(frame: OxMenuFrame): void {
    // Must be read before the assignment below, or no call would count as the first. Later calls
    // only swap the frame, so nothing is bound or started twice.
    const isFirst = !this.frame;
    this.frame = frame;
    if (isFirst) {
      const hotKeys = Object.values(this.designatedHotKeysDict);
      this.hotKeyService.model.hotKeyModel.designatedKeys = hotKeys;
      this.hotKeyService.bindToHotkeys(hotKeys);
      // Callers of the shell service, including the shortcut for the panel, arrive at togglePanel
      // from here on.
      this.shellService.toggleKeyboardShortcutPanel = (width) => this.togglePanel(width);
      this.relay.start(this.hotKeyService);
    }
  }

  private itemHotKey(
    key: keyof typeof OxDefaultHotKeys,
    title: TitleKey,
    description: TitleKey,
    group: OxMenuBarGroup,
    id: OxMenuBarItemId,
  ): OxHotKeyItem {
    // For 'home' the shortcut is "ctrl+shift+h", which is split into the prefix and "shift+h".
    return {
      ...shellHotKey(OxDefaultHotKeys[key], title, description, () =>
        this.toggleMenuItemHotkey(group, id),
      ),
      elementType: OxHotKeyElementType.Shell,
    };
  }

  /** Opens an item of the menu bar, or closes it; not while a slide-out panel is open. */
  private toggleMenuItemHotkey(group: OxMenuBarGroup, id: OxMenuBarItemId): void {
    const { menuBar } = this.menuBarService;
    if (this.shellService.isSlidingPanelExtended || menuBar.disabled) {
      return;
    }
    // Checked before the item is looked up, so a second press closes an open menu even if its item
    // has since been disabled or hidden.
    if (this.frame?.isMenuOpen(id)) {
      this.frame.closeMenu();
      return;
    }
    // The groups are keyed by the id in lower case, while the frame is asked with the id
    // unchanged.
    const key = id.toLowerCase();
    const item = menuBar[group][key];
    if (item && !item.disabled && shownMenuBarItems(menuBar[group]).includes(item)) {
      this.menuBarService.activateMenuBarItem(key);
      this.events.broadcast(OxEvents.OxMenuBarItemClick, item.id);
    }
  }

  /**
   * Opens the list of shortcuts, or closes it; not over another slide-out panel, and not on pages
   * outside the frame, such as the sign-in.
   */
  private togglePanel(width?: number): void {
    const { shellService, hotKeyService } = this;
    if (this.menuBarService.menuBar.disabled) {
      return;
    }
    const model = hotKeyService.model.hotKeyModel;
    if (shellService.isSlidingPanelExtended) {
      // Compares by identity, which works because the same model object is passed to
      // showSlidePanel each time. With another panel first in the list the press has no effect.
      if (shellService.shell.slidingPanelComponent?.list[0] === model) {
        shellService.popSlidePanel(model);
      }
      return;
    }
    const closePanel = () => shellService.popSlidePanel(model);
    // Changes the shared model in place, since a copy would fail the identity check above. A
    // missing width, or 0, keeps the model's current one.
    Object.assign(model, {
      width: width || model.width,
      showButtons: model.userEditionEnabled,
      onOkHandler: closePanel,
      // Cancelling also closes the hot key service's side, whereas the OK handler only removes the
      // panel.
      onCancelHandler: () => {
        closePanel();
        hotKeyService.close();
      },
    });
    if (!model.isEditingMode) {
      hotKeyService.close();
    }
    hotKeyService.loadActiveHotkeys();
    // The panel's code is fetched when it is first needed. The second argument handles only a
    // failed import; an error thrown by showSlidePanel doesn't reach it.
    import('@platform/panels/hot-key-panel').then(
      ({ OxHotKeyPanel }) => shellService.showSlidePanel(OxHotKeyPanel, model),
      (error: unknown) =>
        this.newVersion.report(error, () =>
          this.log.error('The list of shortcuts could not be loaded.', error),
        ),
    );
  }
}

function shellHotKey(
  shortcut: string,
  title: TitleKey,
  description: TitleKey,
  callback: () => void,
): OxHotKeyItem {
  // The whole shortcut is kept beside its parts, so the default is still known after the user has
  // changed them.
  return {
    ...splitShortcut(shortcut),
    defaultShortcut: shortcut,
    title: hotKeyStringId(title),
    description: hotKeyStringId(description),
    isEditable: true,
    callback,
  };
}
