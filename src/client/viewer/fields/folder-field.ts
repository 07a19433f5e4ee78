/*
 * Shows the document's folders in the fields panel and opens a slide panel to pick another.
 * Picking is a one-way request: `addFolder` hands over the name of an event and returns without a
 * result. The document itself is not changed here.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { OxShellService } from '@platform/shell/shell-service';
import { ViewerEvents } from '@client/data/client-events';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { IconButton } from '@client/shell/controls/icon-button';
import { FolderFilter } from '@client/shell/folder-filter/folder-filter';
import type { FolderFilterData } from '@client/shell/folder-filter/folder-filter';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '../open-document';
import type { ContentFieldView } from './content-field-view';
import type { ContentFieldViewModel } from './content-field-view-model';

/** The folders that the document is in, to be added to and taken away. */
@Component({
  selector: 'app-folder-field',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [IconButton, OxSelectionList],
  templateUrl: './folder-field.html',
  styleUrl: './folder-field.scss',
})
export class FolderField {
  readonly row = input.required<ContentFieldView>();
  readonly model = input.required<ContentFieldViewModel>();

  /**
   * A template reaches only members of its class, so the imported texts need this one.
   */
  protected readonly strings = appStrings;
  protected readonly document = inject(OpenDocument);
  private readonly shell = inject(OxShellService);

  /** Lets the user pick a folder, which then comes to the model as an event. */
  protected addFolder(): void {
    const { cancel, ok, selectFolder } = appStrings;
    // The event named here is the only link back to the fields, since nothing waits for the panel.
    const data: FolderFilterData = {
      event: ViewerEvents.FolderSelected,
      displayFoldersOnly: true,
      fromContentFields: true,
    };
    const buttons = [
      { id: 'ok', title: ok, labelText: ok },
      { id: 'cancel', title: cancel, labelText: cancel },
    ];
    // Follows the browser's locale, so a Turkish one turns "i" into a dotted capital.
    const title = selectFolder.toLocaleUpperCase();
    // The shell gets the component's class, not an instance; the data travels in the panel's
    // model.
    this.shell.pushSlidePanel(FolderFilter, new SlidePanelModel({ title, buttons, data }));
  }
}
