/*
 * A form field whose value is edited as JSON text in a code editor. For each opening it has
 * OxJsonEditorService build a new editor model from its own model, and valueOfText turns the
 * edited text back into a value.
 */
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import type { OxCodeEditorModel } from './code-editor-model';
import { OxEditorField } from './editor-field';
import { OxJsonEditorService } from './json-editor-service';
import type { OxJsonEditorModel } from './json-editor-service';
import { OxMonacoEditorComponent } from './monaco-editor';

export const jsonEditorStrings = {
  $id: 'ox.json.editor',
  $source: 'Quarl',
  title: 'JSON Editor',
};

OxLocalizationService.registerStrings(jsonEditorStrings);

/** A value that is edited as JSON, if wanted by a schema. */
@Component({
  selector: 'ox-json-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxMonacoEditorComponent, OxTextBox],
  providers: [provideValueAccessor(() => OxJsonEditor)],
  templateUrl: './editor-field.html',
  styleUrl: './editor-field.scss',
})
export class OxJsonEditor extends OxEditorField<OxJsonEditorModel> {
  @Input() @ModelField() schema?: object;

  protected readonly defaultTitle = jsonEditorStrings.title;
  private readonly json = inject(OxJsonEditorService);

  override getDefaultModel(): Partial<OxJsonEditorModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxJsonEditor',
      configKey: 'ox-json-editor',
      supportsFocus: true,
    };
  }

  /**
   * Nothing is shown for null, which would read "null", and for undefined, for which
   * JSON.stringify gives no string. An empty object gives "{}".
   */
  override get tooltip(): string {
    const { value } = this;
    return value === null || value === undefined ? '' : JSON.stringify(value, undefined, 2);
  }

  protected override createCodeModel(): OxCodeEditorModel {
    // The whole model is handed over, not a copy of its fields: the service reads schema and value
    // from it only when the editor is initialized.
    return this.json.getMonacoEditorModel(this.objectModel);
  }

  /** Each opening begins with the present value and schema. */
  protected override prepareEditor(): void {
    this.monacoEditorModel = this.createCodeModel();
    super.prepareEditor();
  }

  /**
   * A blank text becomes '', since JSON.parse throws on it, and the service shows '' as an empty
   * text again. Other texts must be JSON: "[1]" gives an array, "[1" throws. The service's check
   * refuses such a text before it is saved.
   */
  protected override valueOfText(text: string): unknown {
    return text.trim() ? JSON.parse(text) : '';
  }
}
