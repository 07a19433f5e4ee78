import { Injectable, inject } from '@angular/core';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { openMessageDialog } from '@platform/core/ports/message-panel-port';
import type {
  OxMessagePanelMessage,
  OxMessagePanelPort,
} from '@platform/core/ports/message-panel-port';
import { OxShellService } from '../shell-service';
import type { OxMessagePanelModel } from './message-panel-model';

/** Opens message panels for services that lie below the shell. */
@Injectable({ providedIn: 'root' })
export class OxMessagePanelOpener implements OxMessagePanelPort {
  private readonly dialogs = inject(OxDialogService);
  private readonly shellService = inject(OxShellService);

  open(message: OxMessagePanelMessage): () => void {
    const model: OxMessagePanelModel = {
      ...message,
      // The first button is the one to press; it stands at the end and has the focus.
      buttons: message.buttons.map((button, index) => ({
        ...button,
        style: index === 0 ? OxButtonStyle.Primary : OxButtonStyle.Secondary,
      })),
      hideClose: true,
      collapseOnOutsideClick: () => false,
    };
    let close = () => this.shellService.popSlidePanel(model);
    let isOpen = true;
    // The panels may never have been loaded, and the server that they come from may be away.
    Promise.all([
      import('@platform/panels/message-panel'),
      this.shellService.loadSlidingPanels?.(),
    ]).then(
      ([{ OxMessagePanelComponent }]) => {
        if (isOpen) {
          this.shellService.pushSlidePanel(OxMessagePanelComponent, model);
        }
      },
      () => {
        if (isOpen) {
          close = openMessageDialog(this.dialogs, message);
        }
      },
    );
    return () => {
      isOpen = false;
      close();
    };
  }
}
