import type { editor, IDisposable } from 'monaco-editor';
import type { Observable } from 'rxjs';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import type { OxValueModel } from '@platform/components/base/value-component';

/** An editor, and what was registered with the library for it alone. */
export interface OxCodeEditorHandle {
  codeEditorInstance: editor.IStandaloneCodeEditor;
  completionProvider?: IDisposable;
  hoverProvider?: IDisposable;
  signatureProvider?: IDisposable;
}

export interface OxEditorCheckResult {
  valid: boolean;
  /** The text to save. */
  value?: string;
  /** Why the text is refused. */
  error?: string;
}

type Check = (handle: OxCodeEditorHandle) => Observable<OxEditorCheckResult>;

/** What the host of a code editor needs to know of its language and its text. */
export interface OxCodeEditorModel extends OxValueModel<string> {
  /** Creates the editor in the element. */
  oxOnInitialize?: (element: HTMLElement) => OxCodeEditorHandle;
  /** Refuses a text, or lets it be saved. */
  oxOnValidate?: Check;
  /** Gives the text to save. */
  oxOnValidated?: Check;
  /** With it, a button checks the text without saving it. */
  oxOnCheckSyntax?: Check;
  oxOnAfterInitialize?: (nothing: null) => void;
  oxOnSave?: OxComponentEventHandler;
  /** The text below the editor. */
  help?: string;
  showHelp?: boolean;
  showWarning?: boolean;
  showButtons?: boolean;
  /** A text to put at the cursor; it is removed from the model once it stands there. */
  insert?: string;
  theme?: string;
  hideLineNumbers?: boolean;
  monacoEditorInstance?: OxCodeEditorHandle;
}
