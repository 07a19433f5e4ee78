/*
 * Opens the sliding panels for saving and e-mailing documents, from selected rows or from the open
 * viewer. Either source is first turned into the same kind of content, which travels as the data
 * of the panel's model, so the dialogs needn't know where it came from.
 */
import { Injectable, inject } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { Notices } from '@client/data/notices';
import type { ResultRow } from '@client/data/results/result-row';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { createSaveButtons } from '@client/shell/dialogs/dialog-buttons';
import { SendEmailDialog } from '../email/send-email-dialog';
import { contentOfRows, contentOfViewer } from './chosen-content';
import type { ChosenContent } from './chosen-content';
import { SaveCopyDialog } from './save-copy-dialog';

/** Opens the dialogs by which documents leave the server. */
@Injectable({ providedIn: 'root' })
export class SendingDialogs {
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);

  saveRows(rows: readonly ResultRow[]): void {
    // With no rows there is nothing to save: the user is asked to select something, and the
    // sliding panel is collapsed instead of a new one being pushed.
    if (rows.length) {
      this.save(contentOfRows(rows));
    } else {
      this.notices.askToSelect(appStrings.mustSelectOneDocOrPackage);
      this.shell.collapseSlidingPanel();
    }
  }

  /**
   * Content of the viewer counts as single, so a remembered page range survives here, unlike with
   * several rows.
   */
  saveOpenDocument(data: ViewerDataModel): void {
    this.save(contentOfViewer(data));
  }

  emailRows(rows: readonly ResultRow[]): void {
    this.email(contentOfRows(rows));
  }

  emailOpenDocument(data: ViewerDataModel): void {
    this.email(contentOfViewer(data));
  }

  private email(data: ChosenContent): void {
    // The e-mail panel names its own buttons, whereas saving takes the shared set from
    // createSaveButtons.
    const model = new SlidePanelModel({
      title: appStrings.email,
      buttons: [
        { id: 'send', labelText: appStrings.send, style: OxButtonStyle.Primary },
        { id: 'cancel', labelText: appStrings.cancel, style: OxButtonStyle.Secondary },
      ],
      data,
    });
    this.shell.pushSlidePanel(SendEmailDialog, model);
  }

  private save(data: ChosenContent): void {
    const title = appStrings.resultActionsDownload;
    const model = new SlidePanelModel({ title, buttons: createSaveButtons(), data });
    // The dialog reads `data` back from its model as ChosenContent, so nothing else may be passed
    // there.
    this.shell.pushSlidePanel(SaveCopyDialog, model);
  }
}
