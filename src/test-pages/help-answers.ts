/*
 * Supplies canned answers for a help panel and its chat. Search and completion filter one list of
 * titles, and a held-back search is let go by a later one through a shared callback. The chat
 * channel echoes what is posted and then answers it as the bot, through one stream of activities.
 */
import { BehaviorSubject, Subject, of, throwError } from 'rxjs';
import { OxChatStatus } from '@platform/panels/help-chat/chat-channels';
import type { OxChatActivity, OxChatChannel } from '@platform/panels/help-chat/chat-channels';
import type { OxHelpFacets, OxHelpModel } from '@platform/panels/help-panel/help-panel-model';

const articles = ['Printing labels', 'Printing reports', 'Orders and <i>lines</i>', 'Scanning'];
const bot = { id: 'helper' };

/**
 * Ignores case and matches anywhere, so "print" finds two titles and an empty text finds all four.
 */
function find(text: string): string[] {
  return articles.filter((article) => article.toLowerCase().includes(text.toLowerCase()));
}

/** Gives the answer that is kept back. */
let release: (() => void) | undefined;

/** Finds articles. The answer for "slow" comes only after that of the next search. */
async function search(text = ''): Promise<OxHelpFacets> {
  if (text === 'slow') {
    // Stays pending until another search calls release. A second "slow" takes over the variable,
    // so the earlier one can then no longer be let go.
    await new Promise<void>((resolve) => (release = resolve));
  }
  // Ids are places in this result: "Scanning" has 3 in the full list but 0 when "scan" is sought.
  const items = find(text).map((title, id) => ({ id, text: title, description: 'Article' }));
  const relatedItem = { extras: { ua_title: `All about ${text}` } };
  // The timer fires after this answer has been delivered, which puts the held one second.
  // Releasing a settled promise again does nothing.
  setTimeout(() => release?.());
  return {
    all: {
      items,
      limit: 3,
      answer: { highlights: `Here is how <em>${text}</em> works.`, relatedItem },
    },
    articles: { items },
  };
}

export const help: OxHelpModel = {
  facets: {},
  oxOnSearch: search,
  oxOnAutoComplete: (text) => Promise.resolve(find(text)),
  chatModel: {
    botUserId: bot.id,
    oxOnGetChatBotConfig: () => of({ Token: 'token', UserId: 'anna' }),
  },
};

/** A bot that answers everything but "fail", which doesn't reach it. */
export async function openTestChannel(): Promise<OxChatChannel> {
  // A plain Subject replays nothing, so listeners must subscribe before the first post.
  const activities = new Subject<OxChatActivity>();
  const say = (text: string) =>
    activities.next({ type: 'message', from: bot, text, timestamp: new Date().toISOString() });
  return {
    status: new BehaviorSubject(OxChatStatus.Online),
    activities,
    post: (activity) => {
      if (activity.text === 'fail') {
        return throwError(() => new Error('Refused'));
      }
      // The post succeeds at once; half a second later the user's own message comes through the
      // stream, then the reply. If end has completed the stream by then, both are dropped.
      setTimeout(() => {
        activities.next(activity);
        say(
          `You wrote **${activity.text}**:\n\n- [Read more](https://example.com/help)\n- Ask again`,
        );
      }, 500);
      return of('id');
    },
    end: () => activities.complete(),
  };
}
