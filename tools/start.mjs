/*
 * Installs packages, builds the client, then runs the sample server with the arguments given to
 * this script.
 */
import { installPackages } from './packages.mjs';
import { fail, finished, run, start } from './run.mjs';

await installPackages();
if (!(await run('npm', ['run', '--silent', 'build']))) fail('The client could not be built.');

const server = start('node', ['sample-server/main.ts', ...process.argv.slice(2)]);
let stopped = false;
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.on(signal, () => {
    stopped = true;
    server.kill(signal);
  });
}
// A server killed by a signal has no exit code 0, hence `stopped`.
process.exitCode = (await finished(server)) || stopped ? 0 : 1;
