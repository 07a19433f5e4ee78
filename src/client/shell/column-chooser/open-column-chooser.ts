/*
 * Opens the column chooser in a slide-out, with a title, two buttons and the data that tells whose
 * columns it changes.
 */
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxShellService } from '@platform/shell/shell-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { ColumnChooser } from './column-chooser';
import type { ColumnChooserData } from './column-chooser';

/** Lets the user choose the columns of a list. */
export function openColumnChooser(
  shell: OxShellService,
  title: AppStringKey,
  data: ColumnChooserData,
): void {
  // The buttons get their handlers from ColumnChooser when it starts: the one with the id 'save'
  // stores the columns, and the other just closes the panel. Renaming that id would leave nothing
  // that saves.
  shell.pushSlidePanel(
    ColumnChooser,
    new SlidePanelModel({
      title: oxStrKey(appStrings.$id, title),
      buttons: [
        { id: 'save', labelText: appStrings.save, style: OxButtonStyle.Primary },
        { id: 'cancel', labelText: appStrings.cancel, style: OxButtonStyle.Secondary },
      ],
      data,
    }),
  );
}
