/**
 * Writes the string table as one source file beside the locale files of a build, for the people who
 * translate it. Nothing reads the file at run time. Usage: node tools/write-string-source.mjs <dist>
 */
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fail, root } from './run.mjs';

// In the order of the table.
const areas = [
  'common',
  'sign-in',
  'home',
  'retrieve',
  'viewer',
  'capture',
  'actions',
  'preferences',
  'values',
  'other',
];
const files = await readdir(join(root, 'src', 'client', 'strings', 'texts'));
const unnamed = files.filter((file) => !areas.includes(file.replace(/\.ts$/, '')));
if (unnamed.length) fail(`tools/write-string-source.mjs doesn't name ${unnamed.join(', ')}.`);

const texts = { $id: 'app.localization' };
for (const area of areas) {
  const [content] = Object.values(await import(`../src/client/strings/texts/${area}.ts`));
  Object.assign(texts, content);
}

const members = Object.entries(texts).map(([key, text]) => `  ${key} = ${JSON.stringify(text)},\n`);
const folder = join(process.argv[2], 'assets', 'locales');
await mkdir(folder, { recursive: true });
await writeFile(
  join(folder, 'app.localization.strings'),
  `// Generated from the string table; do not edit.\nexport enum AppLocalizationStrings {\n${members.join('')}}\n`,
);
