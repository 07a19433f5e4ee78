/*
 * Lets a host page and its partners, in frames and in windows of their own, exchange messages, and
 * checks who gets the token. The first tests show partners that get context, renewals and each
 * other's messages, also across origins. The last two bring in a `Stranger`, a page of another
 * site that sends the same kinds of messages and records what it hears. Both renew the token
 * afterwards, so that the genuine partner proves the channel still works while the stranger has
 * heard nothing.
 */
import type { Frame, Page } from '@playwright/test';
import { expect, isPhone, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';

test.skip(() => isPhone(), 'Windows talk to each other in the same way everywhere.');

/**
 * The ending `.example` is reserved and belongs to no real site. `Stranger.serve` has to run
 * first, as it supplies the page.
 */
const strangerAddress = 'http://stranger.example/';
// Some partners are on other hosts.
test.use({ withoutPolicy: true });

/** What a page of another site hears, and what it says to other windows. */
class Stranger {
  /**
   * A stranger may be a frame in the host or the window that opened it. Both can evaluate code,
   * which is all that is needed here.
   */
  private readonly page: Page | Frame;

  constructor(page: Page | Frame) {
    this.page = page;
  }

  /** Serves the stranger's page, which keeps all messages that it gets. */
  static async serve(page: Page): Promise<void> {
    // The route is set on the context, so it holds for frames and popups too. In the page, `heard`
    // is assigned without a declaration, which makes it a global that later evaluations can read.
    await page.context().route(`${strangerAddress}**`, (route) =>
      route.fulfill({
        contentType: 'text/html',
        body: '<script>heard = []; onmessage = ({ data }) => heard.push(data)</script>',
      }),
    );
  }

  /** Posts messages to the window that an expression names. */
  async say(to: string, ...messages: object[]): Promise<void> {
    // Sent as source text, because `to` is an expression such as `parent[0]` that has a meaning
    // only in the stranger's page. The `*` delivers the messages whatever origin the receiver has.
    await this.page.evaluate(
      `for (const message of ${JSON.stringify(messages)}) ${to}.postMessage(message, '*')`,
    );
  }

  async heard(): Promise<unknown> {
    return this.page.evaluate('heard');
  }
}

/**
 * Frames are counted from 0 in the order of the page, and the text is the partner's own report on
 * what it last received.
 */
function partner(page: Page, number = 0) {
  return page.frameLocator(`iframe[title="Partner"] >> nth=${number}`).locator('output').first();
}

function press(page: Page, name: string): Promise<void> {
  return new Button(page, name).press();
}

for (const place of ['the same server', 'another server, and a slow host']) {
  test(`partners in frames get context and token: ${place}`, async ({ page, server }) => {
    // Both names lead to the same machine, but browsers compare origins by the host's name. The
    // one server thus counts as two.
    const partners = server.address.replace('127.0.0.1', 'localhost');
    const isSame = place === 'the same server';
    // The address carries a delay of 1000 only in the second case, where the partner must get its
    // token all the same.
    await page.goto(`/#/test/communicator${isSame ? '' : `?delay=1000&partners=${partners}`}`);
    await press(page, 'Frame a partner');
    await press(page, 'Frame a partner');
    await expect(partner(page, 0)).toHaveText('anna.keller has token 0');
    // Both frames are checked, since each has a channel of its own and a renewal must reach the
    // two of them.
    await expect(partner(page, 1)).toHaveText('anna.keller has token 0');
    await press(page, 'Renew the token');
    await expect(partner(page, 0)).toHaveText('renewed to token 1');
    await expect(partner(page, 1)).toHaveText('renewed to token 1');
  });
}

for (const place of ['the same server', 'another server']) {
  test(`a launched partner and a framed one work together: ${place}`, async ({ page, server }) => {
    const partners = server.address.replace('127.0.0.1', 'localhost');
    const isSame = place === 'the same server';
    await page.goto(`/#/test/communicator?erp=1${isSame ? '' : `&partners=${partners}`}`);
    // The wait has to begin before the press. Begun afterwards, it could miss a popup that opens
    // quickly.
    const [launched] = await Promise.all([
      page.waitForEvent('popup'),
      press(page, 'Launch a partner'),
    ]);
    const launchedState = launched.locator('output');
    await expect(launchedState).toHaveText('anna.keller has token 0 for Alderfinch, 5');
    await press(page, 'Frame a partner');
    await expect(partner(page)).toHaveText('anna.keller has token 0');

    await press(launched, 'Register');
    await expect(partner(page)).toHaveText('1 registered');
    // This notice would cover the shared text if it came after it.
    await expect(launchedState).toHaveText('1 registered');
    // A page that stands behind another window may not pass a click on to its frames.
    await page.bringToFront();
    // Index 0 is the page's main frame, so 1 is the partner, the only frame that was added.
    const frame = page.frames()[1];
    await frame.getByRole('button', { name: 'Share' }).click();
    await expect(launchedState).toHaveText('shared: a secret');
    await press(page, 'Renew the token');
    await expect(launchedState).toHaveText('renewed to token 1');
    await expect(partner(page)).toHaveText('renewed to token 1');
    // Publishing is expected to reach both partners when all pages share one origin, so this part
    // runs just for the same server.
    if (isSame) {
      await press(launched, 'Publish');
      await expect(partner(page)).toHaveText('published: news');
      await expect(launchedState).toHaveText('published: news');
    }
  });
}

test('a partner opens a menu of the web-access site through its host', async ({ page, server }) => {
  const site = `${server.address.replace('127.0.0.1', 'localhost')}/web-access`;
  await page.goto(`/#/test/communicator?erp=1&duro=${site}`);
  await press(page, 'Frame a partner');
  await expect(partner(page)).toHaveText('anna.keller has token 0');
  const [menu] = await Promise.all([
    page.waitForEvent('popup'),
    page.frames()[1].getByRole('button', { name: 'Open orders' }).click(),
  ]);
  // The value holds characters with a meaning in addresses. Encoded, it begins with
  // `https%3A%2F%2Ferp.example`, while the tildes stay as they are.
  const user = encodeURIComponent('https://erp.example~AF~Main');
  await expect(menu).toHaveURL(`${site}/menu?name=Orders&UserInfo=${user}&SrchCol=Order&ID=5`);
});

test('strangers get no token, set none and close nothing', async ({ page }) => {
  await Stranger.serve(page);
  await page.goto('/#/test/communicator');
  await press(page, 'Frame a partner');
  await expect(partner(page)).toHaveText('anna.keller has token 0');

  // The element itself is needed, not a copy of its data, because `contentFrame` leads from it to
  // the frame. It is appended last, so `parent[0]` remains the genuine partner.
  const frame = await page.evaluateHandle((address) => {
    const element = document.createElement('iframe');
    element.src = address;
    document.body.append(element);
    return element;
  }, strangerAddress);
  const stranger = new Stranger((await frame.contentFrame())!);
  // The partner's channel id is read from the address of its frame. The stranger thus uses an id
  // that is in use, and knowing it must not be enough.
  const source = page.frames()[1].url().split('channelid=')[1];
  const args = { channelId: 'new' };
  // Addressed to the host: claims to be the partner, attempts to close its channel, and a request
  // for a new channel.
  await stranger.say(
    'parent',
    { source, action: 'channel.readyForComms' },
    { source, action: 'appcommunicator.closeChannel', args: { channelId: source } },
    { source, action: 'channel.channelClosed', args: { channelId: source } },
    { source: 'new', action: 'appcommunicator.createChannel', args },
    { source: 'new', action: 'channel.readyForComms' },
  );
  // Addressed to the partner, as if from the host: a token that is not the real one, and an order
  // to close.
  await stranger.say(
    'parent[0]',
    { source, action: 'token.tokenRenewed', args: { accessToken: 'false token' } },
    { source, action: 'appcommunicator.closeChannel', args: { channelId: source } },
  );
  await press(page, 'Renew the token');
  // This one text shows that the channel is open and that the false token didn't stick.
  await expect(partner(page)).toHaveText('renewed to token 1');
  expect(await stranger.heard()).toEqual([]);
});

test('who opens a host gets no token', async ({ page, baseURL }) => {
  await Stranger.serve(page);
  await page.goto(strangerAddress);
  // `host` is assigned as a global of the opening page, so that the stranger can name that window
  // in `say`.
  const [host] = await Promise.all([
    page.waitForEvent('popup'),
    page.evaluate(`host = open('${baseURL}/#/test/communicator')`),
  ]);
  await press(host, 'Frame a partner');
  await expect(partner(host)).toHaveText('anna.keller has token 0');
  const stranger = new Stranger(page);
  await stranger.say(
    'host',
    { source: 'a', action: 'appcommunicator.createChannel', args: { channelId: 'a' } },
    { source: 'a', action: 'channel.readyForComms' },
  );
  await press(host, 'Renew the token');
  await expect(partner(host)).toHaveText('renewed to token 1');
  // Read after the renewal has reached the partner, since a token for the stranger would have been
  // sent at that time too.
  expect(await stranger.heard()).toEqual([]);
});
