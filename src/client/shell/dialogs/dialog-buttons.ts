/*
 * Makes the footer buttons for dialogs such as those built on `ActionDialog`, which looks up what
 * a button does by its exact id and lets an id without a command cancel.
 */
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxSlidingPanelButton } from '@platform/shell/slide-outs/sliding-panel-model';
import { appStrings } from '@client/strings/app-strings';

// The ids are the same in every language.

export function createSaveButtons(): OxSlidingPanelButton[] {
  return [
    { id: 'Save', labelText: appStrings.save, style: OxButtonStyle.Primary },
    { id: 'Cancel', labelText: appStrings.cancel, style: OxButtonStyle.Secondary },
  ];
}

export function createOkButtons(
  okText = appStrings.ok,
  cancelText = appStrings.cancel,
): OxSlidingPanelButton[] {
  // New objects at each call, because `ActionDialog` writes handlers and the disabled state into
  // them.
  return [
    { id: 'ok', labelText: okText, style: OxButtonStyle.Primary },
    { id: 'cancel', labelText: cancelText, style: OxButtonStyle.Secondary },
  ];
}
