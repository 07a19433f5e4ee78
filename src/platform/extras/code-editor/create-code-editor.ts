import type { editor } from 'monaco-editor';
import { codeEditorLibrary } from './code-editor-library';
import type { OxCodeEditorModel } from './code-editor-model';

/** Creates an editor with what the model says for every language. */
export function createCodeEditor(
  element: HTMLElement,
  { hideLineNumbers, readonly, theme }: OxCodeEditorModel,
  options: editor.IStandaloneEditorConstructionOptions,
): editor.IStandaloneCodeEditor {
  return codeEditorLibrary().editor.create(element, {
    theme: theme || 'vs-dark',
    readOnly: readonly,
    lineNumbers: hideLineNumbers ? 'off' : 'on',
    automaticLayout: true,
    // Lists of proposals may be larger than the dialog.
    fixedOverflowWidgets: true,
    ...options,
  });
}
