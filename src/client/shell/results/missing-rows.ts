import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { appStrings } from '@client/strings/app-strings';
import { NotLoaded } from '../controls/not-loaded';
import { Placeholder } from '../controls/placeholder';
import type { ResultList } from './result-list';

/** Says in the place of a list's rows why there are none. */
@Component({
  selector: 'app-missing-rows',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NotLoaded, Placeholder],
  template: `
    @let rows = list();
    @if (!rows.rows.length) {
      @if (rows.question.failure) {
        <app-not-loaded [question]="rows.question" (tryAgain)="rows.refresh().subscribe()" />
      } @else if (rows.isBusy) {
        <app-placeholder class="late" icon="mdi-loading mdi-spin" [text]="strings.loadText" />
      } @else if (rows.isCounted) {
        <app-placeholder icon="mdi-file-search-outline" [text]="strings.nothingFound" />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      place-content: center;
    }

    /* A quick answer needs no sign. */
    .late {
      animation: appear 150ms 300ms backwards;
    }

    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export class MissingRows {
  readonly list = input.required<ResultList>();

  protected readonly strings = appStrings;
}
