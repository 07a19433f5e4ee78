import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import type { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { Placeholder } from './placeholder';

/**
 * Stands in the place of what could not be loaded, and offers another try. It asks for one by itself
 * when the server may be back.
 *
 *     this.question.load(this.folderService.getFolders()).subscribe((folders) => ...);
 *
 *     @if (question.failure) {
 *       <app-not-loaded [question]="question" (tryAgain)="load()" />
 *     }
 */
@Component({
  selector: 'app-not-loaded',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, Placeholder],
  template: `
    <app-placeholder icon="mdi-alert-circle-outline" [text]="strings.notLoaded">
      <p>{{ question().failure }}</p>
      <ox-button
        [buttonStyle]="OxButtonStyle.Outline"
        [disabled]="question().isBusy"
        [labelText]="strings.tryAgain"
        (oxOnClick)="tryAgain.emit()"
      />
    </app-placeholder>
  `,
  styles: `
    p {
      margin: 0;
      font-size: var(--ox-font-size-small);
      white-space: pre-line;
    }
  `,
})
export class NotLoaded {
  /** The one that failed. */
  readonly question = input.required<ServerQuestion>();
  readonly tryAgain = output();

  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;

  constructor() {
    inject(OxConnectivityService)
      .serverMayBeBack.pipe(takeUntilDestroyed())
      .subscribe(() => this.question().isBusy || this.tryAgain.emit());
  }
}
