import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { switchMap } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { BasicInfoService } from '@client/data/session/basic-info-service';
import type { ZoneLoginPackage } from '@client/data/session/server-info';
import { BackToLogin } from './back-to-login';
import { SignInStep } from './sign-in-step';

/** What the first step hands over; the browser keeps it with the page's address. */
export interface ZoneChoice {
  username: string;
  zones: ZoneLoginPackage[];
}

/** Lets a user whom several zones know choose one. */
@Component({
  selector: 'app-login-multi-zone',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [BackToLogin, OxButton],
  styleUrl: './step.scss',
  template: `
    <div class="step">
      <p>{{ strings.selectAZone }}</p>
      @for (zone of zones; track $index) {
        <ox-button
          [block]="true"
          [buttonStyle]="OxButtonStyle.Outline"
          [title]="zone.Description + ': ' + zone.WebUrl"
          [labelText]="zone.DisplayValue"
          [disabled]="isBusy"
          (oxOnClick)="choose(zone)"
        />
      }
      <div class="step-foot"><app-back-to-login /></div>
    </div>
  `,
})
export class LoginMultiZone extends SignInStep {
  protected readonly OxButtonStyle = OxButtonStyle;
  /** None when the page was opened by its address alone. */
  protected readonly zones: ZoneLoginPackage[];
  private readonly basicInfoService = inject(BasicInfoService);

  constructor() {
    super();
    const state = inject(Location).getState() as Partial<ZoneChoice> | null;
    this.zones = state?.zones ?? [];
    // After a reload the model no longer knows the name that was typed.
    this.loginModel.username = state?.username ?? this.loginModel.username;
  }

  protected choose({ WebUrl }: ZoneLoginPackage): void {
    if (!WebUrl) {
      this.loginModel.statusText = this.strings.invalidZoneData;
      return;
    }
    this.loginModel.statusText = '';
    this.run(
      this.basicInfoService
        .getWebServerData(WebUrl)
        .pipe(switchMap((server) => this.connect(server))),
    );
  }
}
