import type { Type } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { appStrings } from '@client/strings/app-strings';

/**
 * Opens a slide-out whose first button, "ok", does something. That and "cancel" close all slide-outs
 * at once.
 */
export function openConfirmPanel(
  shell: OxShellService,
  component: Type<unknown>,
  model: OxSlidingPanelModel,
  okText: string,
  confirm: () => void,
  cancelText = appStrings.cancel,
): void {
  const close = () => shell.collapseSlidingPanel();
  let isConfirmed = false;
  const confirmOnce = () => {
    close();
    // The closing panel still takes a second press.
    if (!isConfirmed) {
      isConfirmed = true;
      confirm();
    }
  };
  Object.assign(model, {
    hideClose: true,
    onCancelHandler: close,
    buttons: [
      { id: 'ok', labelText: okText, style: OxButtonStyle.Primary, oxOnClick: confirmOnce },
      { id: 'cancel', labelText: cancelText, style: OxButtonStyle.Secondary, oxOnClick: close },
    ],
  });
  shell.pushSlidePanel(component, model);
}
