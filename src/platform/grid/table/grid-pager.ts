/*
 * Four buttons share one table of steps, and each step works out its target page from the current
 * paging state. That target decides both where a press leads and whether the button is disabled,
 * which it is when the target is the page already shown.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import { oxFormat } from '@platform/core/utils/text';
import { gridStrings } from '../model/grid-strings';
import type { OxGridPaging } from '../rows/grid-paging';

/** The buttons below a grid that shows its rows page by page. */
@Component({
  selector: 'ox-grid-pager',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    @for (step of steps; track step.icon) {
      @if ($index === 2) {
        <span class="ox-grid-page" aria-live="polite">{{ position }}</span>
      }
      <button
        type="button"
        [attr.aria-label]="strings[step.name]"
        [disabled]="step.target() === paging.page"
        (click)="paging.turnTo(step.target())"
      >
        <i [class]="step.icon" aria-hidden="true"></i>
      </button>
    }
  `,
  host: { role: 'navigation', '[attr.aria-label]': 'strings.pages' },
})
export class OxGridPager {
  @Input({ required: true }) paging!: OxGridPaging;

  protected readonly strings = gridStrings;
  /**
   * The order matters, as the template puts the position text before the step at index 2. Targets
   * are functions because paging changes, and isn't set yet when this field is initialised.
   */
  protected readonly steps = [
    { name: 'firstPage', icon: 'mdi mdi-page-first', target: () => 0 },
    {
      name: 'previousPage',
      icon: 'mdi mdi-chevron-left',
      // Pages count from 0: on page 0 this gives 0 rather than -1, so the button is disabled.
      target: () => Math.max(this.paging.page - 1, 0),
    },
    {
      name: 'nextPage',
      icon: 'mdi mdi-chevron-right',
      // With 5 pages, page 4 gives min(5, 4) = 4, which disables the button.
      target: () => Math.min(this.paging.page + 1, this.paging.pageCount - 1),
    },
    { name: 'lastPage', icon: 'mdi mdi-page-last', target: () => this.paging.pageCount - 1 },
  ] as const;

  protected get position(): string {
    return oxFormat(gridStrings.page, this.paging.page + 1, this.paging.pageCount);
  }
}
