import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxLoginComponent } from '@platform/login/login';
import { emptyLoginModel } from '@platform/login/login-model';
import type { OxLoginModel } from '@platform/login/login-model';
import { OxAuthMethod } from '@platform/session/auth-method';
import { OxIdPAuthService } from '@platform/session/identity-provider/idp-auth-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxTokenService } from '@platform/session/token/token-service';

/** Shows who is signed in to the platform, and ways in and out. */
@Component({
  selector: 'app-test-access-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxLoginComponent],
  template: `
    <div class="ox-view-content" style="display: grid; gap: 16px; max-width: 320px; padding: 16px">
      <p>
        Signed in: <output>{{ userId }}</output>
      </p>
      <ox-button labelText="Identity provider" (oxOnClick)="signIn()" />
      <ox-button labelText="Renew" (oxOnClick)="renew()" />
      <ox-button labelText="Sign a document" (oxOnClick)="startSignature()" />
      <ox-button labelText="Log out" (oxOnClick)="session.logOut(true)" />
      <p>
        Renewed: <output>{{ renewals }}</output>
      </p>
    </div>
    @if (signer) {
      <ox-login [model]="signer" (login)="signer = undefined" />
    }
  `,
})
export class TestAccessPage {
  protected readonly session = inject(OxSessionService);
  protected renewals = 0;
  protected signer?: OxLoginModel;
  private readonly identityProvider = inject(OxIdPAuthService);
  private readonly tokenService = inject(OxTokenService);

  protected get userId(): string {
    const { tokenData } = this.tokenService;
    return tokenData ? tokenData.userId || 'the user of this machine' : 'nobody';
  }

  protected signIn(): void {
    const { origin } = window.location;
    const idpSettings = {
      Endpoint: `${origin}/idp`,
      WebAppID: 'document-client',
      ApiScope: 'documents',
    };
    this.session.setConnection({ serverUrl: origin, authMethod: OxAuthMethod.IdP, idpSettings });
    void this.identityProvider.validateAndSignIn({ idpSettings });
  }

  protected startSignature(): void {
    this.signer = { ...emptyLoginModel(), avoidPreviousSessionTermination: true };
  }

  protected async renew(): Promise<void> {
    const { token } = this.tokenService;
    const renewed = await this.tokenService.renewToken();
    this.renewals += Number(renewed?.token !== token);
  }
}
