import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxEmbeddedApp } from '@platform/extras/embedded-app/embedded-app';
import type { OxEmbeddedAppModel } from '@platform/extras/embedded-app/embedded-app-model';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxLoginComponent } from '@platform/login/login';
import { emptyLoginModel } from '@platform/login/login-model';
import type { OxLoginModel } from '@platform/login/login-model';
import { OxAuthMethod } from '@platform/session/auth-method';
import { OxIdPAuthService } from '@platform/session/identity-provider/idp-auth-service';
import { OxAppCommunicatorHostService } from '@platform/extras/extensions/app-communicator-host-service';
import { OxCapabilityId } from '@platform/extras/extensions/capability';
import { OxSessionService } from '@platform/session/session-service';
import { OxTokenService } from '@platform/session/token/token-service';

/** Shows who is signed in to the platform, and ways in and out. */
@Component({
  selector: 'app-test-access-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxEmbeddedApp, OxLoginComponent],
  template: `
    <div class="ox-view-content" style="display: grid; gap: 16px; max-width: 320px; padding: 16px">
      <p>
        Signed in: <output>{{ userId }}</output>
      </p>
      <ox-button labelText="Identity provider" (oxOnClick)="signIn()" />
      <ox-button labelText="Renew" (oxOnClick)="renew()" />
      <ox-button labelText="Sign a document" (oxOnClick)="startSignature()" />
      <ox-button labelText="Show a widget" (oxOnClick)="isWidgetShown = true" />
      <ox-button labelText="Next order" (oxOnClick)="showOrder(1)" />
      <ox-button labelText="Log out" (oxOnClick)="session.logOut(true)" />
      <p>
        Renewed: <output>{{ renewals }}</output>
      </p>
    </div>
    @if (isWidgetShown) {
      <ox-embedded-app [model]="widget" />
    }
    @if (signer) {
      <ox-login [model]="signer" />
    }
  `,
})
export class TestAccessPage {
  protected readonly session = inject(OxSessionService);
  protected renewals = 0;
  protected isWidgetShown = false;
  protected signer?: OxLoginModel;
  /** Follows the name of the order on show. */
  protected readonly widget: OxEmbeddedAppModel = {
    widgetHeight: 240,
    embeddedAppWidget: {
      url: 'widget.html',
      showReload: true,
      customActions: [{ id: 'stamp', caption: 'Stamp' }],
      capabilities: [
        { id: OxCapabilityId.IAppCommunicate },
        {
          id: OxCapabilityId.IBroadcastSubscribe,
          model: { id: 'widget', subscribers: [{ publisher: 'Order.Name', subscriber: 'name' }] },
        },
      ],
      model: { labelText: 'Widget' },
    },
  };
  private readonly dataModel = inject(OxDataViewModelService);
  private readonly identityProvider = inject(OxIdPAuthService);
  private readonly tokenService = inject(OxTokenService);

  constructor() {
    this.dataModel.add('Order', [{ Name: 'Paper' }, { Name: 'Ink' }]);
    this.showOrder(0);
    inject(OxAppCommunicatorHostService).initiateAppCommunicatorLibrary();
  }

  protected get userId(): string {
    const { tokenData } = this.tokenService;
    return tokenData ? tokenData.userId || 'the user of this machine' : 'nobody';
  }

  protected showOrder(index: number): void {
    this.dataModel.view('Order')!.setRow(index, true);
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
    this.signer = {
      ...emptyLoginModel(),
      avoidPreviousSessionTermination: true,
      fnOnSuccess: () => (this.signer = undefined),
    };
  }

  protected async renew(): Promise<void> {
    const { token } = this.tokenService;
    const renewed = await this.tokenService.renewToken();
    this.renewals += Number(renewed?.token !== token);
  }
}
