import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { AppDateTime } from '@client/shell/controls/date-time';
import { UserPromptTaskFields } from './prompt-answers';
import type { WorkflowTaskEntry } from './workflow-task-entry';

/** A question of a workflow, with the editor for its kind of answer. */
@Component({
  selector: 'app-user-prompt-task',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppDateTime, OxCheckBox, OxDatePicker, OxNumericBox, OxTextBox],
  templateUrl: './user-prompt-task.html',
})
export class UserPromptTask implements OnInit {
  readonly task = input.required<WorkflowTaskEntry>();

  protected readonly Fields = UserPromptTaskFields;
  /** Other languages write dates in their own way. */
  protected readonly dayFormat =
    inject(OxInternationalizationService).localeId === 'en-US' ? 'MM/dd/yyyy' : undefined;

  ngOnInit(): void {
    // A new editor shows the answer again, not the text that the former one couldn't read.
    this.task().isUnreadable = false;
  }
}
