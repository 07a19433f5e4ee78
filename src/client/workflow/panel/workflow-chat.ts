import { ChangeDetectionStrategy, Component, DestroyRef, inject, input } from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { isRefused, textOf } from '@client/data/server/answers';
import { ServerChange } from '@client/data/server/server-requests';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { IconButton } from '@client/shell/controls/icon-button';
import { appStrings } from '@client/strings/app-strings';
import { HistoryService } from '../history/history-service';

/** Adds a comment to the history of a document in its workflow. Each document has its own box. */
@Component({
  selector: 'app-workflow-chat',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [IconButton, OxTextBox],
  template: `
    <form (submit)="$event.preventDefault(); submitChatText()">
      <i class="mdi mdi-chat-outline" aria-hidden="true"></i>
      <ox-text-box
        modelUpdateOn="change"
        [aria-label]="strings.chatChat"
        [placeholder]="strings.chatChat"
        [readonly]="adding.isBusy"
        [value]="chatText"
        (oxOnValueChange)="chatText = $event.model['value']"
      />
      <button
        appIconButton
        type="submit"
        class="mdi mdi-send"
        [title]="strings.send"
        [attr.aria-label]="strings.send"
      ></button>
    </form>
  `,
  styles: `
    form {
      display: flex;
      align-items: center;
      gap: var(--ox-space-1);
    }

    ox-text-box {
      flex: 1;
      min-width: 0;
    }

    i {
      color: var(--ox-color-text-muted);
      font-size: 1.375rem;
    }
  `,
})
export class WorkflowChat {
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  protected readonly strings = appStrings;
  protected readonly adding = new ServerChange();
  protected chatText = '';
  private readonly destroyRef = inject(DestroyRef);
  private readonly events = inject(VyrEventService);
  private readonly history = inject(HistoryService);
  private readonly notices = inject(Notices);

  /** Sends the text, which stays in its box until the server has it. */
  protected submitChatText(): void {
    const { chatText } = this;
    const bulkViewerDataPackage = this.bulkViewerDataPackage();
    if (!chatText.trim()) {
      return;
    }
    this.adding.run(this.history.addToChat(bulkViewerDataPackage, chatText)).subscribe((answer) => {
      if (isRefused(answer)) {
        this.notices.fail(appStrings.workflowNotChanged);
        return;
      }
      this.chatText = '';
      const chat = textOf(answer);
      // Another document may be open by now.
      if (chat && !this.destroyRef.destroyed) {
        this.events.broadcast(ViewerEvents.UpdateHistory, chat);
      }
    });
  }
}
