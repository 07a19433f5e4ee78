import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { switchMap } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { BasicInfoService } from '@client/data/basic-info-service';
import type { ZoneLoginPackage } from '@client/data/server-info';
import { BackToLogin } from './back-to-login';
import { SignInStep } from './sign-in-step';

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
  /** Handed over by the first step; the page opened by its address has none. */
  protected readonly zones: ZoneLoginPackage[] =
    inject(Router).currentNavigation()?.extras.state?.['zones'] ?? [];
  private readonly basicInfoService = inject(BasicInfoService);

  protected choose({ WebUrl }: ZoneLoginPackage): void {
    if (!WebUrl) {
      this.loginModel.statusText = this.strings.invalidZoneData;
      return;
    }
    this.loginModel.statusText = '';
    this.run(
      this.basicInfoService
        .getWebServerData(WebUrl)
        .pipe(switchMap((server) => this.authentication.proceedWithLogin(server))),
    );
  }
}
