import { ChangeDetectionStrategy, Component, ElementRef, inject, input } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxAnewFor } from '@platform/kit/anew-for';
import { DataType } from '@client/data/enums/search-enums';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { IconButton } from '@client/shell/controls/icon-button';
import { appStrings } from '@client/strings/app-strings';
import { ContentFieldTags } from './content-field-view';
import type { ContentFieldView } from './content-field-view';
import type { ContentFieldViewModel } from './content-field-view-model';
import { FieldEditor } from './field-editor';

/** The fields of the open document, to be read and edited. All that was entered is in the model. */
@Component({
  selector: 'app-content-field',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, FieldEditor, IconButton, OxAnewFor, OxButton],
  templateUrl: './content-field.html',
  styleUrl: './content-field.scss',
})
export class ContentField {
  readonly contentFieldsVM = input.required<ContentFieldViewModel>();

  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly DataType = DataType;
  protected readonly Tags = ContentFieldTags;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Tells the rows apart, so that an editor keeps the focus when the rows are built anew. */
  protected keyOf({ fieldName, id }: ContentFieldView, index: number): string {
    return `${fieldName} ${id ?? index}`;
  }

  /** The focus goes on to what adds a field: the same key pressed again must not remove another one. */
  protected removeField(id: string): void {
    // What is in sight stays there: the next fields move up to where this one was.
    this.element.querySelector<HTMLElement>('.add button')!.focus({ preventScroll: true });
    this.contentFieldsVM().removeField(id);
  }
}
