/*
 * Keeps one bot conversation for the whole application and offers its messages through a feed that
 * views read. Opening and clearing both ask the application for a token and a user id, but opening
 * keeps a running conversation while clearing replaces it. Beginning one loads the connection
 * code, opens a channel and passes the bot's answers into the feed. The feed object also
 * identifies the current attempt, so that an overtaken one can tell and give up.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, of, take } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { helpPanelStrings } from '../help-panel/help-panel-strings';
import type { OxChatBotConnection } from './chat-bot-connection';
import { OxChatChannels, OxChatStatus } from './chat-channels';
import type { OxChatBotConfig, OxChatMessage, OxChatModel } from './chat-model';

/** Owns the application's one conversation with the help bot, which goes on while nobody looks. */
@Injectable({ providedIn: 'root' })
export class OxShellHelpChatService extends OxServiceBase {
  /** The messages of the conversation; missing until there is one. */
  feed?: BehaviorSubject<readonly OxChatMessage[]>;
  /** Who talks to the bot. */
  chatUser: OxChatMessage['author'] = {};
  private connection?: OxChatBotConnection;

  constructor(
    sharedService: OxSharedService,
    private readonly channels: OxChatChannels,
    private readonly international: OxInternationalizationService,
    private readonly log: OxLogService,
    sessionScope: OxSessionScope,
  ) {
    super(sharedService);
    // The next user must not find the messages of the one before.
    sessionScope.onUserChange(() => this.end());
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxShellHelpChatService', configKey: 'ox.shell.help.panel' };
  }

  /**
   * Takes one answer at most. A model without the callback yields undefined, with which no
   * conversation begins.
   */
  getChatConfig(chatModel: OxChatModel, force: boolean): Observable<OxChatBotConfig | undefined> {
    return chatModel.oxOnGetChatBotConfig?.(force).pipe(take(1)) ?? of(undefined);
  }

  getWelcomeMessage({ welcomeMessage }: OxChatModel): string {
    const text = typeof welcomeMessage === 'function' ? welcomeMessage() : welcomeMessage;
    return text || helpPanelStrings.chatWelcomeMessage;
  }

  /** Goes on with the conversation, or begins it. */
  open(chatModel: OxChatModel): void {
    this.getChatConfig(chatModel, false).subscribe({
      next: (config) => config && this.initialize(config, chatModel),
      // A failed question leaves a running conversation alone; it is reported only when there is
      // none.
      error: (error: unknown) => !this.feed && this.fail(chatModel, error),
    });
  }

  /** Begins another conversation. */
  clearChat(chatModel: OxChatModel): void {
    this.getChatConfig(chatModel, true).subscribe({
      next: (config) => config && void this.begin(config, chatModel),
      error: (error: unknown) => this.fail(chatModel, error),
    });
  }

  /**
   * With a conversation running, only the user id is taken over and the new token goes unused.
   */
  initialize(config: OxChatBotConfig, chatModel: OxChatModel): void {
    if (this.feed) {
      this.chatUser = { id: config.UserId };
    } else {
      void this.begin(config, chatModel);
    }
  }

  /**
   * During either await the conversation may be ended or begun anew. This run therefore compares
   * its own feed with the current one: a channel that comes too late is closed, and an error of an
   * overtaken run is dropped.
   */
  private async begin(config: OxChatBotConfig, chatModel: OxChatModel): Promise<void> {
    this.end();
    const feed = new BehaviorSubject<readonly OxChatMessage[]>([]);
    this.feed = feed;
    this.chatUser = { id: config.UserId };
    chatModel.connectionStatus = OxChatStatus.Connecting;
    try {
      const { OxChatBotConnection } = await import('./chat-bot-connection');
      const channel = await this.channels.open(config.Token);
      if (feed !== this.feed) {
        channel.end();
        return;
      }
      this.connection = new OxChatBotConnection(channel, chatModel, this.international);
      // Must come before initialize, since a Subject doesn't repeat what it emitted earlier.
      this.connection.responses.subscribe((message) => this.add(message));
      this.connection.initialize(this.getWelcomeMessage(chatModel));
    } catch (error) {
      if (feed === this.feed) {
        this.end();
        this.fail(chatModel, error);
      }
    }
  }

  /**
   * Removing the feed also makes a begin that is still waiting give up.
   */
  private end(): void {
    this.connection?.end();
    this.connection = undefined;
    this.feed = undefined;
  }

  private fail(chatModel: OxChatModel, error: unknown): void {
    this.log.error('The help chat could not be opened.', error);
    chatModel.connectionStatus = OxChatStatus.FailedToConnect;
  }

  /**
   * Builds a new array each time, because the view notices changes by reference.
   */
  private add(message: OxChatMessage): void {
    this.feed?.next([...this.feed.value, message]);
  }

  /**
   * The typing placeholder stays in the feed and is merely no longer drawn once something follows
   * it. After a welcome, one question makes three entries; the answer makes four, of which three
   * are seen.
   */
  sendMessage(message: OxChatMessage): void {
    const { connection } = this;
    this.add(message);
    this.add({ author: { id: 'bot' }, typing: true });
    connection?.sendMessage(message).subscribe({
      error: () => connection.say(helpPanelStrings.chatFailureToConnect),
    });
  }
}
