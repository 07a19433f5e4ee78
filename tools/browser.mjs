import { accessSync, constants, existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fail, hostPath, run } from './run.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const macBrowser = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/**
 * Path of the browser for the tests: the one named in CHROMIUM_PATH, else the machine's own.
 * Undefined when there is none; Playwright then looks for the one it downloads itself.
 */
export function findBrowser() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  const paths = hostPath.flatMap((folder) => names.map((name) => join(folder, name)));
  return [...paths, macBrowser].find(isExecutable);
}

/** Makes sure that there is a browser for the tests. */
export async function installBrowser() {
  const browser = findBrowser();
  if (browser) {
    if (!isExecutable(browser)) fail(`CHROMIUM_PATH names no program: ${browser}`);
    return;
  }
  if (isDebian() && process.getuid?.() === 0) {
    console.log('Installing Chromium ...');
    const env = { DEBIAN_FRONTEND: 'noninteractive' };
    const packages = ['chromium', 'fonts-liberation'];
    if (
      (await run('apt-get', ['update', '-q'], { env })) &&
      (await run('apt-get', ['install', '-qy', '--no-install-recommends', ...packages], { env }))
    ) {
      return;
    }
  }
  if (await run('playwright', ['install', 'chromium'])) return;
  fail(
    'The browser tests need Chromium or Chrome. Install one so that it is found on the PATH, ' +
      'or name its program in the environment variable CHROMIUM_PATH.',
  );
}

function isDebian() {
  return (
    existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
  );
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
