import type { ElementRef } from '@angular/core';
import type { OxLoginData } from '@platform/core/ports/login-port';

/** What the application hands to the platform's root component. */
export interface OxAppRootModel {
  /** Handed to the login screen. */
  loginModel?: OxLoginData;
  /** Handed to the login screen before it is shown. */
  preLoginAction?: (...values: never[]) => unknown;
  /** Awaited before the root component decides what the page shows. */
  onInitialization?: (model: OxAppRootModel) => Promise<unknown> | void;
  /** Set by the component. */
  componentElementRef?: ElementRef<HTMLElement>;
  /** Set by the component. */
  componentInstance?: { getElementRefById(id: string): ElementRef<HTMLElement> | undefined };
}
