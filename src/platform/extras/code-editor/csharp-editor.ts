/*
 * Provides the form field for a C# expression, whose value is the text itself. The base class
 * supplies the text box, the dialog and the saving; this class adds the texts, the defaults and
 * the link to the C# service. Importing the module also registers its title.
 */
import { ChangeDetectionStrategy, Component, ViewEncapsulation, inject } from '@angular/core';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import type { OxCodeEditorModel } from './code-editor-model';
import { OxCSharpEditorService } from './csharp-editor-service';
import type { OxCSharpEditorModel } from './csharp-editor-service';
import { OxEditorField } from './editor-field';
import { OxMonacoEditorComponent } from './monaco-editor';

export const csharpEditorStrings = {
  $id: 'ox.csharp.editor',
  $source: 'Quarl',
  title: 'C# Editor',
};

OxLocalizationService.registerStrings(csharpEditorStrings);

/** An expression in C#. */
@Component({
  selector: 'ox-csharp-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxMonacoEditorComponent, OxTextBox],
  providers: [provideValueAccessor(() => OxCSharpEditor)],
  templateUrl: './editor-field.html',
  styleUrl: './editor-field.scss',
})
export class OxCSharpEditor extends OxEditorField<OxCSharpEditorModel> {
  /**
   * Stands in when the field has no title of its own.
   */
  protected readonly defaultTitle = csharpEditorStrings.title;
  private readonly csharp = inject(OxCSharpEditorService);

  override getDefaultModel(): Partial<OxCSharpEditorModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxCSharpEditor',
      configKey: 'ox-csharp-editor',
      supportsFocus: true,
      height: 400,
    };
  }

  override get tooltip(): string {
    return this.value ?? '';
  }

  protected override createCodeModel(): OxCodeEditorModel {
    // The service keeps a reference to this model, so value and compile are read later, when
    // needed, whereas height and theme are copied now.
    return this.csharp.getMonacoEditorModel(this.objectModel);
  }

  protected override valueOfText(text: string): string | undefined {
    // Blank text counts as no value: '  ' becomes undefined, but ' a ' keeps its spaces.
    return text.trim() ? text : undefined;
  }
}
