/*
 * Opens the import dialog with its buttons and the place where the pages shall go. The button ids
 * are the keys under which `ImportDialog` finds its commands, and by them it also hides what can't
 * be done yet.
 */
import { Injectable, inject } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { ImportButtonId, ImportDialog } from './import-dialog';
import type { ImportPlace } from './import-dialog';

@Injectable({ providedIn: 'root' })
export class ImportActions {
  private readonly shell = inject(OxShellService);

  /** Opens the dialog for the document and the page that the viewer shows now. */
  openForDocument(data: ViewerDataModel): void {
    const { AppendTask, cancel, import: title, insert, replace2 } = appStrings;
    const style = OxButtonStyle.Secondary;
    const buttons = [
      // A hand in search of it must not change the document.
      {
        id: ImportButtonId.IMPORT_CANCEL,
        labelText: cancel,
        style,
        classes: ['ox-btn-align-left'],
      },
      { id: ImportButtonId.IMPORT_APPEND, labelText: AppendTask, style },
      { id: ImportButtonId.IMPORT_INSERT, labelText: insert, style },
      { id: ImportButtonId.IMPORT_REPLACE, labelText: replace2, style },
    ];
    // A snapshot: paging in the viewer afterwards doesn't move the place. The page number counted
    // through the whole version is preferred, and `pageViewed` serves only when no viewed page or
    // number is there.
    const place: ImportPlace = {
      versionId: data.versionId()!,
      page: data.getViewedPage()?.TruePageNumber ?? data.pageViewed,
      isPageShown: data.isPageShown,
    };
    this.shell.pushSlidePanel(ImportDialog, new SlidePanelModel({ title, buttons, data: place }));
  }
}
