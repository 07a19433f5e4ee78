// Writes a font and a style sheet that hold only the icons that the sources name.
import { mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { fail, root } from './run.mjs';

const target = join(root, 'dist', 'icons');
const fontPackage = join(root, 'node_modules', '@mdi', 'font');

// Names that stored configurations use, though the font calls the glyph otherwise by now.
const renamed = {
  'mdi-settings': 'mdi-cog',
  'mdi-panorama-wide-angle': 'mdi-panorama-wide-angle-outline',
};

const baseRules = `@font-face {
  font-family: 'Material Design Icons';
  src: url('./icons.woff2') format('woff2');
  font-display: block;
}
.mdi::before {
  display: inline-block;
  font: normal 24px/1 'Material Design Icons';
  font-size: inherit;
  line-height: inherit;
  text-rendering: auto;
  -webkit-font-smoothing: antialiased;
}
.mdi-spin::before {
  animation: mdi-spin 2s infinite linear;
}
@keyframes mdi-spin {
  to {
    transform: rotate(360deg);
  }
}
`;

/** The used names, each with the first file and line that names it. */
function findUsedNames() {
  const used = new Map();
  for (const folder of ['src', 'public']) {
    for (const file of readdirSync(join(root, folder), { recursive: true })) {
      if (!/\.(ts|html|scss|css|json)$/.test(file) || file.endsWith('.spec.ts')) continue;
      const lines = readFileSync(join(root, folder, file), 'utf8').split('\n');
      lines.forEach((line, index) => {
        // A name that goes on with "${" is put together at run time and found in no source.
        for (const [name] of line.matchAll(/(?<![\w-])mdi-(?:[a-z0-9-]+(?:\$\{)?|\$\{)/g)) {
          if (!used.has(name)) used.set(name, `${folder}/${file}:${index + 1}`);
        }
      });
    }
  }
  return used;
}

function readGlyphs() {
  const styles = readFileSync(join(fontPackage, 'css', 'materialdesignicons.css'), 'utf8');
  const rules = styles.matchAll(/^\.(mdi-[a-z0-9-]+)::before \{\s*content: "\\(\w+)"/gm);
  return new Map(Array.from(rules, ([, name, code]) => [name, code]));
}

/** Leaves an unchanged file alone, and replaces another in one go: a build may be reading it. */
function write(name, content) {
  const file = join(target, name);
  try {
    if (readFileSync(file).equals(content)) return;
  } catch {
    // There is none yet.
  }
  const unfinished = `${file}.${process.pid}`;
  writeFileSync(unfinished, content);
  renameSync(unfinished, file);
}

const glyphs = readGlyphs();
const rules = [];
const codes = [];
const unknown = [];
for (const [name, place] of [...findUsedNames()].sort()) {
  const code = glyphs.get(renamed[name] ?? name);
  const size = /^mdi-(\d+px)$/.exec(name)?.[1];
  if (code) {
    codes.push(code);
    rules.push(`.${name}::before { content: '\\${code}'; }`);
  } else if (size) {
    rules.push(`.${name}::before { font-size: ${size}; }`);
  } else if (name !== 'mdi-spin') {
    unknown.push(`${place} names the icon "${name}"`);
  }
}
if (unknown.length) {
  fail(
    `${unknown.join('\n')}\n\nThe icon font has no such icon. Write names out in full, ` +
      'since only the icons named in the sources are shipped.',
  );
}

const text = codes.map((code) => String.fromCodePoint(parseInt(code, 16))).join('');
const font = readFileSync(join(fontPackage, 'fonts', 'materialdesignicons-webfont.ttf'));
mkdirSync(target, { recursive: true });
write('icons.woff2', await subsetFont(font, text, { targetFormat: 'woff2' }));
write('icons.css', Buffer.from(baseRules + rules.join('\n') + '\n'));
