import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fail, root, runOnHost } from './run.mjs';

/** Installs the packages of the lock file, unless exactly these are installed already. */
export async function installPackages() {
  if (areInstalled()) return;
  console.log('Installing packages ...');
  if (!(await runOnHost('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']))) {
    fail('The packages could not be installed. The message of npm above says why.');
  }
}

function areInstalled() {
  const wanted = readPackages('package-lock.json');
  // npm writes this copy once an installation is complete.
  const installed = readPackages('node_modules/.package-lock.json');
  const isInPlace = ([path, { version, optional }]) =>
    // Packages for other operating systems are optional and left out.
    installed[path] ? installed[path].version === version : optional || path === '';
  return (
    Object.entries(wanted).every(isInPlace) && Object.keys(installed).every((path) => wanted[path])
  );
}

function readPackages(lockFile) {
  try {
    return JSON.parse(readFileSync(join(root, lockFile), 'utf8')).packages;
  } catch {
    return {};
  }
}
