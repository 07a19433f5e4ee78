// Adds up what a browser transfers until the first page is ready for the user.
import { chromium } from '@playwright/test';
import { startServer } from '../sample-server/server.ts';
import { findBrowser } from './browser.mjs';
import { fail, root } from './run.mjs';

const limit = 250;

const server = await startServer({ port: 0, clientFolder: `${root}dist/client` });
const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();
const requests = [];
page.on('request', (request) => requests.push(request));
await page.goto(server.address);
// Usable means that the user can type.
const isUsable = await page
  .locator('form input')
  .first()
  .waitFor()
  .then(() => true)
  .catch(() => false);
await page.evaluate(() => document.fonts.ready);

const loads = await Promise.all(
  requests.map(async (request) => {
    await (await request.response())?.finished();
    const { responseBodySize, responseHeadersSize } = await request.sizes();
    const { pathname } = new URL(request.url());
    return { pathname, size: (responseBodySize + responseHeadersSize) / 1000 };
  }),
);
await browser.close();
await server.close();

loads.sort((one, other) => other.size - one.size);
const format = (size) => `${size.toFixed(1).padStart(7)} kB`;
for (const { pathname, size } of loads) console.log(`${format(size)}  ${pathname}`);
const total = loads.reduce((sum, { size }) => sum + size, 0);
console.log(`${format(total)}  in all, of at most ${limit} kB`);
if (!isUsable) fail('The first page showed no form.');
if (total > limit) fail('The first page loads too much. Load what it does not show later.');
