/**
 * Puts into the start page of a build what the browser needs first and only the build knows: the
 * style sheet, which the first paint would wait for, and a preload of the icon font, which the
 * browser would ask for when it draws the first icon.
 * Usage: node tools/complete-start-page.mjs <dist>
 */
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fail } from './run.mjs';

const [, , folder] = process.argv;
const path = join(folder, 'index.html');
const page = readFileSync(path, 'utf8');
const [link, styles] = /<link rel="stylesheet" href="(styles-[^"]+)">/.exec(page) ?? [];
if (!link) fail(`${path} has no style sheet.`);
const [font] = globSync('media/icons-*.woff2', { cwd: folder });
const preload = `<link rel="preload" href="${font}" as="font" type="font/woff2" crossorigin>`;
const sheet = readFileSync(join(folder, styles), 'utf8');
writeFileSync(
  path,
  page.replace(link, () => `<style>${sheet}</style>`).replace('</head>', `${preload}</head>`),
);
