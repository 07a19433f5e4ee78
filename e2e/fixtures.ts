import { readFile } from 'node:fs/promises';
import { AxeBuilder } from '@axe-core/playwright';
import { test as base, expect, type Page } from '@playwright/test';
import { SampleServer } from './sample-server.ts';

export { expect };

interface TestFixtures {
  /** What the page reported as an error. A test that provokes errors empties it at its end. */
  errors: string[];
}

interface WorkerFixtures {
  /** Lets the pages of a file's tests load and run more than the client does. */
  withoutPolicy: boolean;
  server: SampleServer;
}

/** Each worker has its own sample server, which begins every test in its first state. */
export const test = base.extend<TestFixtures, WorkerFixtures>({
  withoutPolicy: [false, { option: true, scope: 'worker' }],
  server: [
    async ({ withoutPolicy }, use) => {
      const server = await SampleServer.start({ withoutPolicy });
      await use(server);
      await server.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ server }, use) => {
    await server.reset();
    await use(server.address);
  },
  errors: [
    async ({ page }, use) => {
      const errors: string[] = [];
      page.on('pageerror', (error) => errors.push(String(error)));
      page.on('console', (message) => {
        if (message.type() === 'error') errors.push(message.text());
      });
      await use(errors);
      expect(errors, 'errors in the console').toEqual([]);
    },
    { auto: true },
  ],
});

/** Whether the test sees the client as on a phone. */
export function isPhone(): boolean {
  return test.info().project.name === 'phone';
}

/** Fails when axe finds something serious on the page, but for what a library is to blame for. */
export async function expectAccessible(
  page: Page,
  { element, rules = [] }: { element?: string; rules?: string[] } = {},
): Promise<void> {
  // What fades is hard to read for a moment only.
  await page.evaluate(() => {
    const ending = document
      .getAnimations()
      .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
    for (const animation of ending) animation.finish();
  });
  const axe = new AxeBuilder({ page }).disableRules(rules);
  const { violations } = await (element ? axe.exclude(element) : axe).analyze();
  const findings = violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(
      ({ id, help, nodes }) => `${id}: ${help}\n  ${nodes.map((node) => node.html).join('\n  ')}`,
    );
  expect(findings, 'serious findings of axe').toEqual([]);
}

/** Waits until the page gives up a call whose answer it no longer needs. */
export async function waitForDropped(page: Page, operation: string): Promise<void> {
  await page.waitForEvent('requestfailed', (request) => request.url().endsWith(`/${operation}`));
}

/** Puts sections into the application's configuration, also for windows that the page opens. */
export async function configure(page: Page, sections: object): Promise<void> {
  await page.context().route('**/sysconfig.json', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), ...sections } });
  });
}

/** The file that an action has the browser save. */
export async function savedFile(
  page: Page,
  act: () => Promise<void>,
): Promise<{ name: string; content: Buffer }> {
  const saving = page.waitForEvent('download');
  await act();
  const download = await saving;
  return { name: download.suggestedFilename(), content: await readFile(await download.path()) };
}

/** Keeps a picture of the page in "test-results/screens", to be looked at. */
export async function takeScreenshot(page: Page, name: string): Promise<void> {
  const { project } = test.info();
  const path = `test-results/screens/${name}-${project.name}.png`;
  await page.screenshot({ path, scale: 'css' });
}
