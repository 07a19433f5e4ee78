import { Injectable } from '@angular/core';
import { from, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { codeEditorLibrary } from './code-editor-library';
import type {
  OxCodeEditorHandle,
  OxCodeEditorModel,
  OxEditorCheckResult,
} from './code-editor-model';
import { createCodeEditor } from './create-code-editor';
import type { OxEditorFieldModel } from './editor-field';
import { OxEditorService } from './editor-service';

export interface OxJsonEditorModel extends OxEditorFieldModel<unknown> {
  /** What the value must be like, as a JSON schema. */
  schema?: object;
}

/** What the library's worker answers of a text; its types leave the operation out. */
interface JsonChecker {
  doValidation(address: string): Promise<{ severity?: number; message: string }[]>;
}

/** The severity by which the worker marks an error. */
const errorSeverity = 1;

/** Creates editors for JSON, and refuses texts that break the schema or are no JSON. */
@Injectable({ providedIn: 'root' })
export class OxJsonEditorService extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly editorService: OxEditorService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxJsonEditorService', configKey: 'ox.editor' };
  }

  getMonacoEditorModel(editorModel: OxJsonEditorModel): OxCodeEditorModel {
    const { theme } = editorModel;
    const codeModel: OxCodeEditorModel = {
      ...(theme && { theme }),
      height: 400,
      oxOnValidate: (handle) => this.onValidate(handle),
      oxOnValidated: (handle) => this.onValidated(handle),
      oxOnInitialize: (element) => this.initMonaco(element, editorModel, codeModel),
    };
    return codeModel;
  }

  initMonaco(
    element: HTMLElement,
    { schema, value }: OxJsonEditorModel,
    codeModel: OxCodeEditorModel,
  ): OxCodeEditorHandle {
    codeEditorLibrary().json.jsonDefaults.setDiagnosticsOptions({
      validate: true,
      allowComments: true,
      // A text that breaks the schema would only be warned of.
      schemaValidation: 'error',
      schemas: schema ? [{ uri: '', fileMatch: ['*'], schema }] : [],
    });
    const start = value ?? this.getJSONObject(codeModel.value);
    const handle = {
      codeEditorInstance: createCodeEditor(element, codeModel, {
        value: start === '' ? '' : JSON.stringify(start, undefined, '\t'),
        language: 'json',
      }),
    };
    codeModel.monacoEditorInstance = handle;
    codeModel.oxOnAfterInitialize?.(null);
    return handle;
  }

  /** What the text stands for, or the text itself if it is no JSON; an empty text for nothing. */
  getJSONObject(text: string | undefined): unknown {
    try {
      return JSON.parse(text ?? '') || '';
    } catch {
      return text ?? '';
    }
  }

  onValidate(handle: OxCodeEditorHandle): Observable<OxEditorCheckResult> {
    return from(this.findErrors(handle)).pipe(
      map((errors) => ({ valid: !errors.length, error: errors.join(', ') })),
      tap(({ valid, error }) => !valid && this.editorService.showEditorError(error)),
    );
  }

  /** Asks for this text alone, and at once: the library marks errors with a delay. */
  private async findErrors({ codeEditorInstance }: OxCodeEditorHandle): Promise<string[]> {
    const text = codeEditorInstance.getValue();
    const { uri } = codeEditorInstance.getModel()!;
    try {
      const findChecker = await codeEditorLibrary().json.getWorker();
      const checker = (await findChecker(uri)) as unknown as JsonChecker;
      const findings = await checker.doValidation(uri.toString());
      const errors = findings.filter(({ severity }) => severity === errorSeverity);
      if (!errors.length && text.trim()) {
        // Comments pass the check, but can't be stored.
        JSON.parse(text);
      }
      return errors.map(({ message }) => message);
    } catch (error) {
      return [(error as Error).message];
    }
  }

  onValidated({ codeEditorInstance }: OxCodeEditorHandle): Observable<OxEditorCheckResult> {
    return of({ valid: true, value: codeEditorInstance.getValue() });
  }

  /** The language has no operators. */
  setButtonPanelInserts(): void {}

  getFunctionsTreeNodes(): unknown[] {
    return [];
  }
}
