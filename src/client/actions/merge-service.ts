import { Injectable, inject } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { RetrieveEvents } from '@client/data/client-events';
import { Utilities } from '@client/data/conversions/utilities';
import { VyrEventService } from '@client/data/event-service';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import { DocumentService } from '@client/data/proxies/document-service';
import type { ResultRow } from '@client/data/results/result-row';
import { ServerChange } from '@client/data/server/server-requests';
import type { PromptDialogBody } from '@client/shell/prompt-panel/prompt-dialog-body';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { appStrings } from '@client/strings/app-strings';

/** Makes one document of several. */
@Injectable({ providedIn: 'root' })
export class MergeService {
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly merging = new ServerChange();
  private readonly shell = inject(OxShellService);

  /** Asks whether the others are to be merged into the first document. */
  ask(documents: readonly ResultRow[]): void {
    const [{ Title }] = documents;
    const prompt = new GenericDialogViewModel<PromptDialogBody>({
      title: appStrings.resultActionsMerge,
      hideClose: true,
      dialogBody: {
        message: [Utilities.FormatString(appStrings.mergeMessage, documents.length, Title)],
      },
      buttons: [
        {
          id: 'ok',
          labelText: appStrings.ok,
          style: OxButtonStyle.Primary,
          oxOnClick: () => this.merge(documents),
        },
        {
          id: 'cancel',
          labelText: appStrings.cancel,
          style: OxButtonStyle.Secondary,
          oxOnClick: () => this.shell.popSlidePanel(prompt),
        },
      ],
    });
    this.shell.pushSlidePanel(PromptPanel, prompt);
  }

  private merge(documents: readonly ResultRow[]): void {
    const [DestinationDocumentId, ...SourceDocumentIds] = documents.map(({ Id }) => Id);
    this.merging
      .run(this.documentService.mergeDocuments({ DestinationDocumentId, SourceDocumentIds }))
      .subscribe(() => {
        this.events.broadcast(RetrieveEvents.RefreshGridResult, DestinationDocumentId);
        // The menu below speaks of documents that are gone.
        this.shell.collapseSlidingPanel();
      });
  }
}
