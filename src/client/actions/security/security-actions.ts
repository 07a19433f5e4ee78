/*
 * Checks that exactly one row is selected and opens the security dialog for it. The dialog
 * receives only the id of the row and loads the rest itself.
 */
import { Injectable, inject } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { Notices } from '@client/data/notices';
import type { ResultRow } from '@client/data/results/result-row';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import { SecurityDialog } from './security-dialog';

@Injectable({ providedIn: 'root' })
export class SecurityActions {
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);

  /** Opens the dialog for the one selected row. */
  openForRows(rows: readonly ResultRow[]): void {
    // Two or more rows bring a warning and none brings a request to select; in both cases the
    // panel is collapsed and no dialog opens.
    if (rows.length !== 1) {
      if (rows.length) {
        this.notices.warn(appStrings.singleSelection);
      } else {
        this.notices.askToSelect(appStrings.multiSelectEntities);
      }
      this.shell.collapseSlidingPanel();
      return;
    }
    // The ids of the buttons are in lower case here, and 'save' is spelled like the key in the
    // dialog's commands. Change one only together with the other.
    this.shell.pushSlidePanel(
      SecurityDialog,
      new SlidePanelModel({
        title: appStrings.changeSecurity,
        buttons: [
          { id: 'save', labelText: appStrings.save, style: OxButtonStyle.Primary },
          { id: 'close', labelText: appStrings.close, style: OxButtonStyle.Secondary },
        ],
        data: rows[0].Id,
      }),
    );
  }
}
