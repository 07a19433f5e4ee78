/*
 * Stands in for a screen that doesn't exist yet, with a message and a link back to the home
 * screen. Several routes can share it, since each names its own title in its data.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { appStrings } from '@client/strings/app-strings';

/** Says honestly that a screen is still to come; the route's data name its title. */
@Component({
  selector: 'app-not-available',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxView, RouterLink],
  styleUrl: './not-available.scss',
  template: `
    <ox-view [model]="view">
      <div class="message">
        <span class="mdi mdi-hammer-wrench" aria-hidden="true"></span>
        <p>{{ strings.screenNotAvailable }}</p>
        <a routerLink="/home">{{ strings.home }}</a>
      </div>
    </ox-view>
  `,
})
export class NotAvailable {
  protected readonly strings = appStrings;
  /**
   * The route's data are read once, while the component is made; a later change of them doesn't
   * reach the title.
   */
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, inject(ActivatedRoute).snapshot.data['title']),
    showActions: false,
  };
}
