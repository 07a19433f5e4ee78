import { spawn } from 'node:child_process';
import { delimiter, join, sep } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

const isWindows = process.platform === 'win32';
const pathName = Object.keys(process.env).find((name) => name.toUpperCase() === 'PATH') ?? 'PATH';

/** The folders that commands are looked up in, without those that npm adds for installed packages. */
export const hostPath = (process.env[pathName] ?? '')
  .split(delimiter)
  .filter((folder) => folder && !folder.includes(`${sep}node_modules${sep}.bin`));

/**
 * Starts a command in the project's folder. The project's own packages come first on its path, and
 * with them the pinned Node, whichever one runs this script.
 */
export function start(command, commandArguments, options = {}) {
  return spawn(command, commandArguments, {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    // Commands of packages are batch files there, which only a shell starts.
    shell: isWindows,
    ...options,
    env: {
      ...process.env,
      [pathName]: [join(root, 'node_modules', '.bin'), ...hostPath].join(delimiter),
      ...options.env,
    },
  });
}

/** Runs a command to its end and tells whether it succeeded. */
export function run(command, commandArguments, options) {
  return finished(start(command, commandArguments, options));
}

/** Like `run`, but with the machine's own Node, since the pinned one may be about to be replaced. */
export function runOnHost(command, commandArguments, options = {}) {
  const env = { [pathName]: hostPath.join(delimiter), ...options.env };
  return run(command, commandArguments, { ...options, env });
}

export function finished(child) {
  return new Promise((resolve) => {
    child.on('error', (error) => {
      console.error(error.message);
      resolve(false);
    });
    child.on('close', (code) => resolve(code === 0));
  });
}

/** Ends the script with a message, without the stack that would hide it. */
export function fail(message) {
  console.error(`\n${message}`);
  process.exit(1);
}
