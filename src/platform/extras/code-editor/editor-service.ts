/*
 * Opens code editors in a large dialog and shows messages about refused texts in a panel. The
 * model from getEditorTextBoxModel opens the dialog when its search bar is clicked and keeps the
 * reference, which closeEditor uses later. The editor inside the dialog reports through
 * hasUnsavedText, which the dialog's Escape rule reads. The service is provided in root, so its
 * users share that callback and the one dialog reference.
 */
import { Inject, Injectable } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { selectionListStrings } from '@platform/components/selection-list/selection-list-strings';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import type { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDialogSize, OxMessageStatus } from '@platform/core/enums/dialog-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import type { OxMessagePanelPort } from '@platform/core/ports/message-panel-port';
import { dialogStrings } from '@platform/core/strings/dialog-strings';
import { oxStrKey } from '@platform/core/utils/text';

export interface OxEditorTextBoxOptions {
  labelText?: string;
  dialogTitle: string;
  /** Holds the editor. */
  template: TemplateRef<unknown>;
}

/** Opens the dialog that holds a code editor, and tells what is wrong with the text. */
@Injectable({ providedIn: 'root' })
export class OxEditorService extends OxServiceBase {
  /** Tells whether the open editor holds a text that isn't saved. */
  hasUnsavedText?: () => boolean;
  /**
   * Set only by the click handler in getEditorTextBoxModel; a dialog opened by calling showEditor
   * directly is out of closeEditor's reach.
   */
  private dialog?: OxDialogRef;

  constructor(
    sharedService: OxSharedService,
    private readonly dialogs: OxDialogService,
    @Inject(OX_MESSAGE_PANEL_PORT) private readonly messagePanels: OxMessagePanelPort,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxEditorService', configKey: 'ox.editor' };
  }

  showEditor(title: string, template: TemplateRef<unknown>): OxDialogRef | undefined {
    return this.dialogs.custom({
      title,
      template,
      applyContentTemplate: true,
      size: OxDialogSize.Large,
      height: 500,
      closeButton: true,
      icon: '',
      overlappable: true,
      // Asked through a function, because the editor sets hasUnsavedText only once it has been
      // created in the dialog; while there is none, the answer is false.
      ignoresEscape: () => !!this.hasUnsavedText?.(),
    });
  }

  /** The model of a text box that shows the text, with a pencil that opens the editor. */
  getEditorTextBoxModel(options: OxEditorTextBoxOptions): OxTextBoxModel {
    const { labelText, dialogTitle, template } = options;
    return {
      id: 'txtEditor',
      readonly: true,
      labelText,
      spellcheck: false,
      enableSearch: true,
      searchOnly: true,
      searchTitle: oxStrKey(selectionListStrings.$id, 'edit'),
      searchIconClass: 'mdi-pencil',
      oxOnSearchBarClick: () => (this.dialog = this.showEditor(dialogTitle, template)),
    };
  }

  /** Closes the dialog that was opened last. */
  closeEditor(): void {
    this.dialog?.close();
  }

  showEditorError(message: string): void {
    // The button's handler runs after open has returned, so close is assigned by then; calling it
    // while the panel is still being opened would throw.
    const close = this.messagePanels.open({
      status: OxMessageStatus.Error,
      message,
      width: 400,
      buttons: [{ id: 'ok', labelText: dialogStrings.ok, oxOnClick: () => close() }],
    });
  }
}
