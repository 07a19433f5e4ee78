/*
 * Offers two buttons for the recording of a workflow document: one tells the server to stop
 * recording, the other saves the recording as an XML file. Both requests go by the Id of the
 * document passed in. The text that is saved comes from that document's own Recording field, and a
 * successful stop empties the same field.
 */
import { Component, inject, input } from '@angular/core';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { WFDocument } from '@client/data/records/workflow-records';
import { resultOf } from '@client/data/server/answers';
import { DownloadService } from '@client/data/server/download-service';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';

/** What can be done with the recording of a workflow, which those who design it have asked for. */
@Component({
  selector: 'app-workflow-recording',
  template: `
    <button type="button" class="link-button" (click)="stopWFRecording()">
      {{ strings.stopclear }}
    </button>
    <button type="button" class="link-button" (click)="downloadWFRecording()">
      {{ strings.download }}
    </button>
  `,
  styleUrl: '../../../platform/components/link-button.scss',
  styles: `
    /* A press beside "Download" must not clear what is to be saved. */
    :host {
      display: flex;
      flex-wrap: wrap;
      column-gap: var(--ox-space-4);
    }
  `,
})
export class WorkflowRecording {
  readonly document = input.required<WFDocument>();

  protected readonly strings = appStrings;
  private readonly asking = new ServerQuestion();
  private readonly downloads = inject(DownloadService);
  private readonly stopping = new ServerChange();
  private readonly workflowService = inject(WorkflowService);

  protected downloadWFRecording(): void {
    // Both values are read at the press, so the file belongs to the document shown then, even if
    // the input changes before the answer comes.
    const { Id, Recording } = this.document();
    this.asking
      .ask(this.workflowService.getWFRecordings({ WFDocumentId: Id! }))
      .subscribe(async (answer) => {
        // The server only says whether there still is one.
        if (resultOf(answer)) {
          // The writer is loaded only once the server has confirmed, so the component starts
          // without it.
          const { writeRecording } = await import('./recording-file');
          const xml = writeRecording(Recording!);
          await this.downloads.download(xml, `${appStrings.recording}.xml`, 'text/xml');
        }
      });
  }

  protected stopWFRecording(): void {
    // Kept from the moment of the press: the input may hold another document when the answer
    // comes, and the field emptied then must belong to the one that was stopped.
    const document = this.document();
    this.stopping
      .run(
        this.workflowService.setWorkflowState({ WFDocumentId: document.Id!, StopRecording: true }),
      )
      .subscribe((answer) => {
        if (resultOf(answer)) {
          // Changes the very object that came through the input, so others who hold it find the
          // recording gone as well.
          document.Recording = '';
        }
      });
  }
}
