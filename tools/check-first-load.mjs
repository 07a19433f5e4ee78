// Adds up what a browser transfers until the first page is ready for the user.
import { chromium } from '@playwright/test';
import { startServer } from '../sample-server/server.ts';
import { findBrowser } from './browser.mjs';
import { fail, root } from './run.mjs';

/**
 * In kB of 1000 bytes, counted as transferred, headers included.
 */
const limit = 250;

/**
 * Port 0 lets the system choose a free port, so the page has to be opened by server.address.
 */
const server = await startServer({ port: 0, clientFolder: `${root}dist/client` });
const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();
const requests = [];
// Listens before the page is opened, or the document's own request would be missing from the sum.
page.on('request', (request) => requests.push(request));
// Usable means that the user can type.
await page.addInitScript(() => {
  new MutationObserver((_changes, observer) => {
    if (document.querySelector('form input')) {
      window.usableSince = Date.now();
      observer.disconnect();
    }
  }).observe(document, { childList: true, subtree: true });
});
await page.goto(server.address);
/**
 * A timeout gives undefined instead of ending the script here, so the browser and server are still
 * closed and the list is printed before the failure is told. Without a time no script counts as
 * later, because comparing with undefined is false.
 */
const usableSince = await page
  .waitForFunction(() => window.usableSince)
  .then((value) => value.jsonValue())
  .catch(() => undefined);
// Waits for the fonts, whose requests start only when text needs them, so that they are counted
// too.
await page.evaluate(() => document.fonts.ready);

const loads = await Promise.all(
  requests.map(async (request) => {
    // Sizes are final only once the body has arrived. A request without a response gives null,
    // which the ?. passes over.
    await (await request.response())?.finished();
    const { responseBodySize, responseHeadersSize } = await request.sizes();
    return {
      pathname: new URL(request.url()).pathname,
      size: (responseBodySize + responseHeadersSize) / 1000,
      // Pictures and fonts follow the form that shows them; a script that follows has time.
      isLater: request.resourceType() === 'script' && request.timing().startTime > usableSince,
    };
  }),
);
await browser.close();
await server.close();

const needed = loads.filter(({ isLater }) => !isLater);
needed.sort((one, other) => other.size - one.size);
const format = (size) => `${size.toFixed(1).padStart(7)} kB`;
for (const { pathname, size } of needed) console.log(`${format(size)}  ${pathname}`);
const total = needed.reduce((sum, { size }) => sum + size, 0);
console.log(`${format(total)}  in all, of at most ${limit} kB`);
if (!usableSince) fail('The first page showed no form.');
if (total > limit) fail('The first page loads too much. Load what it does not show later.');
