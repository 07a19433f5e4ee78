import { createHash, randomUUID } from 'node:crypto';
import type { UserAccount } from './people.ts';

/** What the provider has promised a client, to be fetched once. */
interface Grant {
  account: UserAccount;
  clientId: string;
  redirectUri: string;
  /** Hash of a secret that only the client knows. */
  challenge: string;
  nonce: string | undefined;
}

/** Who has signed in at the company's identity provider, and with which clients. */
export class IdentityProvider {
  /** Signed-in browsers by the value of their cookie. */
  readonly sessions = new Map<string, UserAccount>();
  readonly accessTokens = new Map<string, UserAccount>();
  private readonly grants = new Map<string, Grant>();

  startSession(account: UserAccount): string {
    const id = randomUUID();
    this.sessions.set(id, account);
    return id;
  }

  /** The code with which a client gets its tokens. */
  createCode(grant: Grant): string {
    const code = randomUUID();
    this.grants.set(code, grant);
    return code;
  }

  /** Takes the code of the client that began the sign-in; nothing for anybody else. */
  redeem(code: string, clientId: string, redirectUri: string, verifier: string): Grant | undefined {
    const grant = this.grants.get(code);
    this.grants.delete(code);
    const challenge = createHash('sha256').update(verifier).digest('base64url');
    const isSame =
      grant?.clientId === clientId &&
      grant.redirectUri === redirectUri &&
      grant.challenge === challenge;
    return isSame ? grant : undefined;
  }

  createAccessToken(account: UserAccount): string {
    const token = randomUUID();
    this.accessTokens.set(token, account);
    return token;
  }
}
