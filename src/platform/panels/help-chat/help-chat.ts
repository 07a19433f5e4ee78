/*
 * Shows the help bot's conversation according to the connection status on its model. Initialising
 * it passes that model to the service, and the service and its connection write the status back: a
 * failure shows an alert, being online shows the conversation, and any other status shows nothing.
 * The messages live in the service and so outlast this component. It also handles focus and
 * scrolling, and offers clicked links in answers to the application.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxEvents } from '@platform/core/events';
import { helpPanelStrings } from '../help-panel/help-panel-strings';
import { OxChatStatus } from './chat-channels';
import type { OxChatModel } from './chat-model';
import { OxConversation } from './conversation';
import { OxShellHelpChatService } from './help-chat-service';

/** The conversation with the help bot. */
@Component({
  selector: 'ox-shell-help-chat',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxConversation],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-help-chat">
      @if (model.connectionStatus === chatStatus.FailedToConnect) {
        <p class="ox-shell-help-chat-error" role="alert">{{ strings.chatFailureToConnect }}</p>
      } @else if (model.connectionStatus === chatStatus.Online) {
        <ox-conversation
          id="oxChat"
          [messages]="chat.feed?.value ?? []"
          [user]="chat.chatUser"
          (sendMessage)="chat.sendMessage($event.message)"
        />
      }
    </div>
  `,
  styles: `
    ox-shell-help-chat,
    .ox-shell-help-chat {
      display: block;
      height: 100%;
    }

    .ox-shell-help-chat-error {
      margin: 0;
      padding: var(--ox-space-2);
      color: var(--ox-color-error);
    }
  `,
  host: { '(document:click)': 'followLink($event)' },
})
export class IOxShellHelpChat extends OxBaseComponent<OxChatModel> {
  @Output() readonly oxOnChatLinkClick = new EventEmitter<OxComponentEventArgs>();

  protected readonly chat = inject(OxShellHelpChatService);
  protected readonly chatStatus = OxChatStatus;
  protected readonly strings = helpPanelStrings;
  private conversation?: OxConversation;

  /**
   * Angular sets this with undefined when the conversation leaves the view. Focus moves only when
   * one appears, not when the query merely reports it again, and the timeout lets the running view
   * check finish first.
   */
  @ViewChild(OxConversation)
  protected set shownConversation(conversation: OxConversation | undefined) {
    if (conversation && !this.conversation) {
      setTimeout(() => conversation.setFocus());
    }
    this.conversation = conversation;
  }

  override getDefaultModel(): Partial<OxChatModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'IOxShellHelpChat',
      configKey: 'ox.shell.help.panel',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.chat.open(this.model);
    this.subs.sink = this.oxComponentShared.oxEvents.on(OxEvents.SidebarOpened).subscribe(() => {
      // Until the status is online there is no conversation, and the event does nothing.
      this.conversation?.scrollToBottom();
      this.conversation?.setFocus();
    });
  }

  /** Links in answers are the application's, if it wants them. */
  protected followLink(event: Event): void {
    // Every click in the document arrives here. Its target may be the icon or bold text inside a
    // link, so the search goes upwards to the class that formatMarkdown writes.
    const link = (event.target as Element).closest<HTMLAnchorElement>('a.ox-chat-link');
    if (link?.href) {
      this.oxEventHandler('oxOnChatLinkClick', { href: link.href });
      // Only a handler in the model keeps the browser from following the link; listening to the
      // output doesn't.
      if (this.model.oxOnChatLinkClick) {
        event.preventDefault();
      }
    }
  }
}
