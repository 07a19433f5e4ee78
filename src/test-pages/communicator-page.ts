/*
 * Plays either side of a conversation between a host application and its partners, chosen by
 * whether the address has a channelid. The connection is made while the fields are initialised,
 * and the constructor then subscribes to it; a host supplies token and context through providers,
 * while a partner listens and then says that it is ready. What arrives is put into received, the
 * text on the screen. Buttons send through the same connection.
 */
import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { NEVER, Subject, delay, of } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { getUrlParameter } from '@platform/core/utils/addresses';
import { AuthenticationMode } from '@platform/extras/communicator/app-communicator-message';
import type { AppCommunicatorToken } from '@platform/extras/communicator/app-communicator-message';
import type { AppConnectionService } from '@platform/extras/communicator/app-connection-service';
import { AppsCommunicator } from '@platform/extras/communicator/apps-communicator';
import { ConnectorFactory } from '@platform/extras/communicator/connector-factory';
import { ErpConnectionService } from '@platform/extras/communicator/erp-connection-service';
import type { AppProviders } from '@platform/extras/communicator/providers-service';

/**
 * A host application and, where its address names a channel, one of its partners. Address parameters of
 * the host: "erp", for a host that also launches partners in windows, "duro", the address of an ERP
 * web-access site, "partners", the address of another server that has the partners, and "delay", the
 * milliseconds that its providers take.
 */
@Component({
  selector: 'app-test-communicator-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton],
  template: `
    <div class="ox-view-content" style="display: grid; gap: 16px; max-width: 640px; padding: 16px">
      <p>
        {{ channelId ? 'Partner' : 'Host' }}: <output>{{ received }}</output>
      </p>
      @if (channelId) {
        <ox-button labelText="Register" (oxOnClick)="register()" />
        <ox-button labelText="Share" (oxOnClick)="share()" />
        <ox-button labelText="Publish" (oxOnClick)="publish()" />
        <ox-button labelText="Open orders" (oxOnClick)="openOrders()" />
      } @else {
        <ox-button labelText="Frame a partner" (oxOnClick)="framePartner()" />
        @if (isErp) {
          <ox-button labelText="Launch a partner" (oxOnClick)="launchPartner()" />
        }
        <ox-button labelText="Renew the token" (oxOnClick)="renewToken()" />
      }
    </div>
  `,
})
export class TestCommunicatorPage {
  /**
   * Comes before connection on purpose: field initialisers run from top to bottom, and connect()
   * reads both this and isErp to decide which side to set up.
   */
  protected readonly channelId = parameter('channelid');
  protected readonly isErp = parameter('erp') === '1';
  protected received = 'nothing yet';
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  /**
   * Carries renewed tokens from renewToken() to the stream that the token provider hands out.
   */
  private readonly renewals = new Subject<AppCommunicatorToken>();
  private renewalCount = 0;
  private readonly connection = this.connect();
  /** The channels of all registered applications. */
  private others: string[] = [];

  constructor() {
    const { connection } = this;
    connection.onAppRegistrationChanged().subscribe(({ allRegisteredApps }) => {
      // Leaves out the page's own channel, so share() doesn't send to itself. The count shown
      // below still includes it.
      this.others = Object.keys(allRegisteredApps).filter((id) => id !== this.channelId);
      this.received = `${Object.keys(allRegisteredApps).length} registered`;
    });
    connection.onPublishDataReceived().subscribe(({ args }) => {
      // Reads the first entry without a check, so a publisher has to send at least one, as
      // publish() does.
      this.received = `published: ${args[0].key}`;
    });
    if (this.channelId) {
      this.followHost();
    }
  }

  protected register(): void {
    const { channelId } = this;
    // The page registers itself, hence its own channel is both the application and the initiator.
    this.connection.registerApplication({ appChannelId: channelId, initiatorChannelId: channelId });
  }

  protected share(): void {
    for (const appChannelId of this.others) {
      this.connection.doShareWith({ target: { appChannelId }, text: 'a secret' });
    }
  }

  protected publish(): void {
    this.connection.publishData({ sourceChannel: this.channelId, args: [{ key: 'news' }] });
  }

  protected openOrders(): void {
    const valueIn = [{ id: 'Order', value: 5 }];
    this.connection.launchApplication({ menuId: 'Orders', valueIn });
  }

  protected framePartner(): void {
    const frame = document.createElement('iframe');
    frame.title = 'Partner';
    // The channel is appended with an ampersand, which relies on partnerAddress already having a
    // query. The new frame loads this same page and becomes a partner because of that channelid.
    frame.src = `${this.partnerAddress}&channelid=${this.connection.appsCommunicator.createChannel()}`;
    this.element.append(frame);
  }

  protected launchPartner(): void {
    const valueIn = [{ id: 'Order', value: 5 }];
    // The cast holds because the button is shown only to an ERP host, for which connect() took the
    // ErpConnectionService branch.
    (this.connection as ErpConnectionService).launchWebApp(
      this.partnerAddress,
      'Alderfinch',
      'Main',
      'Host',
      valueIn,
    );
  }

  protected renewToken(): void {
    // Must be raised before the token is read, since the getter builds its text from the count:
    // the first token is 'token 0', the first renewal sends 'token 1'.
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

  private get partnerAddress(): string {
    const server = parameter('partners') || window.location.origin;
    // Number turns the flag into 1 or 0, so a partner is of the same kind as its host.
    return `${server}/#/test/communicator?erp=${Number(this.isErp)}`;
  }

  private connect(): AppConnectionService {
    // An ERP host is set up in one call, providers included, and skips the steps below. An ERP
    // partner has a channel and goes on to the connector factory.
    if (this.isErp && !this.channelId) {
      return ErpConnectionService.initializeStandaloneHost(this.createProviders());
    }
    const connection = new ConnectorFactory().createPlatformSpecificConnector(
      this.isErp ? OxPlatformKind.erp : OxPlatformKind.custom,
    );
    connection.initialize(new AppsCommunicator());
    // Only a host has providers to give; a partner gets its token and context from the other side.
    if (!this.channelId) {
      connection.initiateAppCommunication(this.createProviders());
    }
    return connection;
  }

  private followHost(): void {
    const { connection } = this;
    connection.onInitialConnection().subscribe(({ token, context }) => {
      const { user, company, initialValueIn } = context;
      // Company and launch values are added only if the context names a company; otherwise the
      // text ends after the token.
      const launched = company ? ` for ${company}, ${initialValueIn?.ValueIn}` : '';
      this.received = `${user} has ${token?.accessToken}${launched}`;
    });
    connection.onTokenRenewed().subscribe(({ accessToken }) => {
      this.received = `renewed to ${accessToken}`;
    });
    connection.onShareWith().subscribe(({ text }) => (this.received = `shared: ${text}`));
    // Comes last, after the subscriptions, so that an answer to it finds them in place.
    connection.readyForCommunication(this.channelId);
  }

  private createProviders(): AppProviders {
    // Without a delay in the address the empty text becomes 0, and the token comes with no added
    // wait.
    const wait = Number(parameter('delay'));
    return {
      tokenProvider: {
        // The token is built when it is asked for, before the delay, so a renewal during the wait
        // doesn't change it.
        GetInitialToken: () => of(this.token).pipe(delay(wait)),
        OnTokenRenewed: () => this.renewals,
      },
      contextProvider: {
        GetInitialContext: () => of({ user: 'anna.keller', duroUrl: parameter('duro') }),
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
