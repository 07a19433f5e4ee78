import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { appStrings } from '@client/strings/app-strings';
import type { ContentFieldView } from './content-field-view';
import type { ContentFieldViewModel } from './content-field-view-model';

/** The folders that the document is in, to be added to and taken away. */
@Component({
  selector: 'app-folder-field',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxSelectionList],
  templateUrl: './folder-field.html',
  styleUrl: './folder-field.scss',
})
export class FolderField {
  @Input({ required: true }) row!: ContentFieldView;
  @Input({ required: true }) model!: ContentFieldViewModel;

  protected readonly strings = appStrings;

  protected addFolder(): void {}
}
