import { Component, input, output } from '@angular/core';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { appStrings } from '@client/strings/app-strings';

/** What the buttons of a step bar are called. */
export interface StepNames {
  first: string;
  previous: string;
  next: string;
  last: string;
}

/** Steps through things that are numbered from 1, one at a time or to a number that is typed. */
@Component({
  selector: 'app-step-bar',
  templateUrl: './step-bar.html',
  styleUrls: ['./step-button.scss', './step-bar.scss'],
  host: { role: 'navigation', '[attr.aria-label]': 'label()' },
})
export class StepBar {
  readonly current = input.required<number>();
  readonly count = input.required<number>();
  /** Stands before the number. */
  readonly label = input.required<string>();
  readonly names = input.required<StepNames>();
  /** Whether the first follows upon the last. */
  readonly isEndless = input(false);

  /** The wanted number, from 1 to the count. */
  readonly stepTo = output<number>();

  protected readonly strings = appStrings;

  protected get steps() {
    const count = this.count();
    const current = this.current();
    const names = this.names();
    return [
      { name: names.first, icon: 'mdi mdi-skip-previous', target: 1 },
      { name: names.previous, icon: 'mdi mdi-rewind', target: this.nearest(current - 1) },
      { name: names.next, icon: 'mdi mdi-fast-forward', target: this.nearest(current + 1) },
      { name: names.last, icon: 'mdi mdi-skip-next', target: count },
    ];
  }

  protected goToTyped(box: HTMLInputElement): void {
    if (box.value) {
      this.stepTo.emit(ValidationUtils.textRangeCheck(1, this.count(), box.value) ?? 1);
    }
    // Nothing else corrects the box when the number is the same as before.
    box.value = String(this.current());
  }

  private nearest(place: number): number {
    const count = this.count();
    const isEndless = this.isEndless();
    if (place < 1) {
      return isEndless ? count : 1;
    }
    return place > count ? (isEndless ? 1 : count) : place;
  }
}
