import { InMemoryWebStorage, UserManager, WebStorageStateStore } from 'oidc-client-ts';
import type { UserManagerSettings } from 'oidc-client-ts';
import { readStartArguments } from '@platform/core/start/start-arguments';

/** What an identity provider answers with. */
const answerMembers = ['code', 'state', 'error', 'error_description'];

/**
 * The client of an identity provider, which speaks OpenID Connect. This file brings the library with
 * it: load it when somebody signs in.
 */
export function createOidcClient(settings: UserManagerSettings): UserManager {
  return new UserManager(settings);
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
