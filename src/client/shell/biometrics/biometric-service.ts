/*
 * Stores the session's token in the device behind its biometric check, and later restores the
 * session from there. Enabling writes the secret to the device and then a matching record to the
 * client; unlocking loads the secret, compares it with that record, sets up server, token and user
 * id, and has the server confirm them by loading the user. Both ways end in the same routing to a
 * waiting e-mail link or the landing page. Refusals by the device go through one method that picks
 * the notice and decides whether the record survives.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isInContainer } from '@platform/core/start/container';
import { OxBiometricError, OxBiometricStore } from '@platform/device/biometric-store';
import type { OxBiometricFailure, OxBiometricPrompt } from '@platform/device/biometric-store';
import { OxMobileDeviceInfoService } from '@platform/device/mobile-device-info-service';
import { BiometricEvents } from '@client/data/client-events';
import { LocalizationService } from '@client/data/client-localization-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { tryParse } from '@client/data/conversions/json';
import { BiometricStatus } from '@client/data/enums/client-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { UserService } from '@client/data/proxies/user-service';
import type { User } from '@client/data/records/session-records';
import { isLoginRequired } from '@client/data/server/server-error';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { ClientSession } from '@client/data/session/client-session';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { EmailLinkHandling } from '../email-link-handling';
import { LandingPage } from '../sign-in/landing-page';
import { BiometricRecords } from './biometric-records';
import type { BiometricSecret } from './biometric-records';

/**
 * Compared with the exact text that the device's store reports; a sensor that isn't listed counts
 * as none.
 */
const sensors: readonly string[] = [
  AppConstants.BIOMETRIC_SUCCESS_ANDROID,
  AppConstants.BIOMETRIC_SUCCESS_ANDROIDP,
  AppConstants.BIOMETRIC_SUCCESS_IOS,
];

/**
 * Unlocks the application by finger or face. The device keeps the session's token and gives it out to
 * its owner alone.
 */
@Injectable({ providedIn: 'root' })
export class BiometricService {
  private readonly authentication = inject(AuthenticationService);
  private readonly dataStore = inject(DataStoreService);
  private readonly device = inject(OxMobileDeviceInfoService);
  private readonly emailLinkHandling = inject(EmailLinkHandling);
  private readonly events = inject(VyrEventService);
  private readonly landingPage = inject(LandingPage);
  private readonly localizationService = inject(LocalizationService);
  private readonly notices = inject(Notices);
  private readonly records = inject(BiometricRecords);
  private readonly session = inject(ClientSession);
  private readonly store = inject(OxBiometricStore);
  private readonly userService = inject(UserService);

  /** The signed-in user's id, once it is known. */
  get userId(): string | undefined {
    // startSession() stores the bare id before it loads the user, so the id can be there while the
    // user's record isn't.
    return (
      this.dataStore.peek<string>(DataStoreKeys.CurrentUserId) ??
      this.dataStore.peek<User>(DataStoreKeys.CurrentUser)?.Id
    );
  }

  /** Whether the device has a sensor that is ready for use. Fails where there can be none. */
  async getStatus(): Promise<boolean> {
    if (!isInContainer()) {
      throw new Error(appStrings.biometricNotSupported);
    }
    return (
      this.device.getDevicePlatform() !== 'browser' &&
      sensors.includes(await this.store.getSensor())
    );
  }

  /** Has the device keep the session of the signed-in user, and leads on to their first screen. */
  async enable(): Promise<void> {
    const { userId } = this;
    const { token } = this.session;
    // Without an id or a token there is nothing to keep: no prompt, no event and no change of
    // screen follow.
    if (!userId || !token) {
      return;
    }
    const secret: BiometricSecret = {
      userId,
      vyrToken: token,
      biometricStatus: BiometricStatus.BIOMETRIC_ENABLED,
    };
    try {
      // Android asks for the finger or face by itself.
      if (this.device.getDevicePlatform() === 'iOS') {
        // A refusal rejects here and so skips both saves below.
        await this.store.check(this.prompt);
      }
      // The device comes first. If it refuses, no record is written that would promise an unlock
      // without a secret behind it.
      await this.store.save(JSON.stringify(secret), this.prompt);
      await this.records.save(secret);
    } catch (failure) {
      // Even a dismissed prompt ends an unlock that was enabled earlier, as explain() alone would
      // keep the record in that case. The false event also sets the switch back.
      this.disable();
      this.explain(failure as OxBiometricFailure);
      return;
    }
    this.events.broadcast(BiometricEvents.BiometricEnabled, true);
    this.notices.show(appStrings.biometricLoginEnabled);
    await this.routeAfterBiometric();
  }

  disable(): void {
    // Clearing the record is enough to end the unlock: without it matches() yields false, and
    // loadBiometric() doesn't start a session whatever the device gives out.
    this.records.clear();
    this.events.broadcast(BiometricEvents.BiometricEnabled, false);
  }

  /** Asks the device for the session that it keeps, and goes on with it. */
  async loadBiometric(): Promise<void> {
    let secret: BiometricSecret | false;
    try {
      secret = tryParse<BiometricSecret>(await this.store.load(this.prompt));
    } catch (failure) {
      this.explain(failure as OxBiometricFailure);
      return;
    }
    // The token must equal the one in the record. If the device still gives out token A while the
    // record holds B, the secret is turned down and the user is told to sign in.
    if (secret && (await this.records.matches(secret))) {
      await this.startSession(secret);
    } else {
      this.askForPassword();
    }
  }

  /** Opens the document of an e-mail that waits for the sign-in, or the user's first screen. */
  async routeAfterBiometric(): Promise<void> {
    if (this.emailLinkHandling.checkForEmailLink()) {
      return;
    }
    // firstValueFrom() also rejects when the landing page completes without a value, so that ends
    // in the notice as well.
    try {
      await firstValueFrom(this.landingPage.open());
    } catch {
      this.askForPassword();
    }
  }

  private async startSession({ userId, vyrToken }: BiometricSecret): Promise<void> {
    // The device's secret has neither server nor user name; they come from the record, which
    // matches() has just read.
    const { serverUrl, username } = this.records.record!;
    // Somebody else may have signed in since.
    this.authentication.model.username = username;
    // Server, token and id must be in place before getCurrentUser(), whose outcome decides whether
    // the session still holds.
    this.authentication.setServerConnection(serverUrl);
    this.session.setToken(vyrToken);
    this.dataStore.setData(DataStoreKeys.CurrentUserId, userId);
    try {
      await firstValueFrom(this.userService.getCurrentUser());
    } catch (failure) {
      // A log-out has ended the session for good.
      if (isLoginRequired(failure)) {
        // Other failures leave token and record alone, so that the unlock can be tried again.
        this.session.dropToken();
        this.disable();
      }
      this.askForPassword();
      return;
    }
    this.localizationService.setLocaleIdtoPreference(false);
    await this.routeAfterBiometric();
  }

  private get prompt(): OxBiometricPrompt {
    const { biometricDescription: description, biometricTitle: title } = appStrings;
    return { title, description };
  }

  /** Tells why the device refused, and ends the unlock where it can't work any more. */
  private explain({ code, message }: OxBiometricFailure): void {
    switch (code) {
      // The user closed the prompt, so no notice is needed, and an unlock from the sign-in can be
      // repeated.
      case OxBiometricError.Dismissed:
      case OxBiometricError.PinOrPatternDismissed:
        break;
      case OxBiometricError.AuthenticationFailed:
        this.notices.show(appStrings.biometricAuthenticationFailed);
        break;
      // A lockout keeps the record; only the cases below that call disable() give it up.
      case OxBiometricError.LockedOut:
      case OxBiometricError.LockedOutPermanent:
        this.notices.show(appStrings.biometricLockedOut);
        break;
      case OxBiometricError.PermissionNotGranted:
      case OxBiometricError.ScreenGuardUnsecured:
        this.notices.show(message ?? '');
        break;
      case OxBiometricError.SdkNotSupported:
      case OxBiometricError.HardwareNotSupported:
        this.disable();
        this.notices.show(appStrings.biometricNotSupported);
        break;
      // The record goes, and the event hides the link on the sign-in screen until the unlock is
      // enabled again. After a failed enable() this merely repeats its disable().
      case OxBiometricError.Unknown:
      case OxBiometricError.Unavailable:
      case OxBiometricError.NotEnrolled:
      case OxBiometricError.InternalPluginError:
      case OxBiometricError.SecretNotFound:
        this.disable();
        this.notices.show(appStrings.biometricRegistration);
        break;
      // An ordinary Error, for instance from encrypting the token in records.save(), has no such
      // code and ends here.
      default:
        this.notices.show(appStrings.biometricNotSupported);
    }
  }

  /**
   * Shows a notice and nothing more: whether the token or the record must go is decided by the
   * caller beforehand.
   */
  private askForPassword(): void {
    this.notices.fail(appStrings.biometricRegistration);
  }
}
