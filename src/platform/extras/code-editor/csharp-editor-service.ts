/*
 * Turns the model of a C# field into the model that the host of a code editor works with. The host
 * first calls oxOnInitialize with an element, which creates the editor and registers the owner's
 * help, and later passes the resulting handle to the checks. Checks send the current text to the
 * owner's compile function and show its markers in the editor. The library must be loaded before
 * an editor is created, because it is taken from the page without waiting.
 */
import { Injectable } from '@angular/core';
import type { editor, IPosition, languages } from 'monaco-editor';
import { catchError, defer, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { firstAnswer } from '@platform/core/utils/streams';
import type { OxPromise } from '@platform/core/utils/streams';
import { codeEditorLibrary } from './code-editor-library';
import type {
  OxCodeEditorHandle,
  OxCodeEditorModel,
  OxEditorCheckResult,
} from './code-editor-model';
import { createCodeEditor } from './create-code-editor';
import type { OxEditorFieldModel } from './editor-field';
import { OxExpressionButtonId } from './expression-buttons';
import type { OxExpressionButton } from './expression-buttons';

/** Where help is asked for. */
export interface OxCSharpRequest {
  /** The number of characters before the place. */
  position: number;
  /** The whole text. */
  value: string;
}

export interface OxCSharpEditorModel extends OxEditorFieldModel<string> {
  /** Answers what is wrong with the text, as markers of the library. */
  compile?: (request: { value: string }) => OxPromise<editor.IMarkerData[]>;
  /**
   * The three help functions are read once, when the editor is created; one that is set later
   * isn't registered for that editor.
   */
  hover?: (request: OxCSharpRequest) => languages.ProviderResult<languages.Hover>;
  getSignature?: (
    request: OxCSharpRequest,
  ) => languages.ProviderResult<languages.SignatureHelpResult>;
  getIntellisense?: (
    request: OxCSharpRequest,
  ) => languages.ProviderResult<languages.CompletionList>;
}

/**
 * The editor's text and the providers must use the same language id, or the library wouldn't ask
 * these providers.
 */
const language = 'csharp';

const operators: Partial<Record<string, string>> = {
  [OxExpressionButtonId.equalButton]: '==',
  [OxExpressionButtonId.notEqualButton]: '!=',
  [OxExpressionButtonId.andButton]: '&&',
  [OxExpressionButtonId.orButton]: '||',
  [OxExpressionButtonId.notButton]: '!',
};

/** Creates editors for C#, with the help and the checks that their owners provide. */
@Injectable({ providedIn: 'root' })
export class OxCSharpEditorService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxCSharpEditorService', configKey: 'ox.editor' };
  }

  getMonacoEditorModel(editorModel: OxCSharpEditorModel): OxCodeEditorModel {
    const { compile, height, theme } = editorModel;
    // The callback for oxOnInitialize refers to this constant itself, which works because it runs
    // only after the assignment.
    const codeModel: OxCodeEditorModel = {
      ...(theme && { theme }),
      height,
      oxOnValidate: (handle) => this.onValidate(editorModel, handle),
      oxOnValidated: (handle) => this.onValidated(handle),
      oxOnInitialize: (element) => this.initMonaco(element, editorModel, codeModel),
    };
    // Whether there is a check button is decided here, once. The validation looks for compile
    // again at each save.
    if (typeof compile === 'function') {
      codeModel.oxOnCheckSyntax = (handle) => this.onCheckSyntax(editorModel, handle);
      codeModel.showHelp = true;
    }
    return codeModel;
  }

  initMonaco(
    element: HTMLElement,
    editorModel: OxCSharpEditorModel,
    codeModel: OxCodeEditorModel,
  ): OxCodeEditorHandle {
    // The field's value is read when the editor is created, not when the model is built, so a
    // later opening starts with the value of that time.
    const instance = createCodeEditor(element, codeModel, {
      value: editorModel.value || codeModel.value || '',
      language,
      minimap: { enabled: true },
      formatOnType: true,
      formatOnPaste: true,
    });
    // The registrations belong to the language, not to the editor, and last until they are
    // disposed; the handle carries them for that purpose.
    const handle = { codeEditorInstance: instance, ...this.registerHelp(editorModel, instance) };
    // Set before the callback below, so that its receiver finds the editor in the model.
    codeModel.monacoEditorInstance = handle;
    codeModel.oxOnAfterInitialize?.(null);
    return handle;
  }

  /** The library asks every provider of the language: each answers for its own editor only. */
  private registerHelp(
    { getIntellisense, getSignature, hover }: OxCSharpEditorModel,
    instance: editor.IStandaloneCodeEditor,
  ): Omit<OxCodeEditorHandle, 'codeEditorInstance'> {
    const { languages } = codeEditorLibrary();
    // Wraps a help function as a provider method. The model is compared at each request, and
    // undefined tells the library that this provider has nothing to offer for the text.
    const ask =
      <T>(answer: (request: OxCSharpRequest) => T) =>
      (text: editor.ITextModel, position: IPosition): T | undefined =>
        text === instance.getModel()
          ? answer({
              position: this.getCursorPosition(text, position),
              value: instance.getValue(),
            })
          : undefined;
    return {
      completionProvider:
        getIntellisense &&
        languages.registerCompletionItemProvider(language, {
          triggerCharacters: ['.'],
          provideCompletionItems: ask(getIntellisense),
        }),
      hoverProvider:
        hover && languages.registerHoverProvider(language, { provideHover: ask(hover) }),
      signatureProvider:
        getSignature &&
        languages.registerSignatureHelpProvider(language, {
          signatureHelpTriggerCharacters: ['(', ','],
          provideSignatureHelp: ask(getSignature),
        }),
    };
  }

  /** The number of characters before the position. */
  getCursorPosition(text: editor.ITextModel, { lineNumber, column }: IPosition): number {
    return text.getValueInRange({
      startLineNumber: 1,
      startColumn: 1,
      endLineNumber: lineNumber,
      endColumn: column,
    }).length;
  }

  /** Marks what is wrong with the text. A check that fails refuses it, too. */
  onCheckSyntax(
    { compile }: OxCSharpEditorModel,
    { codeEditorInstance }: OxCodeEditorHandle,
  ): Observable<OxEditorCheckResult> {
    // Deferring the call reads the text at subscription, and also turns an exception thrown by
    // compile itself into a refusal instead of letting it escape to the caller.
    return defer(() => firstAnswer(compile!({ value: codeEditorInstance.getValue() }))).pipe(
      map((markers) => {
        // An editor that was closed during the check has no model any more; the result is still
        // given, just without markers.
        const text = codeEditorInstance.getModel();
        if (text) {
          // Markers of the same owner name are replaced, so an empty list removes those of the
          // previous check.
          codeEditorLibrary().editor.setModelMarkers(text, 'error', markers);
        }
        // Any marker refuses the text, whatever its severity. Two markers 'A' and 'B' give 'A\nB';
        // none gives an empty text and a valid result.
        const error = markers.map(({ message }) => message).join('\n');
        return { valid: !markers.length, error };
      }),
      catchError((error: Partial<Error> | string) =>
        of({ valid: false, error: String((error as Error)?.message ?? error) }),
      ),
    );
  }

  onValidate(
    editorModel: OxCSharpEditorModel,
    handle: OxCodeEditorHandle,
  ): Observable<OxEditorCheckResult> {
    // Without a compile function every text is accepted.
    return editorModel.compile ? this.onCheckSyntax(editorModel, handle) : of({ valid: true });
  }

  onValidated({ codeEditorInstance }: OxCodeEditorHandle): Observable<OxEditorCheckResult> {
    return of({ valid: true, value: codeEditorInstance.getValue() });
  }

  /** Gives the buttons of an expression builder the operators of the language. */
  setButtonPanelInserts(buttons: readonly OxExpressionButton[]): void {
    for (const { id, userData } of buttons) {
      // Buttons without an operator in the table keep their insert: equalButton gets '==', while
      // plusButton stays as it was.
      userData.insert = operators[id] ?? userData.insert;
    }
  }

  getFunctionsTreeNodes(): unknown[] {
    return [];
  }
}
