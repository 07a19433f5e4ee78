/*
 * Runs the stages in order and the steps within a stage side by side. Steps record their outcome
 * in `results`: a failure lets the rest of its stage finish, but skips the next stage and makes
 * the exit code 1.
 */
import { availableParallelism } from 'node:os';
import { installBrowser } from './browser.mjs';
import { installPackages } from './packages.mjs';
import { finished, start } from './run.mjs';

// Each step is a script of package.json, so that it can be run alone: "npm run lint".
const stages = [
  ['build', 'build:test', 'unit', 'types', 'lint', 'server:test', 'format:check', 'imports'],
  ['first-load', 'browser'],
];

const results = { passed: 0, failed: [] };

/** Runs a step and shows its output in one piece, since others run at the same time. */
async function runStep(name) {
  const began = performance.now();
  const step = start('npm', ['run', '--silent', name], {
    stdio: ['ignore', 'pipe', 'pipe'],
    env: process.stdout.isTTY ? { FORCE_COLOR: '1' } : { NO_COLOR: '1' },
  });
  const output = [];
  step.stdout.on('data', (data) => output.push(data));
  step.stderr.on('data', (data) => output.push(data));
  // `finished` waits for `close`, which comes after both pipes have ended, so `output` is complete
  // by then.
  const succeeded = await finished(step);
  const seconds = ((performance.now() - began) / 1000).toFixed(1);
  console.log(`\n=== ${name}: ${succeeded ? 'passed' : 'FAILED'} after ${seconds} s`);
  process.stdout.write(Buffer.concat(output));
  if (succeeded) results.passed++;
  else results.failed.push(name);
}

async function runStage(steps) {
  console.log(`\nRunning ${steps.join(', ')} ...`);
  const waiting = [...steps];
  // `shift` takes a step before anything is awaited, so no two lanes run the same one.
  const runWaiting = async () => {
    while (waiting.length) await runStep(waiting.shift());
  };
  // 8 processors give 4 lanes; 1 gives 0, raised to 1, since without a lane no step would run and
  // the stage would pass.
  const lanes = Math.max(1, Math.floor(availableParallelism() / 2));
  await Promise.all(Array.from({ length: lanes }, runWaiting));
}

const began = performance.now();
await installPackages();
await installBrowser();
for (const steps of stages) {
  if (!results.failed.length) await runStage(steps);
}
const seconds = Math.round((performance.now() - began) / 1000);
console.log(`\nFinished after ${seconds} s.`);
if (results.failed.length) console.log(`Failed: ${results.failed.join(', ')}`);
console.log(`Steps: ${results.passed} passed, ${results.failed.length} failed`);
process.exitCode = results.failed.length ? 1 : 0;
