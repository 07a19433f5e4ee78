import { ChangeDetectionStrategy, Component, inject, input, viewChild } from '@angular/core';
import type { AfterViewInit, OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { AppDateTime } from '@client/shell/controls/date-time';
import { ErrorLines } from '@client/shell/controls/error-lines';
import { appStrings } from '@client/strings/app-strings';
import { UserPromptTaskFields } from './prompt-answers';
import type { WorkflowTaskEntry } from './workflow-task-entry';

/** A question of a workflow, with the editor for its kind of answer. */
@Component({
  selector: 'app-user-prompt-task',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppDateTime, ErrorLines, OxCheckBox, OxDatePicker, OxNumericBox, OxTextBox],
  templateUrl: './user-prompt-task.html',
})
export class UserPromptTask implements AfterViewInit, OnInit {
  readonly task = input.required<WorkflowTaskEntry>();

  protected readonly strings = appStrings;
  protected readonly Fields = UserPromptTaskFields;
  /** Other languages write dates in their own way. */
  protected readonly dayFormat =
    inject(OxInternationalizationService).localeId === 'en-US' ? 'MM/dd/yyyy' : undefined;

  /** The box whose text may be none of its kind. */
  private readonly box = viewChild<OxDatePicker | OxNumericBox>('box');

  ngOnInit(): void {
    // A new editor shows the answer again, not the text that the former one couldn't read.
    this.task().isUnreadable = false;
  }

  ngAfterViewInit(): void {
    const box = this.box();
    box?.registerOnValidatorChange(() => (this.task().isUnreadable = !!box.validate()));
  }
}
