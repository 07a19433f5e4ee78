import type * as Monaco from 'monaco-editor';

/** The module loader that the library's files are written for. */
interface ModuleLoader {
  (modules: string[], onLoad: () => void, onError: (error: unknown) => void): void;
  config(settings: { paths: Record<string, string> }): void;
  reset?(): void;
}

const page = window as unknown as {
  monaco?: typeof Monaco;
  require?: ModuleLoader;
  define?: { amd?: unknown };
};

const folder = 'assets/monaco/vs';
/** How long later editors wait after the load, in milliseconds. */
const laterDelay = 500;

/** The load that all editors of the page share. */
let sharedLoad: Promise<void> | undefined;
let hasOwnLoader = false;

/** The library, once it is loaded. */
export function codeEditorLibrary(): typeof Monaco {
  return page.monaco!;
}

/** Loads the library once for the page. After a failure the next editor tries again. */
export async function loadCodeEditor(): Promise<void> {
  if (sharedLoad) {
    await sharedLoad;
    await new Promise((resolve) => setTimeout(resolve, laterDelay));
    return;
  }
  sharedLoad = loadLibrary();
  try {
    await sharedLoad;
  } catch (error) {
    sharedLoad = undefined;
    throw error;
  }
}

async function loadLibrary(): Promise<void> {
  if (page.monaco) {
    console.log('The code editor is present already.');
    return;
  }
  if (hasOwnLoader) {
    // It would answer with the former failure.
    page.require!.reset?.();
  } else if (!page.require?.config) {
    console.log('The module loader of the code editor is loaded.');
    await loadScript(`${folder}/loader.js`);
    hasOwnLoader = true;
  }
  console.log('The code editor is loaded.');
  page.require!.config({ paths: { vs: folder } });
  await new Promise<void>((resolve, reject) =>
    page.require!(['vs/editor/editor.main'], resolve, reject),
  );
  await waitForStyles();
  // Escape leaves the text, with its selection.
  page.monaco!.editor.addKeybindingRule({
    keybinding: page.monaco!.KeyCode.Escape,
    command: '-cancelSelection',
  });
  // The library's worker ends with the last text, and fails aloud if it was just being loaded.
  page.monaco!.editor.createModel('');
  if (hasOwnLoader) {
    // Scripts of others would take our loader for theirs, and never appear.
    page.define!.amd = undefined;
  }
}

function loadScript(address: string): Promise<void> {
  const script = document.createElement('script');
  script.src = address;
  document.body.append(script);
  return waitForFile(script);
}

/** The library asks for its styles itself, but doesn't wait for them. */
async function waitForStyles(): Promise<void> {
  const styles = document.querySelector<HTMLLinkElement>(`link[href*="${folder}"]`);
  try {
    if (styles && !styles.sheet) {
      await waitForFile(styles);
    }
  } catch (error) {
    // Without them the editor is of no use.
    page.monaco = undefined;
    throw error;
  }
}

function waitForFile(element: HTMLScriptElement | HTMLLinkElement): Promise<void> {
  return new Promise((resolve, reject) => {
    element.onload = () => resolve();
    element.onerror = () => {
      element.remove();
      reject(new Error('A file of the code editor could not be loaded.'));
    };
  });
}
