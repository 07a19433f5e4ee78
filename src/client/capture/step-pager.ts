import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { appStrings } from '@client/strings/app-strings';
import { StepButton } from './step-button';

/** Steps through the files of a capture one by one. */
@Component({
  selector: 'app-step-pager',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, StepButton],
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
    }

    /* What stands beside it needs the room. */
    @media (max-width: 600px) {
      ox-button {
        width: var(--ox-touch-target);
      }
    }
  `,
  template: `
    <ox-button
      id="cap-cam-navigateToPrevious"
      appStepButton="secondary"
      icon="mdi mdi-rewind"
      [aria-label]="strings.previousFile"
      [disabled]="disabled()"
      (oxOnClick)="move.emit(index() - 1)"
    />
    <span>{{ index() + 1 }}/{{ count() }}</span>
    <ox-button
      id="cap-cam-navigateToNext"
      appStepButton="secondary"
      icon="mdi mdi-fast-forward"
      [aria-label]="strings.nextFile"
      [disabled]="disabled()"
      (oxOnClick)="move.emit(index() + 1)"
    />
  `,
})
export class StepPager {
  /** The place of the file on display. */
  readonly index = input.required<number>();
  readonly count = input.required<number>();
  readonly disabled = input(false);

  /** The wanted place, which may lie beyond the first or last file. */
  readonly move = output<number>();

  protected readonly strings = appStrings;
}
