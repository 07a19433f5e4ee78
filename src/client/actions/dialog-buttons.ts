import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxSlidingPanelButton } from '@platform/shell/slide-outs/sliding-panel-model';
import { appStrings } from '@client/strings/app-strings';

/** The buttons of most action dialogs. Their ids are the same in every language. */
export function createSaveButtons(): OxSlidingPanelButton[] {
  return [
    { id: 'Save', labelText: appStrings.save, style: OxButtonStyle.Primary },
    { id: 'Cancel', labelText: appStrings.cancel, style: OxButtonStyle.Secondary },
  ];
}
