/**
 * Fetches what most users see next while they type their password, so that it stands at once after
 * the sign-in; then the panels that they open from there. What fails is asked for again when it is
 * needed.
 */
export function fetchFirstScreen(usesPhoneLayout: boolean): void {
  const parts: Promise<unknown>[] = [
    ...(usesPhoneLayout
      ? [import('@platform/shell/mobile-menu-bar'), import('@platform/shell/mobile-menu-panel')]
      : [import('@platform/shell/menu-bar')]),
    import('@platform/shell/sidebar'),
    import('@platform/shell/sliding-panel'),
    // It tells of an outage, in which it could not be fetched.
    import('@platform/shell/toast-service'),
    import('@client/data/bulk-data-service'),
    import('../frame/signed-in-frame'),
    import('../home/home'),
  ];
  void Promise.allSettled(parts).then(() =>
    Promise.allSettled([
      import('@platform/shell/menu-panel/menu-panel'),
      import('../account/account-panel'),
    ]),
  );
}
