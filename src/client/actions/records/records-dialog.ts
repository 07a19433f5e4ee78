import { Directive, inject } from '@angular/core';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import type { ChosenDocument } from './chosen-document';
import { RecordsService } from './records-service';

/** Base of the dialogs that change how long the documents in the model's data are kept. */
@Directive()
export abstract class RecordsDialog extends ActionDialog {
  protected readonly records = inject(RecordsService);
  protected readonly strings = appStrings;

  protected get documents(): readonly ChosenDocument[] {
    return this.model.data as readonly ChosenDocument[];
  }
}
