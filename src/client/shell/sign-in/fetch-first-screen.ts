/**
 * Fetches what most users see next while they type their password, so that it stands at once after
 * the sign-in; then the panels that they open from there. Some browsers never ask again for what fails
 * here: `OxNewVersion` helps when it is needed.
 */
export function fetchFirstScreen(isMobile: boolean): void {
  const parts: Promise<unknown>[] = [
    ...(isMobile
      ? [
          import('@platform/shell/menu-bar/mobile-menu-bar'),
          import('@platform/shell/menu-bar/mobile-menu-panel'),
        ]
      : [import('@platform/shell/menu-bar/menu-bar')]),
    import('@platform/shell/side-bar/sidebar'),
    import('@platform/shell/slide-outs/sliding-panel'),
    import('@client/data/store/bulk-data-service'),
    import('../frame/signed-in-frame'),
    import('../home/home'),
  ];
  void Promise.allSettled(parts).then(() =>
    Promise.allSettled([
      import('@platform/panels/menu-panel/menu-panel'),
      import('../account/account-panel'),
    ]),
  );
}
