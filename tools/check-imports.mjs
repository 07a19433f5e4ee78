// Checks that each file imports only from its own layer or a lower one, that files do not import
// each other in a circle, and that each thing has one place to import it from.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import ts from 'typescript';
import { fail, root } from './run.mjs';

// From the ground up. Folders named together form one layer.
const layers = [
  ['platform/core'],
  ['platform/session', 'platform/data', 'platform/device', 'platform/kit'],
  ['platform/components'],
  ['platform/inputs'],
  ['platform/shell'],
  ['platform/views'],
  ['platform/cards'],
  ['platform/grid'],
  ['platform/panels'],
  ['platform/login'],
  ['platform/app'],
  ['platform/extras'],
  ['client/data', 'client/strings'],
  ['client/shell'],
  [
    'client/retrieve',
    'client/viewer',
    'client/workflow',
    'client/capture',
    'client/actions',
    'client/preferences',
  ],
  ['main.ts', 'pages', 'test-pages', 'testing'],
];

// Panels and screens that lower layers open or load ahead, by an import() that waits until then.
const loadedFromBelow = [
  ['platform/shell', 'platform/panels/'],
  ['platform/views', 'platform/panels/sliding-panel-container.ts'],
  ['client/shell/app-routes.ts', 'client/'],
  ['client/shell/results/results.ts', 'client/viewer/viewer.ts'],
  ['client/shell/frame/main-menu.ts', 'client/retrieve/search/search.ts'],
];
const libraryOfKit =
  /^(@angular\/cdk|@date-fns\/tz|@event-calendar\/core|dhtmlx-gantt|rrule|svelte)/;

const kitFolders = ['platform/kit/', 'platform/extras/kit/'];

const isSpec = (file) => file.endsWith('.spec.ts');

/**
 * The index serves as the height: 0 for platform/core, 4 for platform/shell, -1 for a file in no
 * layer. The slash after the part keeps "client/data" from taking in a folder such as
 * "client/database", and the comparison for equality is what finds main.ts.
 */
function layerOf(file) {
  return layers.findIndex((layer) =>
    layer.some((part) => file === part || file.startsWith(`${part}/`)),
  );
}

/** The file below src that an import names, or undefined for a package. */
function resolveImport(file, specifier) {
  const alias = /^@(platform|client)\//.exec(specifier);
  if (!alias && !specifier.startsWith('.')) return undefined;
  const path = alias ? specifier.slice(1) : posix.join(posix.dirname(file), specifier);
  // When no such .ts file exists, the path stays as it was written. It can still be placed in a
  // layer but leads no further in the search for circles.
  return existsSync(join(root, 'src', `${path}.ts`)) ? `${path}.ts` : path;
}

/**
 * An import with a type modifier on the whole clause or on each of its names leaves no code that
 * loads the file. A bare import './a' has no clause and therefore counts as a value, as does {
 * type A, b }.
 */
function isGoneOnceCompiled({ importClause }) {
  const names = importClause?.namedBindings?.elements;
  return importClause?.isTypeOnly || (names?.length && names.every((name) => name.isTypeOnly));
}

/** All imports of a file, with their kind: only those of values can make a circle. */
function readImports(file) {
  const source = ts.createSourceFile(
    file,
    readFileSync(join(root, 'src', file), 'utf8'),
    ts.ScriptTarget.Latest,
  );
  const imports = [];
  const add = (node, specifier, kind) => {
    const line = source.getLineAndCharacterOfPosition(node.getStart(source)).line + 1;
    const to = resolveImport(file, specifier.text);
    imports.push({ place: `src/${file}:${line}`, specifier: specifier.text, to, kind });
  };
  // Walks the whole tree and not just the top statements, because import() and import types can
  // stand anywhere inside expressions and types.
  const visit = (node) => {
    if (ts.isImportDeclaration(node)) {
      add(node, node.moduleSpecifier, isGoneOnceCompiled(node) ? 'type' : 'value');
    } else if (ts.isExportDeclaration(node) && node.moduleSpecifier) {
      add(node, node.moduleSpecifier, 'export');
    } else if (ts.isImportTypeNode(node)) {
      add(node, node.argument.literal, 'type');
    } else if (ts.isCallExpression(node) && node.expression.kind === ts.SyntaxKind.ImportKeyword) {
      // A computed address cannot be followed to a file, so only literal ones are recorded.
      if (ts.isStringLiteral(node.arguments[0])) add(node, node.arguments[0], 'lazy');
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
  return imports;
}

function isLoadedFromBelow(file, to) {
  return loadedFromBelow.some(([from, panel]) => file.startsWith(from) && to.startsWith(panel));
}

/**
 * Returns what is wrong as the end of a sentence, or undefined when the import may stay. The order
 * matters: passing on exports is refused even within a layer, and packages are dealt with before
 * the layers, since they have no path to compare.
 */
function checkImport(file, { specifier, to, kind }) {
  if (kind === 'export') return 'passes on what another file holds; import it from there instead';
  if (!to) {
    return libraryOfKit.test(specifier) && !kitFolders.some((folder) => file.startsWith(folder))
      ? `only src/${kitFolders.join(' and src/')} may use this library`
      : undefined;
  }
  if (file.startsWith('client/') && to.startsWith('platform/extras/')) {
    return 'holds what the client does without; move the folder back to where its kind stands';
  }
  // An equal or lower index is allowed. From platform/shell at 4, platform/data at 1 passes, while
  // platform/panels at 8 goes on to the exceptions below. A file in no layer passes here, as it is
  // reported on its own.
  if (layerOf(file) < 0 || layerOf(to) <= layerOf(file)) return undefined;
  // Specs may import the listed targets directly; other files need import(), so that the higher
  // file is loaded only when it is wanted.
  if ((kind === 'lazy' || isSpec(file)) && isLoadedFromBelow(file, to)) return undefined;
  if (isSpec(file) && to.startsWith('testing/')) return undefined;
  return 'lies in a higher layer; own a port in platform/core/ports and let the higher layer provide it';
}

/** Finds the circles, each once, by walking down from every file. */
function findCircles(importsOf) {
  const circles = [];
  const done = new Set();
  const path = [];
  const walk = (file) => {
    // Meeting a file that is still on the path closes a circle. With the path a, b, c and an
    // import of b, the circle is b, c, b; a only leads to it and is cut off.
    if (path.includes(file)) {
      circles.push([...path.slice(path.indexOf(file)), file]);
    } else if (!done.has(file)) {
      path.push(file);
      // Packages have no path and are skipped. A path that is not among the files read has no
      // entry in the map and ends the walk.
      for (const { to, kind } of importsOf.get(file) ?? []) if (to && kind === 'value') walk(to);
      path.pop();
      // Marked only after everything below has been walked, so a file reached again by another way
      // is not walked a second time and its circles are not listed twice.
      done.add(file);
    }
  };
  for (const file of importsOf.keys()) walk(file);
  return circles;
}

/**
 * Windows gives paths with backslashes, but the layers and all comparisons use slashes.
 */
const files = readdirSync(join(root, 'src'), { recursive: true })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => file.endsWith('.ts'));
const importsOf = new Map(files.map((file) => [file, readImports(file)]));

/**
 * Faults are gathered from all three checks before the script fails, so one run shows everything
 * that has to be changed.
 */
const faults = files
  .filter((file) => layerOf(file) < 0)
  .map((file) => `src/${file} lies in no layer; tools/check-imports.mjs lists them`);
for (const [file, imports] of importsOf) {
  for (const one of imports) {
    const fault = checkImport(file, one);
    if (fault) faults.push(`${one.place} '${one.specifier}' ${fault}`);
  }
}
for (const circle of findCircles(importsOf)) {
  faults.push(`A circle of imports:\n  ${circle.map((file) => `src/${file}`).join('\n  ')}`);
}
if (faults.length) fail(faults.join('\n'));
console.log(`The imports of ${files.length} files keep to the layers, without circles.`);
