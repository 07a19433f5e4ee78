import type { OxLoginServices } from '@platform/core/ports/login-services';
import { OxErpAzureADAuthService } from '@platform/session/azure-ad/azure-ad-auth-service';
import { OxIdPAuthService } from '@platform/session/identity-provider/idp-auth-service';
import { OxLoginComponent } from './login';
import { OxLoginService } from './login-service';

/** The platform's own login, loaded in one piece. */
export const loginServices: OxLoginServices = {
  login: OxLoginService,
  loginScreen: OxLoginComponent,
  azureAd: OxErpAzureADAuthService,
  identityProvider: OxIdPAuthService,
};
