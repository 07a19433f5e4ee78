import { startOfToday } from 'date-fns';
import { Subject, Subscription, delay, filter } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxChatStatus } from './chat-channels';
import type { OxChatActivity, OxChatChannel } from './chat-channels';
import { formatMarkdown } from './chat-markdown';
import type { OxChatMessage, OxChatModel } from './chat-model';

/** How long after the connection the bot begins, in milliseconds. */
const welcomeDelay = 50;

/** A conversation with a bot, whose answers become messages. */
export class OxChatBotConnection {
  readonly responses = new Subject<OxChatMessage>();
  private readonly subscriptions = new Subscription();

  constructor(
    private readonly channel: OxChatChannel,
    private readonly chatModel: OxChatModel,
    private readonly international: OxInternationalizationService,
  ) {}

  /** Begins the conversation. The bot welcomes the user each time that the connection stands. */
  initialize(welcomeText: string): void {
    const { channel, chatModel, subscriptions } = this;
    subscriptions.add(channel.status.subscribe((status) => (chatModel.connectionStatus = status)));
    subscriptions.add(
      channel.status
        .pipe(
          filter((status) => status === OxChatStatus.Online),
          delay(welcomeDelay),
        )
        .subscribe(() => this.say(welcomeText, startOfToday())),
    );
    subscriptions.add(
      channel.activities.subscribe({
        next: (activity) => this.onResponse(activity),
        // The status tells of it.
        error: () => undefined,
      }),
    );
  }

  end(): void {
    this.subscriptions.unsubscribe();
    this.channel.end();
  }

  sendMessage({ author, text }: OxChatMessage): Observable<unknown> {
    return this.channel.post({ type: 'message', from: { id: author.id ?? '' }, text });
  }

  /** Adds a message in the name of the bot. */
  say(text: string, timestamp = new Date()): void {
    this.responses.next({ author: this.botUser, text, textFormat: 'html', timestamp });
  }

  /** The channel also repeats what the user has written. */
  private onResponse({ type, from, text = '', timestamp, attachments }: OxChatActivity): void {
    if (from && from.id === this.botUser.id) {
      this.responses.next({
        author: this.botUser,
        text: type === 'message' ? formatMarkdown(text) : text,
        textFormat: 'html',
        timestamp: this.international.parseDate(timestamp),
        typing: type === 'typing',
        attachments,
      });
    }
  }

  private get botUser(): OxChatMessage['author'] {
    return { id: this.chatModel.botUserId };
  }
}
