import { defineConfig, devices } from '@playwright/test';
import { findBrowser } from '../tools/browser.mjs';

// Playwright asks its workers for colours, and Node would warn of the contradiction in each.
delete process.env['NO_COLOR'];

export default defineConfig({
  testDir: '.',
  outputDir: '../test-results/runs',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  workers: '75%',
  // One that passes only then is reported as flaky.
  retries: process.env['CI'] ? 1 : 0,
  // Generous, since machines that draw without a graphics card are slow under several browsers.
  timeout: 120_000,
  expect: { timeout: 20_000 },
  reporter: 'list',
  use: {
    launchOptions: { executablePath: findBrowser() },
    locale: 'en-US',
    timezoneId: 'UTC',
  },
  projects: [
    { name: 'desktop', use: { viewport: { width: 1280, height: 800 } } },
    {
      name: 'phone',
      use: { ...devices['Pixel 7'], viewport: { width: 390, height: 844 } },
    },
  ],
});
