/*
 * Keeps a map of registered applications on the host and announces each change of it together with
 * the whole list. A host changes its map directly; a partner broadcasts a request instead, which
 * the host takes in `handleMessage` and which ends in the same two methods. Each change goes
 * through `announce`, first to the partners and then to local subscribers. A partner hears of
 * changes as messages, which it passes on to its own subscribers without touching its map.
 */
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from '../app-communicator-message';
import type { AppsCommunicator, ChannelConnector } from '../apps-communicator';
import { CommunicatorLogger } from '../communicator-logger';
import { FeatureHandler } from './feature-handler';

/** An application that others can find, by its key or its channel. */
export interface AppRegistration {
  key?: string;
  appChannelId?: string;
  /** Whoever registers it. */
  initiatorChannelId?: string;
  [field: string]: unknown;
}

export enum AppRegistrationAction {
  /**
   * Sent with the list alone, when a new partner is told what is there and nothing has changed.
   */
  None = 'None',
  NewAppRegistered = 'NewAppRegistered',
  AppUnregistered = 'AppUnregistered',
}

export interface AppRegistrationChange {
  /**
   * The whole list after the change, by the id each application is filed under, so a receiver can
   * replace what it had.
   */
  allRegisteredApps: Record<string, AppRegistration>;
  newRegisteredAppKey?: string;
  unregisteredAppKey?: string;
  action: AppRegistrationAction;
}

/** Keeps the host's list of applications and tells everybody of its changes. */
export class AppRegisterHandlerService extends FeatureHandler {
  readonly messageTypes = [
    AppCommunicatorAction.AppRegistrationChanged,
    AppCommunicatorAction.RegisterApp,
    AppCommunicatorAction.UnregisterApp,
    AppCommunicatorAction.ChannelClosed,
  ];
  /**
   * By channel id or key, whichever `registerApplication` settled on; removal needs that same id.
   */
  private readonly registrations = new Map<string, AppRegistration>();
  /**
   * Has no replay: whoever subscribes late misses the earlier changes.
   */
  private readonly changes = new Subject<AppRegistrationChange>();
  private isHost = false;

  override initialize(communicator: AppsCommunicator, isHost = false): void {
    super.initialize(communicator);
    // Set anew at each call, so a later call without the flag turns a host back into a partner,
    // although the base class registers the handler just once.
    this.isHost = isHost;
  }

  /** Files the application here, under its channel when it is new and has one. */
  registerApplication(registration: AppRegistration): void {
    const { key, appChannelId, initiatorChannelId } = registration;
    // The key is looked up before the channel, and a hit decides the id. With 'K' on file, { key:
    // 'K', appChannelId: 'C' } replaces the entry under 'K'; with nothing on file it goes under
    // 'C'.
    const id = this.findKey(key) ?? this.findKey(appChannelId);
    if (id) {
      CommunicatorLogger.logMessage(
        `Application with key/channel id '[${id}]' is already registered, overwriting existing registration.`,
      );
    }
    const newRegisteredAppKey = id || appChannelId || key;
    // Empty strings count as missing too, because `||` passes over them.
    if (!newRegisteredAppKey) {
      CommunicatorLogger.logMessage(
        'Application key or channel id is required to register an application.',
      );
      return;
    }
    this.registrations.set(newRegisteredAppKey, registration);
    const action = AppRegistrationAction.NewAppRegistered;
    this.announce({ newRegisteredAppKey, action }, initiatorChannelId);
  }

  unregisterApplication(keyOrChannelId: string): void {
    if (!keyOrChannelId) {
      CommunicatorLogger.logMessage(
        'Application key or channel id is required to unregister an application.',
      );
    } else if (this.registrations.delete(keyOrChannelId)) {
      // An unknown id deletes nothing and so is announced to nobody.
      const action = AppRegistrationAction.AppUnregistered;
      this.announce({ unregisteredAppKey: keyOrChannelId, action }, keyOrChannelId);
    }
  }

  /** Registers the application with the host, wherever that is. */
  doAppRegistration(registration: AppRegistration): void {
    if (this.isHost) {
      this.registerApplication(registration);
    } else {
      const { initiatorChannelId } = registration;
      this.broadcast(AppCommunicatorAction.RegisterApp, registration, initiatorChannelId);
    }
  }

  doAppUnregistration(keyOrChannelId: string): void {
    if (this.isHost) {
      this.unregisterApplication(keyOrChannelId);
    } else {
      this.broadcast(AppCommunicatorAction.UnregisterApp, keyOrChannelId, keyOrChannelId);
    }
  }

  /** Tells a new partner of all applications. */
  postRegisteredApps(channelId: string, connector: ChannelConnector): void {
    if (this.registrations.size) {
      connector.postMessageToChannelWindow(channelId, {
        source: channelId,
        action: AppCommunicatorAction.AppRegistrationChanged,
        args: this.createChange({ action: AppRegistrationAction.None }),
      });
    }
  }

  onAppRegistrationChanged(): Observable<AppRegistrationChange> {
    return this.changes.asObservable();
  }

  handleMessage({ action, args }: ReceivedAppCommunicatorMessage): void {
    switch (action) {
      case AppCommunicatorAction.RegisterApp:
        this.registerApplication(args);
        break;
      case AppCommunicatorAction.UnregisterApp:
        this.unregisterApplication(args);
        break;
      case AppCommunicatorAction.ChannelClosed:
        if (args?.channelId) {
          // An application filed under its channel goes with it; for other channels the deletion
          // finds nothing.
          this.unregisterApplication(args.channelId);
        }
        break;
      case AppCommunicatorAction.AppRegistrationChanged:
        this.changes.next(args);
        break;
    }
  }

  private findKey(key: string | undefined): string | undefined {
    return key && this.registrations.has(key) ? key : undefined;
  }

  private createChange(change: Omit<AppRegistrationChange, 'allRegisteredApps'>) {
    // Has to be taken after the map has changed. The list is a new object, but its registrations
    // are the map's own objects.
    return { allRegisteredApps: Object.fromEntries(this.registrations), ...change };
  }

  private announce(
    members: Omit<AppRegistrationChange, 'allRegisteredApps'>,
    source: string | undefined,
  ): void {
    const change = this.createChange(members);
    this.broadcast(AppCommunicatorAction.AppRegistrationChanged, change, source);
    this.changes.next(change);
  }
}
