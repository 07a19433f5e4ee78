import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxGrowingList } from '@platform/components/growing-list/growing-list';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { appStrings } from '@client/strings/app-strings';
import type { CapturedFile } from '../capture-records';

/** The chosen files with what is known of each, to be selected and deleted. */
@Component({
  selector: 'app-captured-files',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCheckBox, OxFocusKeeper, OxGrowingList],
  templateUrl: './captured-files.html',
  styleUrl: './captured-files.scss',
})
export class CapturedFiles {
  readonly files = input.required<CapturedFile[]>();
  /** Whether none can be deleted. */
  readonly readonly = input(false);

  readonly deleteFile = output<CapturedFile>();

  protected readonly strings = appStrings;
}
