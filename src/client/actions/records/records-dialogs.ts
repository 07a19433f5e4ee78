/*
 * Chooses the documents for a records dialog, builds its title and buttons, and pushes it onto the
 * shell's sliding panel. Rows of a list and the document in the viewer come in by separate
 * methods, which differ in where a newer change stamp is looked up, and then share one private
 * method that opens the panel. The documents passed on are wrapped so that their stamp is read
 * anew at each access. A name selects the dialog's component, its title and its warning, so each
 * key of the table must also be a key of the app strings.
 */
import { Injectable, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { Utilities } from '@client/data/conversions/utilities';
import { Notices } from '@client/data/notices';
import type { ResultRow } from '@client/data/results/result-row';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { createSaveButtons } from '@client/shell/dialogs/dialog-buttons';
import { documentsOf, openDocumentOf } from './chosen-document';
import type { ChosenDocument } from './chosen-document';
import { CutoffDateDialog } from './cutoff-date-dialog';
import { FreezeDialog } from './freeze-dialog';
import { RecordCategoryDialog } from './record-category-dialog';
import { UnfreezeDialog } from './unfreeze-dialog';

/** The dialogs, by their titles, with what users read when they have chosen no document. */
const dialogs = {
  recordCategory: { component: RecordCategoryDialog, warning: 'mustSelectOneDoc' },
  freeze: { component: FreezeDialog, warning: 'selectEntity' },
  unfreeze: { component: UnfreezeDialog, warning: 'notFrozen' },
  cutoff: { component: CutoffDateDialog, warning: 'selectEntity' },
} satisfies Record<string, { component: Type<unknown>; warning: AppStringKey }>;

export type RecordsDialogName = keyof typeof dialogs;

/** Opens the dialogs that change how long documents are kept. */
@Injectable({ providedIn: 'root' })
export class RecordsDialogs {
  private readonly dataStore = inject(DataStoreService);
  private readonly notices = inject(Notices);
  private readonly results = inject(SearchGridResultService);
  private readonly shell = inject(OxShellService);

  /** For the documents among the selected rows. */
  openForRows(name: RecordsDialogName, rows: readonly ResultRow[]): void {
    // The lookup by id runs when the stamp is read, not while the rows are mapped, so a list that
    // has been refreshed in the meantime supplies the newer value.
    const documents = documentsOf(rows).map((document) =>
      withPresentStamp(document, (id) => this.results.getModifiedTicks(id)),
    );
    if (documents.length) {
      this.open(name, documents);
    } else {
      // No dialog opens on this path. The warning depends on the dialog, and the text for an item
      // is offered to it as a format argument.
      const text = appStrings[dialogs[name].warning];
      this.notices.askToSelect(Utilities.FormatString(text, appStrings.item));
      this.shell.collapseSlidingPanel();
    }
  }

  openForDocument(name: RecordsDialogName, data: ViewerDataModel): void {
    const readStamp = (id: string) => {
      // Peeks into the store at each read instead of keeping the data passed in, since that object
      // holds the old stamp once the document is loaded again. The id is compared because the
      // viewer may show another document by then, whose stamp would be wrong for this one.
      const open = this.dataStore.peek<ViewerDataModel>(DataStoreKeys.ViewerData);
      return open?.documentId() === id ? open.getModifiedTicks() : undefined;
    };
    this.open(name, [withPresentStamp(openDocumentOf(data), readStamp)]);
  }

  private open(name: RecordsDialogName, data: readonly ChosenDocument[]): void {
    const buttons = createSaveButtons();
    // The ids matter beyond this method: the unfreeze dialog looks for 'Close' to show that button
    // in place of the others when no freeze is found.
    if (name === 'cutoff') {
      buttons.push({ id: 'Clear', labelText: appStrings.clear, style: OxButtonStyle.Outline });
    } else if (name === 'unfreeze') {
      buttons.push({ id: 'Close', labelText: appStrings.close, style: OxButtonStyle.Secondary });
    }
    const model = new SlidePanelModel({ title: appStrings[name], buttons, data });
    this.shell.pushSlidePanel(dialogs[name].component, model);
  }
}

/** List and viewer may load a document anew, with a new stamp, before the dialog saves. */
function withPresentStamp(
  { ModifiedTicks, ...document }: ChosenDocument,
  readStamp: (id: string) => unknown,
): ChosenDocument {
  // The original stamp is split off first and stays in the closure as the fallback, while the
  // other fields are copied as they are.
  return {
    ...document,
    // Must stay a getter. The records service spreads the document into its save package, which
    // reads the stamp at that moment; a spread made earlier would turn it into a fixed value.
    // Opened with 1 and loaded again with 2, it gives 2; when the reader finds nothing, it gives
    // 1.
    get ModifiedTicks() {
      return readStamp(document.DocumentId) ?? ModifiedTicks;
    },
  };
}
