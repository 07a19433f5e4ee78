import { InMemoryWebStorage, OidcClient, UserManager, WebStorageStateStore } from 'oidc-client-ts';
import type { INavigator, UserManagerSettings } from 'oidc-client-ts';
import { readStartArguments } from '@platform/core/start/start-arguments';
import { openForeignPage } from '@platform/device/in-app-browser';

/** What an identity provider answers with. */
const answerMembers = ['code', 'state', 'error', 'error_description'];

/**
 * The client of an identity provider, which speaks OpenID Connect. This file brings the library with
 * it: load it when somebody signs in.
 */
export function createOidcClient(settings: UserManagerSettings): UserManager {
  return new UserManager(settings);
}

/** The same client; its pop-ups and frames are pages in the container's own browser. */
export function createContainerOidcClient(settings: UserManagerSettings): UserManager {
  const { redirect_uri, silent_redirect_uri = redirect_uri } = settings;
  return new UserManager(
    settings,
    undefined,
    createContainerNavigator(redirect_uri, false),
    createContainerNavigator(silent_redirect_uri, true),
  );
}

/** Keeps the signed-in user until the page is left. */
export function createMemoryStore(): WebStorageStateStore {
  return new WebStorageStateStore({ prefix: '', store: new InMemoryWebStorage() });
}

/**
 * The provider's answer in the form that the client reads. Providers write it before or after the "#"
 * of the return address.
 */
export function readOidcAnswer(readArgument: (name: string) => string | undefined): string {
  const answer = answerMembers.map((name) => [name, readArgument(name) ?? '']);
  return `?${new URLSearchParams(answer.filter(([, value]) => value))}`;
}

/** Hands the answer to a silent sign-in, with which this frame was opened, to the page around it. */
export function returnSilentAnswer(address: string): Promise<void> {
  const startArguments = readStartArguments(address);
  const client = createOidcClient({ authority: '', client_id: '', redirect_uri: '' });
  return client.signinSilentCallback(readOidcAnswer((name) => startArguments.get(name)?.[0]));
}

/** The address that signs a user out at the provider. */
export async function createSignOutAddress(
  { settings }: UserManager,
  idToken: string | undefined,
): Promise<string> {
  const request = await new OidcClient(settings).createSignoutRequest({ id_token_hint: idToken });
  return request.url;
}

function createContainerNavigator(returnAddress: string, isHidden: boolean): INavigator {
  return {
    prepare: () => {
      let close: (() => void) | undefined;
      return Promise.resolve({
        navigate: async ({ url }) => {
          const page = openForeignPage(url, returnAddress, isHidden);
          close = page.close;
          return { url: await page.returned };
        },
        close: () => close?.(),
      });
    },
    callback: () => Promise.resolve(),
  };
}
