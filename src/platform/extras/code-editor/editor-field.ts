import { Directive, Input, TemplateRef, ViewChild, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import type { OxStateProperty } from '@platform/core/enums/control-enums';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxCodeEditorModel } from './code-editor-model';
import { OxEditorService } from './editor-service';

export interface OxEditorFieldModel<TValue> extends OxValueModel<TValue> {
  /** The title of the dialog. */
  title?: string;
  /** The colours of the editor. */
  theme?: string;
}

/** A value that is edited as code: a text box shows it, and a pencil opens the editor in a dialog. */
@Directive()
export abstract class OxEditorField<TModel extends OxEditorFieldModel<unknown>>
  extends OxValueComponent<TModel>
  implements OnInit
{
  @Input() @ModelField() title?: string;
  @Input() @ModelField() theme?: string;

  @ViewChild('nativeControl') protected override nativeControl?: OxTextBox;
  @ViewChild('editor', { static: true }) private readonly editorTemplate!: TemplateRef<unknown>;

  protected abstract readonly defaultTitle: string;
  textboxModel!: OxTextBoxModel;
  monacoEditorModel!: OxCodeEditorModel;
  /** The record that the editor was opened for. */
  private editedRow?: OxDataRow;
  private readonly editorService = inject(OxEditorService);

  override ngOnInit(): void {
    this.textboxModel = this.editorService.getEditorTextBoxModel({
      labelText: this.labelText,
      dialogTitle: this.getString(this.title) || this.defaultTitle,
      template: this.editorTemplate,
    });
    const { oxOnSearchBarClick: open } = this.textboxModel;
    this.textboxModel.oxOnSearchBarClick = (args) => {
      this.prepareEditor();
      open?.(args);
    };
    this.monacoEditorModel = this.createCodeModel();
    super.ngOnInit();
    this.showValue();
  }

  protected abstract createCodeModel(): OxCodeEditorModel;

  /** The value as a text. */
  abstract get tooltip(): string;

  /** The value that a saved text stands for. */
  protected abstract valueOfText(text: string): TModel['value'];

  protected prepareEditor(): void {
    this.editedRow = this.column?.row;
    this.monacoEditorModel.help = '';
    this.lockEditor();
  }

  /** A rule may lock the record while its text is being edited. */
  override onStateChange(property: OxStateProperty): void {
    super.onStateChange(property);
    if (this.monacoEditorModel && this.isRowShown(this.editedRow)) {
      this.lockEditor();
    }
  }

  private lockEditor(): void {
    const isFixed = this.inactive();
    Object.assign(this.monacoEditorModel, { readonly: isFixed, showButtons: !isFixed });
  }

  protected override showValue(): void {
    if (this.textboxModel) {
      this.textboxModel.value = this.tooltip;
    }
  }

  /** Takes the saved text, for the record that it was opened for. */
  onSave({ event: text }: OxComponentEventArgs): void {
    const value = this.valueOfText(text as string);
    if (this.isRowShown(this.editedRow)) {
      this.value = value;
    } else {
      this.writeToColumn(value, this.createEntry(this.editedRow));
    }
  }
}
