/*
 * Plays a small OpenID Connect provider under the idp folder. A client reads the description of
 * the endpoints, sends the browser to the authorize page, receives a code in the query of its
 * return address, and trades that code for tokens, one of which opens the user's claims. Codes,
 * sessions and access tokens are kept by the company's identityProvider, so the handlers here
 * share state only through it. A session is found again by its cookie and lets a later authorize
 * request skip the form, until logout deletes it.
 */
import type { UserAccount } from '../company/people.ts';
import { escapeXml } from '../files/text.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import type { ServedFile } from './files.ts';

/** The id under which clients are registered at the provider. */
export const clientId = 'document-client';

/**
 * Used both to set the cookie and to find it again. It goes into a regular expression as it is, so
 * it must hold no characters that are special there.
 */
const cookieName = 'identity';

/**
 * JSON.stringify leaves out members that are undefined, which createTokens relies on for a missing
 * nonce.
 */
function json(value: unknown, status = 200): ServedFile {
  return { type: 'application/json', content: JSON.stringify(value), status };
}

/**
 * The body can stay empty because browsers follow the location header of a 302. The further
 * headers let the session cookie travel with the same answer.
 */
function redirect(address: string, headers: Record<string, string> = {}): ServedFile {
  return {
    type: 'text/plain',
    content: '',
    status: 302,
    headers: { location: address, ...headers },
  };
}

/** Where the provider is: at the server itself, whichever zone was asked. */
export function authorityOf({ address }: Call): string {
  // The origin drops the path, so calls that came in under /sso and under /aad name the same
  // provider.
  return `${new URL(address).origin}/idp`;
}

function describeProvider(call: Call): ServedFile {
  const authority = authorityOf(call);
  // The issuer must be the same text as the iss claim in createTokens, since clients compare the
  // two. Both come from authorityOf for that reason.
  return json({
    issuer: authority,
    authorization_endpoint: `${authority}/authorize`,
    token_endpoint: `${authority}/token`,
    userinfo_endpoint: `${authority}/userinfo`,
    end_session_endpoint: `${authority}/logout`,
    jwks_uri: `${authority}/keys`,
    response_types_supported: ['code'],
    response_modes_supported: ['query'],
    code_challenge_methods_supported: ['S256'],
    subject_types_supported: ['public'],
    id_token_signing_alg_values_supported: ['none'],
  });
}

/**
 * Takes what stands between the name and the next semicolon. Without a cookie the result is an
 * empty string, not undefined, so callers can use it as a key directly.
 */
function sessionOf({ headers }: Call): string {
  return new RegExp(`${cookieName}=([^;]+)`).exec(headers.cookie ?? '')?.[1] ?? '';
}

/** Only clients on this machine are sent back to. */
function readReturnAddress(text: unknown): URL {
  // URL.parse gives null where the constructor would throw, so a missing address, which String
  // turns into the word undefined, ends in the same error as a foreign host. The hostname has no
  // port in it, so clients may listen on whichever local port they like.
  const url = URL.parse(String(text));
  if (!url || !['127.0.0.1', 'localhost'].includes(url.hostname)) {
    throw new ServerError(`Nobody has registered the address ${text}.`);
  }
  return url;
}

/** Shows the sign-in or, for whom has signed in before, goes back at once. */
function authorize(call: Call): ServedFile {
  const { company, query, request } = call;
  const { identityProvider } = company;
  // This comes first because goBack reports even errors by redirecting to this address. A bad one
  // must end in an error here, not in a redirect.
  const url = readReturnAddress(query['redirect_uri']);
  // Writes the answer into the query of the return address and keeps other parameters that the
  // client put there. The state goes back unchanged, so that the client can match the answer to
  // its request.
  const goBack = (answer: Record<string, string>, headers?: Record<string, string>) => {
    const state = query['state'] ? { state: query['state'] } : {};
    for (const [name, value] of Object.entries({ ...answer, ...state })) {
      url.searchParams.set(name, value);
    }
    return redirect(url.href, headers);
  };
  if (query['client_id'] !== clientId || query['response_type'] !== 'code') {
    return goBack({ error: 'unauthorized_client' });
  }
  // Ties the code to the return address and the challenge of this request; createTokens later
  // hands redeem the address and verifier it is sent. The address is kept as the client wrote it,
  // because goBack changes the parsed one.
  const createCode = (account: UserAccount) =>
    identityProvider.createCode({
      account,
      clientId,
      redirectUri: query['redirect_uri']!,
      challenge: query['code_challenge'] ?? '',
      nonce: query['nonce'],
    });

  // A request body means that the form was posted. Both buttons are called answer, and a refusal
  // is dealt with before the name or password is looked at.
  if (request?.answer === 'refuse') return goBack({ error: 'access_denied' });
  if (request) {
    const account = company.findUser(request.username);
    // An unknown name, an inactive account and a wrong password give the same message, and the
    // form returns with the typed name filled in.
    if (!account?.record.Active || request.password !== account.password) {
      return showSignIn(request.username, 'The user name or password is wrong.');
    }
    // The path limits the cookie to the provider's own pages. It has no expiry, so the browser
    // drops it when its own session ends.
    const cookie = `${cookieName}=${identityProvider.startSession(account)}; Path=/idp; HttpOnly`;
    return goBack({ code: createCode(account) }, { 'set-cookie': cookie });
  }
  const account = identityProvider.sessions.get(sessionOf(call));
  // A client that sends prompt=login gets the form even when there is a session.
  if (account && query['prompt'] !== 'login') return goBack({ code: createCode(account) });
  // Checked after the session: prompt=none succeeds for whom is signed in, and otherwise brings an
  // error back instead of a form.
  if (query['prompt'] === 'none') return goBack({ error: 'login_required' });
  return showSignIn(query['login_hint'] ?? '', '');
}

function showSignIn(username: string, message: string): ServedFile {
  // The name ends up in an attribute within double quotes. They are replaced last, or escapeXml
  // would meet the ampersand of the entity.
  const value = escapeXml(username).replaceAll('"', '&quot;');
  return {
    type: 'text/html; charset=utf-8',
    content: `<!doctype html><html lang="en"><meta name="viewport" content="width=device-width"><link rel="icon" href="data:,"><title>Identity provider</title>
<style>form { display: grid; gap: 16px; max-width: 320px; margin: 15vh auto; font: 16px system-ui }</style>
<form method="post"><h1>Alder &amp; Finch accounts</h1><p role="alert">${message}</p>
<label>User name <input name="username" autocomplete="username" value="${value}"></label>
<label>Password <input name="password" type="password" autocomplete="current-password"></label>
<button name="answer" value="allow">Sign in</button><button name="answer" value="refuse">Refuse</button></form></html>`,
  };
}

/**
 * Feeds both the id token and the userinfo answer, so that the two agree about a user.
 */
function claimsOf({ record }: UserAccount) {
  const { UserPrincipalName: email, Id, InstanceAdmin, Username } = record;
  const role = InstanceAdmin ? 'ApplicationAdministrator' : 'User';
  return { sub: Id, name: Username, email, role };
}

function createTokens(call: Call): ServedFile {
  const { company, request } = call;
  const { client_id, code, code_verifier, redirect_uri } = request;
  const { identityProvider } = company;
  const grant = identityProvider.redeem(code, client_id, redirect_uri, code_verifier ?? '');
  if (!grant) return json({ error: 'invalid_grant' }, 400);
  // Token times count seconds while Date.now counts milliseconds: 1700000000123 becomes
  // 1700000000, and the token expires at 1700003600.
  const now = Math.floor(Date.now() / 1000);
  const claims = {
    ...claimsOf(grant.account),
    iss: authorityOf(call),
    aud: clientId,
    iat: now,
    exp: now + 3600,
    nonce: grant.nonce,
  };
  // Tokens travel in addresses and headers, so their parts use the alphabet of base64url, which
  // needs no padding.
  const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url');
  return json({
    access_token: identityProvider.createAccessToken(grant.account),
    // Without a signature: clients get it from the provider itself.
    id_token: `${encode({ alg: 'none' })}.${encode(claims)}.`,
    token_type: 'Bearer',
    expires_in: 3600,
    scope: 'openid profile',
  });
}

function showUser({ company, headers }: Call): ServedFile {
  const token = headers.authorization?.replace('Bearer ', '') ?? '';
  const account = company.identityProvider.accessTokens.get(token);
  return account ? json(claimsOf(account)) : json({ error: 'invalid_token' }, 401);
}

function endSession(call: Call): ServedFile {
  const { company, query } = call;
  // The session goes before the return address is read, so the user is signed out even when that
  // address is refused.
  company.identityProvider.sessions.delete(sessionOf(call));
  if (!query['post_logout_redirect_uri']) return { type: 'text/plain', content: 'Signed out' };
  const url = readReturnAddress(query['post_logout_redirect_uri']);
  if (query['state']) url.searchParams.set('state', query['state']);
  return redirect(url.href);
}

/** Signs users in for other programs, by OpenID Connect with a code and PKCE. */
export const identityProviderPages: Service = {
  'idp/.well-known/openid-configuration': { needsToken: false, run: describeProvider },
  'idp/keys': { needsToken: false, run: () => json({ keys: [] }) },
  'idp/authorize': { needsToken: false, run: authorize },
  'idp/token': { needsToken: false, run: createTokens },
  'idp/userinfo': { needsToken: false, run: showUser },
  'idp/logout': { needsToken: false, run: endSession },
};
