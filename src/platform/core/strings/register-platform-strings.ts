/*
 * Passes the platform's text bundles one after another to the localization service. The call goes
 * to a static method, so it needs no injected instance. Importing a bundle's module only makes its
 * record available; the registration happens when the function runs.
 */
import { OxLocalizationService } from '../language/localization-service';
import { bindingStrings } from './binding-strings';
import { dialogStrings } from './dialog-strings';
import { internationalStrings } from './international-strings';
import { logStrings } from './log-strings';
import { menuBarStrings } from './menu-bar-strings';
import { messagePanelStrings } from './message-panel-strings';
import { mobileTimeSpanStrings } from './mobile-time-span-strings';
import { restStrings } from './rest-strings';
import { searchBoxStrings } from './search-box-strings';
import {
  shellAddPanelStrings,
  shellHistoryPanelStrings,
  shellNotificationPanelStrings,
  shellSearchPanelStrings,
} from './shell-panel-strings';
import { signatureStrings } from './signature-strings';
import { textBoxStrings } from './text-box-strings';
import { tokenStrings } from './token-strings';

/**
 * Registers the texts that the platform has from the start. A component that is loaded later
 * registers its own bundle, which then shows the current language at once.
 */
export function registerPlatformStrings(): void {
  // A new bundle must be both imported and listed here. The four shell panel bundles share one
  // module but are listed singly, because each has its own $id.
  [
    logStrings,
    restStrings,
    signatureStrings,
    dialogStrings,
    searchBoxStrings,
    tokenStrings,
    mobileTimeSpanStrings,
    shellAddPanelStrings,
    shellHistoryPanelStrings,
    shellSearchPanelStrings,
    shellNotificationPanelStrings,
    internationalStrings,
    messagePanelStrings,
    menuBarStrings,
    bindingStrings,
    textBoxStrings,
  ].forEach((strings) => OxLocalizationService.registerStrings(strings));
}
