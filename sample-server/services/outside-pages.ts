import type { Service } from '../operation.ts';
import { signaturePages } from './e-signature.ts';
import { identityProviderPages } from './identity-provider.ts';
import { platformSignIn } from './platform-sign-in.ts';
import { supportChatFiles } from './support-chat.ts';
import { webAccessSite } from './web-access.ts';

/** Files of other companies, and pages on which their sites send users back. */
export const outsidePages: Service = {
  ...signaturePages,
  ...supportChatFiles,
  ...identityProviderPages,
  ...platformSignIn,
  ...webAccessSite,
};
