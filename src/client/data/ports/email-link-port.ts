import { InjectionToken } from '@angular/core';

/** What start and sign-in use of the links that e-mails carry. */
export interface EmailLinkPort {
  /** Opens the link that waits for a sign-in. True when there is one: nobody else navigates then. */
  checkForEmailLink(): boolean;
  /** Follows the links that the device hands to the application from now on. */
  handleUniversalLinks(): void;
}

/** The handler of such links; without it none is ever waiting. */
export const EMAIL_LINK_PORT = new InjectionToken<EmailLinkPort>('EmailLinkPort', {
  providedIn: 'root',
  factory: () => ({ checkForEmailLink: () => false, handleUniversalLinks: () => undefined }),
});
