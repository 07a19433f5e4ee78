/*
 * Makes the offer and passes the answer on. Both buttons first note in the records that this user
 * has answered, so that the offer isn't made again, and then leave the next step to the service.
 * Declining leads straight on; accepting does so only once the device has stored the session.
 * Without a user id the page gives way to the home address.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { appStrings } from '@client/strings/app-strings';
import { BiometricRecords } from './biometric-records';
import { BiometricService } from './biometric-service';

/** Offers biometric unlock right after a sign-in, once to each user. */
@Component({
  selector: 'app-biometric-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxCard, OxView],
  styleUrl: './biometric-card.scss',
  template: `
    <ox-view [model]="view">
      <ox-card width="350px" [bodyTemplate]="offer" />
    </ox-view>
    <ng-template #offer>
      <div class="content">
        <h2>{{ strings.biometricEnabledMessage }}</h2>
        <p>{{ strings.biometricFirstTimeUser }}</p>
        <div class="buttons">
          <ox-button
            [buttonStyle]="OxButtonStyle.Secondary"
            [labelText]="strings.NotNow"
            (oxOnClick)="decline()"
          />
          <ox-button [autoFocus]="true" [labelText]="strings.enable" (oxOnClick)="enable()" />
        </div>
      </div>
    </ng-template>
  `,
})
export class BiometricPage {
  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'biometricLogin'),
    showActions: false,
  };
  private readonly biometricService = inject(BiometricService);
  private readonly records = inject(BiometricRecords);
  /**
   * Fixed at creation, so the answer is noted for the user to whom the offer was made, even if the
   * data store changes meanwhile.
   */
  private readonly userId = this.biometricService.userId;

  constructor() {
    // Replacing the address keeps this page out of the history, so that Back doesn't lead to it
    // just to be sent on again.
    if (!this.userId) {
      // The page was opened without a sign-in, or anew.
      void inject(Router).navigateByUrl('/home', { replaceUrl: true });
    }
  }

  protected decline(): void {
    this.records.noteAnswer(this.userId!);
    void this.biometricService.routeAfterBiometric();
  }

  protected enable(): void {
    // Noted before the device is asked, so the offer counts as answered even if the prompt is
    // dismissed. In that case enable() doesn't lead on, and the page stays. A second press
    // replaces the user's entry rather than adding another.
    this.records.noteAnswer(this.userId!);
    void this.biometricService.enable();
  }
}
