/*
 * Tells clients which ways to sign in a folder of the server offers, and trades a name and
 * password for an access token. The first part of the path picks the offer, so one server can play
 * several set-ups. Tokens come from the same identityProvider that serves the idp pages.
 */
import type { Call, Service } from '../operation.ts';
import { authorityOf, clientId } from './identity-provider.ts';
import type { ServedFile } from './files.ts';

const registrations = ['Alder & Finch', 'Alder & Finch partners', ''].map((Description, index) => ({
  DirectoryID: `directory-${index + 1}`,
  WebAppID: `web-app-${index + 1}`,
  Description,
}));
const azure = {
  TokenAuthentication: { AzureBindingEnabled: true },
  BasicAuthentication: { Enabled: true },
};

/** The ways to sign in, by the folder in the server's address. */
const offers: Record<string, (call: Call) => object> = {
  // Goes with createToken, which lets calls in this folder sign in without credentials.
  sso: () => ({
    TokenAuthentication: { UsesWindowsBinding: true },
    BasicAuthentication: { Enabled: true },
  }),
  idp: (call) => ({
    IdentityProvider: {
      Enabled: true,
      Endpoint: authorityOf(call),
      WebAppID: clientId,
      ApiScope: 'documents',
    },
  }),
  aad: () => ({
    ...azure,
    AzureADSettings: registrations[0],
    AzureADSettingsList: registrations,
  }),
  'aad-tenant': ({ query }) => ({
    ...azure,
    AzureADSettings: query['tenantId'] === 'alder-finch' ? registrations[0] : undefined,
  }),
};

function folderOf({ address }: Call): string {
  // Drops the leading slash, so /aad-tenant becomes the key aad-tenant.
  return new URL(address).pathname.slice(1);
}

function json(value: object, status = 200): ServedFile {
  return { type: 'application/json', content: JSON.stringify(value), status };
}

/** Gives a token for a name and password, or for the user of the machine. */
function createToken(call: Call): ServedFile {
  const { company, headers } = call;
  const [, credentials] = /^Basic (.+)$/.exec(headers.authorization ?? '') ?? [];
  // Only the first colon separates name and password. From "ann:a:b" the name is ann, and joining
  // the rest again gives the password a:b.
  const [name = '', ...password] = Buffer.from(credentials ?? '', 'base64')
    .toString()
    .split(':');
  // Credentials win over the machine's user: with a Basic header, even the sso folder checks name
  // and password.
  const isMachine = !credentials && folderOf(call) === 'sso';
  const account = company.findUser(isMachine ? 'anna.keller' : name);
  if (!account || (!isMachine && password.join(':') !== account.password)) {
    return json({ ErrorMessage: 'The user name or password is wrong.' }, 401);
  }
  const AccessToken = company.identityProvider.createAccessToken(account);
  return json({ TokenType: 'Bearer', AccessToken, ExpiresIn: 3600 });
}

/** What applications ask that sign in by the login of the platform. */
export const platformSignIn: Service = {
  'api/.configuration': {
    needsToken: false,
    // A folder without an entry in offers still gets an answer, with sign-in by name and password
    // alone.
    run: (call) =>
      json(offers[folderOf(call)]?.(call) ?? { BasicAuthentication: { Enabled: true } }),
  },
  Token: { needsToken: false, run: createToken },
};
