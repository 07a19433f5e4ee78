import { Injectable, inject } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import type { ResultRow } from '@client/data/results/result-row';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import { ActionWarnings } from '../action-warnings';
import { SecurityDialog } from './security-dialog';

@Injectable({ providedIn: 'root' })
export class SecurityActions {
  private readonly shell = inject(OxShellService);
  private readonly warnings = inject(ActionWarnings);

  /** Opens the dialog for the one selected row. */
  openForRows(rows: readonly ResultRow[]): void {
    if (rows.length !== 1) {
      const { multiSelectEntities, singleSelection } = appStrings;
      this.warnings.show(rows.length ? singleSelection : multiSelectEntities);
      this.shell.collapseSlidingPanel();
      return;
    }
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
