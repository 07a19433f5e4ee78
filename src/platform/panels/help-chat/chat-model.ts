import type { Observable } from 'rxjs';
import type {
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxChatStatus } from './chat-channels';

export interface OxChatMessage {
  author: { id?: string };
  text?: string;
  /** "html" for markup, which is shown sanitised. */
  textFormat?: string;
  timestamp?: Date;
  /** Whether the message only tells that its author is writing one. */
  typing?: boolean;
  attachments?: unknown[];
}

/** What lets a user into a conversation with the bot. */
export interface OxChatBotConfig {
  Token: string;
  UserId: string;
}

export interface OxChatModel extends OxComponentModel {
  /** Asked whenever the chat opens and, with true, for a conversation of its own. */
  oxOnGetChatBotConfig?: (force: boolean) => Observable<OxChatBotConfig | undefined>;
  /** Only what this one writes is an answer. */
  botUserId?: string;
  /** Markup that the bot begins with. */
  welcomeMessage?: string | (() => string);
  /** Written by the connection. */
  connectionStatus?: OxChatStatus;
  /** Opens links in answers in place of the browser. */
  oxOnChatLinkClick?: OxComponentEventHandler;
}
