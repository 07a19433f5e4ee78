import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { NEVER, Subject, delay, of } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { getUrlParameter } from '@platform/core/utils/addresses';
import { AppConnectionService } from '@platform/session/communicator/app-connection-service';
import { AuthenticationMode } from '@platform/session/communicator/app-communicator-message';
import type { AppCommunicatorToken } from '@platform/session/communicator/app-communicator-message';
import { AppsCommunicator } from '@platform/session/communicator/apps-communicator';
import type { AppProviders } from '@platform/session/communicator/providers-service';

/**
 * A host application and, where its address names a channel, one of its partners. Address parameters of
 * the host: "partners", the address of another server that has the partners, and "delay", the
 * milliseconds that its providers take.
 */
@Component({
  selector: 'app-test-communicator-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton],
  template: `
    <div class="ox-view-content" style="display: grid; gap: 16px; max-width: 640px; padding: 16px">
      @if (channelId) {
        <p>
          Partner: <output>{{ received }}</output>
        </p>
      } @else {
        <p>Host</p>
        <ox-button labelText="Frame a partner" (oxOnClick)="framePartner()" />
        <ox-button labelText="Renew the token" (oxOnClick)="renewToken()" />
      }
    </div>
  `,
})
export class TestCommunicatorPage {
  protected readonly channelId = parameter('channelid');
  protected received = 'nothing yet';
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly communicator = new AppsCommunicator();
  private readonly connection = new AppConnectionService();
  private readonly renewals = new Subject<AppCommunicatorToken>();
  private renewalCount = 0;

  constructor() {
    this.connection.initialize(this.communicator, { debugMode: parameter('debug') === '1' });
    if (this.channelId) {
      this.followHost();
    } else {
      this.connection.initiateAppCommunication(this.createProviders());
    }
  }

  protected framePartner(): void {
    const frame = document.createElement('iframe');
    frame.title = 'Partner';
    frame.src = this.partnerAddress(this.communicator.createChannel());
    this.element.append(frame);
  }

  protected renewToken(): void {
    this.renewalCount++;
    this.renewals.next(this.token);
  }

  private get token(): AppCommunicatorToken {
    return {
      accessToken: `token ${this.renewalCount}`,
      expiresIn: 600,
      tokenType: 'Bearer',
      authenticationMode: AuthenticationMode.Token,
    };
  }

  private partnerAddress(channelId: string): string {
    const server = parameter('partners') || window.location.origin;
    return `${server}/#/test/communicator?channelid=${channelId}`;
  }

  private followHost(): void {
    const { connection } = this;
    connection.onInitialConnection().subscribe(({ token, context }) => {
      this.received = `${context.user} has ${token?.accessToken}`;
    });
    connection.onTokenRenewed().subscribe(({ accessToken }) => {
      this.received = `renewed to ${accessToken}`;
    });
    connection.readyForCommunication(this.channelId);
  }

  private createProviders(): AppProviders {
    const wait = Number(parameter('delay'));
    return {
      tokenProvider: {
        GetInitialToken: () => of(this.token).pipe(delay(wait)),
        OnTokenRenewed: () => this.renewals,
      },
      contextProvider: {
        GetInitialContext: () => of({ user: 'anna.keller' }),
        OnContextChanged: () => NEVER,
        ChangeContextItems: () => undefined,
        OnContextItemsChanged: () => NEVER,
      },
    };
  }
}

function parameter(name: string): string {
  return getUrlParameter(name, window.location.href);
}
