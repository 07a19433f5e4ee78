import type { OxMenuBarService } from '@platform/shell/menu-bar/menu-bar-service';

/** Trims the shell's menu bar to what the client uses, and puts the client's own panels there. */
export function prepareMenuBar({ menuBar, account, help }: OxMenuBarService): void {
  const { add, charts, history, monitor, notes, search, videos } = menuBar.primary;
  const { collaborate, notifications } = menuBar.secondary;
  const unused = [add, charts, history, monitor, notes, search, videos, collaborate, notifications];
  unused.forEach((item) => (item.hidden = true));
  Object.assign(help.sidebar!, {
    width: 350,
    componentLoader: async () => (await import('./help/help-panel')).HelpPanel,
    componentModel: { helpModel: {}, shouldDestroyOnClose: true },
  });
  Object.assign(account.sidebar!, {
    width: 350,
    componentLoader: async () => (await import('./account/account-panel')).AccountPanel,
    // Each opening shows who is signed in now.
    componentModel: { accountModel: {}, shouldDestroyOnClose: true },
  });
}
