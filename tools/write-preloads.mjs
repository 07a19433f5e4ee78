/**
 * Has the start page of a build ask for the icon font at once; otherwise the browser asks when it
 * draws the first icon. Only the build knows the font's name. Usage: node tools/write-preloads.mjs <dist>
 */
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const [, , folder] = process.argv;
const page = join(folder, 'index.html');
const [font] = globSync('media/icons-*.woff2', { cwd: folder });
const preload = `<link rel="preload" href="${font}" as="font" type="font/woff2" crossorigin>`;
writeFileSync(page, readFileSync(page, 'utf8').replace('</head>', `${preload}</head>`));
