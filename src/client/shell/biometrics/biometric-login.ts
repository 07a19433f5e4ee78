/*
 * Shows a switch that starts from the stored biometric record and then follows the events
 * broadcast by the service. Turning it on hands over to the service, which has the device keep the
 * session and may be refused; turning it off clears the record at once. The switch takes the
 * user's choice first, and a refusal by the device puts it back through a false event.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxCard } from '@platform/components/card/card';
import { OxSwitch } from '@platform/components/switch/switch';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { BiometricEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { appStrings } from '@client/strings/app-strings';
import { BiometricRecords } from './biometric-records';
import { BiometricService } from './biometric-service';

/** Lets the user switch biometric unlock on and off. */
@Component({
  selector: 'app-biometric-login',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCard, OxSwitch, OxView],
  styleUrl: './biometric-card.scss',
  template: `
    <ox-view [model]="view">
      <ox-card width="350px" [bodyTemplate]="choice" />
    </ox-view>
    <ng-template #choice>
      <div class="content">
        <ox-switch
          [labelText]="strings.biometricLogin"
          [value]="biometricEnabled"
          (valueChange)="toggle($event)"
        />
        <p>{{ strings.biomtricLoginMessage }}</p>
      </div>
    </ng-template>
  `,
})
export class BiometricLogin {
  protected readonly strings = appStrings;
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'biometricLogin'),
    showActions: false,
  };
  protected biometricEnabled: boolean;
  private readonly biometricService = inject(BiometricService);
  private readonly notices = inject(Notices);

  constructor() {
    // A record that belongs to another user counts as off, because the ids must match.
    this.biometricEnabled = inject(BiometricRecords).isEnabled(this.biometricService.userId);
    inject(VyrEventService)
      .on<boolean>(BiometricEvents.BiometricEnabled)
      .pipe(takeUntilDestroyed())
      .subscribe((isEnabled) => (this.biometricEnabled = isEnabled));
  }

  protected toggle(isOn: boolean): void {
    // Without this, the bound value would still be false when a refused enabling reports false,
    // and Angular would see no change to pass to the switch.
    this.biometricEnabled = isOn;
    if (isOn) {
      void this.biometricService.enable();
    } else {
      this.biometricService.disable();
      // The notice is given here because disable() itself tells the user nothing; the service also
      // calls it after failures, which have their own notices.
      this.notices.show(this.strings.biometricLoginDisabled);
    }
  }
}
