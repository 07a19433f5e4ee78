/*
 * Builds the provider list with which an application starts the platform. Two calls take effect at
 * once, while the list is being built; the rest waits for Angular's injector. The initializers
 * then read the configuration, load the login if needed and offer the message handler. Each port
 * token is an alias for a service, so code that injects a port shares the instance with code that
 * injects the class.
 */
import { makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import type { EnvironmentProviders } from '@angular/core';
import { OxContextMenuListener } from '@platform/components/menu/context-menu-listener';
import { provideLocale } from '@platform/core/intl/provide-locale';
import { OX_CONTEXT_MENU_PORT } from '@platform/core/ports/context-menu-port';
import { OX_HOT_KEY_PORT } from '@platform/core/ports/hot-key-port';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import { OX_SHELL_PORT } from '@platform/core/ports/shell-port';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OX_VIEW_LOCK_PORT } from '@platform/core/ports/view-lock-port';
import { registerPlatformStrings } from '@platform/core/strings/register-platform-strings';
import { installTextMethods } from '@platform/core/utils/text-methods';
import { OxHotKeyRelay } from '@platform/shell/hot-keys/hot-key-relay';
import { OxMessagePanelOpener } from '@platform/shell/messages/message-panel-opener';
import { offerMessageHandler } from '@platform/shell/messages/offer-message-handler';
import { OxShellService } from '@platform/shell/shell-service';
import { OxToastLoader } from '@platform/shell/toasts/toast-loader';
import { OxViewLockService } from '@platform/shell/view/view-lock-service';
import { loadConfigAndLogin } from './load-login';

/** Prepares what the platform needs before the first component exists. */
export function providePlatform(): EnvironmentProviders {
  installTextMethods();
  registerPlatformStrings();
  // Angular starts both initializers without waiting for the first one's promise, so the second
  // must not count on a loaded configuration. Bootstrap does wait for the promise, and a rejected
  // one stops it.
  return makeEnvironmentProviders([
    provideAppInitializer(loadConfigAndLogin),
    provideAppInitializer(offerMessageHandler),
    provideLocale(),
    { provide: OX_SHELL_PORT, useExisting: OxShellService },
    { provide: OX_VIEW_LOCK_PORT, useExisting: OxViewLockService },
    { provide: OX_MESSAGE_PANEL_PORT, useExisting: OxMessagePanelOpener },
    { provide: OX_TOAST_PORT, useExisting: OxToastLoader },
    { provide: OX_CONTEXT_MENU_PORT, useExisting: OxContextMenuListener },
    { provide: OX_HOT_KEY_PORT, useExisting: OxHotKeyRelay },
  ]);
}
